#include "game/core/language.h"
#include "game/core/game_config.h"
#include "game/core/stored.h"

namespace turnsong::Language {

constexpr Stored<int> Choice{"CurrentLanguage", ENGLISH};

bool IsChosen() { return Choice.Has(); }

int Current() {
    const int index = Choice();
    return index >= 0 && index < int(GameConfig::LANGUAGES_CODE.size()) ? index : ENGLISH;
}

void SetCurrent(int index) { Choice.Set(index); }

std::string CurrentCode() { return GameConfig::LANGUAGES_CODE[std::size_t(Current())]; }

std::string Choose(const std::vector<std::string>& byLanguage, const std::string& forAll) {
    const auto index = std::size_t(Current());
    return GameConfig::SETTING_LANGUAGE_ENABLE != 0 && index < byLanguage.size() ? byLanguage[index] : forAll;
}

}
