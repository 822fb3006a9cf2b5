#include "game/core/language.h"
#include "engine/base/service.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"

namespace turnsong::Language {

constexpr const char* KEY = "CurrentLanguage";

bool IsChosen() { return The<Settings>().Has(KEY); }

int Current() {
    const int index = The<Settings>().GetInt(KEY, ENGLISH);
    return index >= 0 && index < int(GameConfig::LANGUAGES_CODE.size()) ? index : ENGLISH;
}

void SetCurrent(int index) { The<Settings>().SetInt(KEY, index); }

std::string CurrentCode() { return GameConfig::LANGUAGES_CODE[std::size_t(Current())]; }

}
