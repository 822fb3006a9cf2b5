#include "game/ui/widgets/button_controller.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/core/delayed_call.h"
#include "game/core/game_config.h"
#include "game/core/setting_controller.h"
#include "game/services/remote/remote_config.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

void ButtonController::Wake() {
    Button& button = object->Need<Button>();
    button.onClick.Append(onClickEvent);
    button.clickOverride = {this, [this] { HandleClick(); }};
}

void ButtonController::HandleClick() {
    if (!soundName.empty()) AudioManager2::Instance().PlaySFX(soundName);
    FindUrl();
    if (isVibrate && SettingController::isVibration()) The<Device>().Vibrate();
    if (isBlinking) CoroutineFunction::StartRoutine(BlinkRoutine(this));
    else Finish();
}

void ButtonController::FindUrl() {
    for (const GameConfig::Field& field : GameConfig::Fields()) {
        const auto text = std::get_if<std::string*>(&field.value);
        if (text && !gameConfigNameUrl.empty() && field.name == gameConfigNameUrl) url = **text;
    }
    if (!remoteConfigNameUrl.empty()) url = RemoteConfig::GetRemoteString(remoteConfigNameUrl, url);
}

// Continues when the button is deactivated, and only ends early if the button is destroyed.
Routine ButtonController::BlinkRoutine(Ref<ButtonController> button) {
    Object& blinking = button->blinkTransform ? *button->blinkTransform : *button->object;
    std::vector<Ref<Object>> parts;
    for (const auto& child : blinking.children)
        if (child->IsActive()) parts.push_back(child.get());
    const auto show = [&](bool isShown) {
        for (const auto& part : parts)
            if (part) part->SetActive(isShown);
    };
    bool isShown = false;
    for (float time = 0; button && time < button->totalTimeBlink; isShown = !isShown) {
        time += button->timeBlink;
        show(isShown);
        co_yield WaitSeconds(button->timeBlink);
    }
    if (button) co_yield WaitSeconds(button->delayTimeBlink);
    if (!button) co_return;
    show(true);
    button->Finish();
}

void ButtonController::Finish() {
    object->Need<Button>().onClick.Invoke();
    if (!url.empty()) The<Device>().OpenLink(url);
}

// ---- markers

void OneTimeClick::Start() {
    if (key.empty()) key = object->name;
    object->SetActive(The<Settings>().GetInt(key, 1) > 0);
}

void OneTimeClick::Click() {
    The<Settings>().SetInt(key, 0);
    object->SetActive(false);
}

void OneTimeClick::ResetClick() { The<Settings>().Delete(key); }

REGISTER(ButtonController)
REGISTER(OneTimeClick)

}
