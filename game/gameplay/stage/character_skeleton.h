#pragma once
#include "engine/motion/skeleton.h"
#include "game/gameplay/stage/character.h"

namespace turnsong {

// A singer whose body is a skeleton. Its animations name the poses to show, as for any singer, but the skeleton moves
// smoothly from one pose to the next: quickly to the first pose of a note, and slowly to those that follow.
class CharacterSkeleton : public Character {
public:
    // set in the template
    float strikeTime = 0.08f; // seconds to reach a pose with ShowPose
    float settleTime = 0.25f; // seconds to reach a pose with SettleInPose

    void Sing(int direction) override;
    void MissNote(int direction) override;

    // Called by its animations
    void ShowPose(const std::string& name) override { GlideTo(name, strikeTime); }
    void SettleInPose(const std::string& name) { GlideTo(name, settleTime); }

protected:
    void Step() override {} // doesn't restart the animation of a held note, because it loops
    void SetTrigger(const std::string& name) override;

private:
    void GlideTo(const std::string& pose, float seconds);

    FIELDS(CharacterSkeleton, Character, strikeTime, settleTime)
    OPERATIONS(ShowPose, SettleInPose)
};

}
