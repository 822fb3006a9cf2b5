#pragma once
#include "engine/scene/template.h"

namespace engine {
class Animator;
}

namespace turnsong {
using namespace engine;

// What a run tells whoever shows it to the player. It can be played without anybody.
class RunDisplay : public Component {
public:
    virtual void UpdateScoreInfo() = 0;
    virtual void StartGameCount() = 0; // three, two, one, go: a beat each
    virtual void StartAnimation() = 0; // the stage shows something: all else hides
    virtual void EndAnimation() = 0;

    virtual void ShowGameOverScreen(Animator* ofTheStage) = 0;
    virtual void ShowReplayScreen() = 0; // the offer of a revival
    virtual void ShowWeekClearScreen() = 0;

private:
    FIELDS(RunDisplay, Component)
};

}
