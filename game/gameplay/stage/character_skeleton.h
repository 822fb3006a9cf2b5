#pragma once
#include "engine/motion/skeleton.h"
#include "game/gameplay/stage/character.h"

namespace turnsong {

// A singer whose body is a skeleton. Its animator calls for poses as any singer's does, and it glides from one to the next:
// at once to what it is struck with, and softly from there on.
class CharacterSkeleton : public Character {
public:
    // set in the template
    float strikeTime = 0.08f; // seconds
    float settleTime = 0.25f;

    void Sing(int direction) override;
    void MissNote(int direction) override;

    // For its animations
    void ShowPose(const std::string& name) override { GlideTo(name, strikeTime); }
    void SettleInPose(const std::string& name) { GlideTo(name, settleTime); }

protected:
    void Step() override {} // a held note needn't begin anew: its animation goes on
    void SetTrigger(const std::string& name) override;

private:
    void GlideTo(const std::string& pose, float seconds);

    FIELDS(CharacterSkeleton, Character, strikeTime, settleTime)
    OPERATIONS(ShowPose, SettleInPose)
};

}
