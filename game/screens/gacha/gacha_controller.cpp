#include "game/screens/gacha/gacha_controller.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "engine/store/resources.h"
#include "game/core/content_fault.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/ui/loading/alpha_loading.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/shade.h"

namespace turnsong {

REGISTER(GachaController)

// A new wheel waits this many frames, so that other popups can open first. The time isn't in seconds, because the first
// frames can be slow.
constexpr int framesForOthers = 3;

void GachaController::Start() {
    if (GameConfig::GACHA_SYSTEM_ENABLE >= 1 && listGachasCollection)
        listActiveGachas = listGachasCollection->GetActiveGachas();
    std::erase_if(listActiveGachas, [](const GachaPtr& gacha) { return !HasRoom(*gacha); });
    if (gachaButton) gachaButton->SetActive(!listActiveGachas.empty());
    if (imgTicket && !listActiveGachas.empty() && listActiveGachas.front()->itemRequire->icon)
        imgTicket->picture = listActiveGachas.front()->itemRequire->icon;
    if (The<Scenes>().ActiveName() == SceneController::SCENE_MODE_SELECT()) StartRoutine(ShowNewGacha());
}

static bool CanPay(const GachaPtr& gacha) {
    return PlayerDataStore::GetGachaItemCount(gacha->itemRequire->id) >= gacha->numItemPerRound;
}

void GachaController::Step() {
    Switch(mark, std::ranges::any_of(listActiveGachas, CanPay));
    if (txtTickets && !listActiveGachas.empty())
        txtTickets->text = std::to_string(PlayerDataStore::GetGachaItemCount(listActiveGachas.front()->itemRequire->id));
}

static bool IsLoading() { return LoadingScreen::IsShown() || AlphaLoading::IsShown(); }

// True if the hub's menu is visible, not covered by a page or a loading screen.
static bool IsHubSeen() {
    const auto& hub = ModeSelectController::ins;
    return !IsLoading() && (!hub || hub->menu->IsActive());
}

Routine GachaController::ShowNewGacha() {
    for (int quiet = 0; quiet < framesForOthers; quiet = IsHubSeen() ? quiet + 1 : 0) {
        co_yield NextFrame();
        if (Shade::IsUp() && !IsLoading()) co_return; // another popup has opened, and one is enough for a visit
    }
    const auto isNew = [](const GachaPtr& gacha) { return !PlayerDataStore::IsGachaShown(gacha->id); };
    const auto found = std::ranges::find_if(listActiveGachas, isNew);
    if (found == listActiveGachas.end()) co_return;
    const GachaPtr gacha = *found;
    if (!CanPay(gacha)) co_return;
    OpenGachaPopup(gacha);
}

void GachaController::OnClickGachaButton() {
    if (GameConfig::GACHA_SYSTEM_ENABLE == 0) return;
    if (listActiveGachas.size() == 1) OpenGachaPopup(listActiveGachas.front());
    else DebugLog::LogError("There are multi gacha opening, not support now! haha");
}

std::shared_ptr<Template> GachaController::PopupOf(const GachaMaster& gacha) {
    if (gacha.customGachaPopup) return gacha.customGachaPopup;
    return The<Resources>().Find<Template>("templates/gacha/GachaPopup");
}

bool GachaController::HasRoom(const GachaMaster& gacha) {
    const auto original = PopupOf(gacha);
    const GachaPopup* popup = original ? original->object->Get<GachaPopup>() : nullptr;
    const bool hasRoom = popup && gacha.listRewards.size() <= popup->listRewardUI.size();
    if (!hasRoom) LogContentFault(gacha, "listRewards", "has more prizes than there are cells, so this wheel is off");
    return hasRoom;
}

void GachaController::OpenGachaPopup(const GachaPtr& gacha) {
    // A wheel that the player can't pay for yet isn't marked as shown, so that it still opens by itself later.
    if (CanPay(gacha)) PlayerDataStore::SetGachaShown(gacha->id, 1);
    for (const Ref<GachaPopup>& popup : listGachaPopups)
        if (popup && popup->gachaMaster->id == gacha->id) return popup->Open(gacha);
    listGachaPopups.push_back(Instantiate(*PopupOf(*gacha)->object, object)->Get<GachaPopup>());
    listGachaPopups.back()->Open(gacha);
}

}
