#pragma once

namespace turnsong {

// A character's skill that plays the player's notes.
struct AutoPlaySkill {
    static inline bool TRIGGERED_AUTO_PLAY = false;
};

}
