#include "game/screens/home/language_setting_popup.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/screens/home/setting_screen.h"

namespace turnsong {

void LanguageSettingPopup::Enable() {
    const auto current = std::size_t(Language::Current());
    if (current < tabHeaders.size()) tabHeaders[current]->setActive(true);
}

void LanguageSettingPopup::Start() {
    for (std::size_t i = 0; i < GameConfig::LANGUAGES_NAME.size(); ++i) {
        auto& tab = Instantiate(*tabTemplate->object, container.Get())->Need<TabHeader>();
        tab.text->text = GameConfig::LANGUAGES_NAME[i];
        tab.object->Need<Button>().onClick.Add(this, [this, i, &tab] {
            OnSelectLanguage(GameConfig::LANGUAGES_CODE[i]);
            tab.setActive(true);
        });
        tab.setActive(int(i) == Language::Current());
        tabHeaders.push_back(&tab);
    }
    tabController->Init();
}

void LanguageSettingPopup::OnSelectLanguage(std::string code) {
    const auto& codes = GameConfig::LANGUAGES_CODE;
    const auto found = std::ranges::find(codes, code);
    if (found != codes.end()) Language::SetCurrent(int(found - codes.begin()));
}

void LanguageSettingPopup::Disable() {
    if (auto settings = The<Game>().Find<SettingScreen>()) settings->OnUpdateLanguageText();
}

REGISTER(LanguageSettingPopup)

}
