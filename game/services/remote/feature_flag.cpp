#include "game/services/remote/feature_flag.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"

namespace turnsong {

std::string CommonExtensions::GetDescription(FeatureFlag flag) {
    const auto keyOf = [](const int& field) { return std::string(GameConfig::RemoteKeyOf(field)); };
    const auto flagOf = [](GameMode mode) { return std::string(ModeOf(mode).flag); };
    switch (flag) {
    case FeatureFlag::DEFAULT: return "ODEFAULT";
    case FeatureFlag::LUCKY_STAR_BOOST_ITEM: return "OLSBT";
    case FeatureFlag::CUSTON_SONG_OPTION_ENABLE: return "SONGOPTIONE";

    case FeatureFlag::NOTE_UP_MODE: return flagOf(GameMode::FreePlayNoteUp);
    case FeatureFlag::TWO_ZORBEL_MODE: return flagOf(GameMode::TwoZorbel);
    case FeatureFlag::CHALLENGE_MODE: return flagOf(GameMode::Challenge);
    case FeatureFlag::PLINKARO_MODE: return flagOf(GameMode::PlinkaroFreePlay);
    case FeatureFlag::SHOOTING_GAME_MODE: return flagOf(GameMode::FreePlayShottingGame);
    case FeatureFlag::CHARACTER_TEST_MODE: return flagOf(GameMode::CharacterTest);
    case FeatureFlag::FOOD_MODE: return flagOf(GameMode::Food);
    case FeatureFlag::CHARACTER_TEST_MODE2: return flagOf(GameMode::CharacterTestV2);
    case FeatureFlag::FREE_PLAY_LANDSCAPE_MODE: return flagOf(GameMode::FreePlayLandscape);

    case FeatureFlag::IS_CALL_API_REQUEST: return keyOf(GameConfig::IS_CALL_API_REQUEST);
    case FeatureFlag::CUSTOM_MAP_OR_SONG: return keyOf(GameConfig::CUSTOM_MAP_OR_SONG_ENABLE);
    case FeatureFlag::CUSTOM_HEALTH_BAR_ENABLE: return keyOf(GameConfig::CUSTOM_HEALTH_BAR_ENABLE);
    case FeatureFlag::CUSTOM_TOUCH_EFFECT_ENABLE: return keyOf(GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE);
    case FeatureFlag::CUSTOM_COMBO_TEXT_ENABLE: return keyOf(GameConfig::CUSTOM_COMBO_TEXT_ENABLE);
    case FeatureFlag::ADJUST_LACENTY_ENABLE: return keyOf(GameConfig::ADJUST_LATENCY_ENABLE);
    case FeatureFlag::SETTING_LANGUAGE_ENABLE: return keyOf(GameConfig::SETTING_LANGUAGE_ENABLE);
    case FeatureFlag::COUNT_DOWN_START_GAME_ENABLE: return keyOf(GameConfig::COUNT_DOWN_START_GAME_ENABLE);
    case FeatureFlag::PRACTICE_MODE_ENABLE: return keyOf(GameConfig::PRACTICE_MODE_ENABLE);
    case FeatureFlag::MULTI_NOTE_HIT_FADE_EFFECT_ENABLE: return keyOf(GameConfig::MULTI_NOTE_HIT_FADE_EFFECT_ENABLE);
    case FeatureFlag::PP_RANKING_ENABLE: return keyOf(GameConfig::PP_RANKING_ENABLE);
    case FeatureFlag::CUSTOM_SONG_OPTION_2_ENABLE: return keyOf(GameConfig::CUSTOM_SONG_OPTION_2_ENABLE);
    case FeatureFlag::CUSTOM_TAP_AREA_POSITION_ENABLE: return keyOf(GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE);
    case FeatureFlag::CHARACTER_BUILDER_ENABLE: return keyOf(GameConfig::CHARACTER_BUILDER_ENABLE);
    }
    return "";
}

}
