#pragma once
#include <string>

namespace turnsong {

// Features that remote configuration switches on and off. Scenes store the numbers, so they stay.
enum class FeatureFlag {
    DEFAULT,
    NOTE_UP_MODE,
    TWO_ZORBEL_MODE,
    CHALLENGE_MODE,
    PLINKARO_MODE,
    SHOOTING_GAME_MODE,
    CHARACTER_TEST_MODE,
    LUCKY_STAR_BOOST_ITEM,
    IS_CALL_API_REQUEST,
    FOOD_MODE,
    CHARACTER_TEST_MODE2,
    FREE_PLAY_LANDSCAPE_MODE,
    CUSTOM_MAP_OR_SONG,
    CUSTON_SONG_OPTION_ENABLE,
    CUSTOM_HEALTH_BAR_ENABLE,
    CUSTOM_TOUCH_EFFECT_ENABLE,
    CUSTOM_COMBO_TEXT_ENABLE,
    ADJUST_LACENTY_ENABLE = 1000,
    SETTING_LANGUAGE_ENABLE,
    COUNT_DOWN_START_GAME_ENABLE,
    PRACTICE_MODE_ENABLE,
    MULTI_NOTE_HIT_FADE_EFFECT_ENABLE,
    PP_RANKING_ENABLE,
    CUSTOM_SONG_OPTION_2_ENABLE,
    CUSTOM_TAP_AREA_POSITION_ENABLE,
    CHARACTER_BUILDER_ENABLE = 2001,
};

namespace CommonExtensions {
std::string GetDescription(FeatureFlag); // its remote key, for RemoteConfig::GetRemoteInt
}

}
