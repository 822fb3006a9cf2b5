#pragma once
#include "engine/scene/component.h"
#include "game/catalogue/box_base_data.h"
#include "game/core/singleton.h"
#include <functional>

namespace turnsong {
using namespace engine;

// What took the player's health last.
enum class GameOverReason { NONE, MISS_NOTE, WRONG_NOTE, OP_DAMAGE, HURT_NOTE };

// Shows what ended the run, before the game-over screen: the note that was missed or touched by mistake pulses in slow
// motion. Optional in a scene.
class PreGameOverController : public TheOne<PreGameOverController> {
public:
    // The run keeps these up to date.
    GameOverReason gameOverReason = GameOverReason::NONE;
    BoxBaseDataPtr touchNoteTarget, missNoteTarget; // the notes' data, since note objects are reused
    int wrongTouchedLane = 0;

    void Show(std::function<void()> onFinished);

private:
    Routine ShowNote(std::function<void()> onFinished);
    Routine ShowPose(std::function<void()> onFinished);
    BoxBaseDataPtr Target() const;

    FIELDS(PreGameOverController, Component)
};

}
