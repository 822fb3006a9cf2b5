#pragma once
#include "game/ui/widgets/colors.h"
#include <array>

namespace turnsong {

// How many lanes apart two platforms can be, depending on the seconds between them, for players in a range of
// experience.
struct DNBChangeLaneConfig {
    int exp_from, exp_to; // exp_to is excluded
    float time_change_4_lane, time_change_3_lane, time_change_2_lane, time_change_1_lane;
};

// Tuning of the hopping mode. Lengths are in units of the road, times in seconds.
struct PlinkaroTuning {
    static constexpr float BALL_BASE_SPEED = 15; // units a second

    // Largest distance at a landing, from the flame to a point a little above the middle of its platform
    static constexpr float PERFECT_DISTANCE = 0.6f, GOOD_DISTANCE = 0.8f, COOL_DISTANCE = 1.2f;

    static constexpr float MIN_PLATFORM_GAP = 0.15f; // a note that follows sooner gets no platform
    static constexpr float MOVING_MIN_GAP_AFTER = 0.5f, MOVING_MIN_GAP_BEFORE = 0.5f;
    static constexpr int MOVING_CHANCE_STEP = 30; // percent
    static constexpr float LONG_NOTE_STEP = 0.2f; // seconds between the tiles of a long note

    static constexpr float LANDING_LEAD_TIME = 0.2f, LANDING_LEAD_TIME_ALT = 0.3f;
    static constexpr float GetLandingLeadTime(bool isOther) {
        return isOther ? LANDING_LEAD_TIME_ALT : LANDING_LEAD_TIME;
    }

    static constexpr float DEFAULT_PLAYER_SENSITIVITY = 2.7f; // units that the flame moves for each unit of the finger

    static constexpr float LANE_CHANGE_4_TIME = 0.8f, LANE_CHANGE_3_TIME = 0.6f, LANE_CHANGE_2_TIME = 0.15f,
                           LANE_CHANGE_1_TIME = 0.1f;
    static constexpr std::array<DNBChangeLaneConfig, 1> LANE_CHANGE_CONFIGS{
        {{0, 9999999, LANE_CHANGE_4_TIME, LANE_CHANGE_3_TIME, LANE_CHANGE_2_TIME, LANE_CHANGE_1_TIME}}};

    static constexpr std::array<GameColor, 4> THEME_COLORS{{{33 / 255.0f, 111 / 255.0f, 106 / 255.0f, 1},
                                                            {93 / 255.0f, 35 / 255.0f, 222 / 255.0f, 1},
                                                            {4 / 255.0f, 64 / 255.0f, 1, 1},
                                                            {179 / 255.0f, 39 / 255.0f, 57 / 255.0f, 1}}};
};

}
