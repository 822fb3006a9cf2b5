#pragma once
#include "engine/scene/template.h"

namespace engine {
class Animator;
}

namespace turnsong {
using namespace engine;

// The HUD, as a run sees it. It is optional: a run can be played without one.
class RunDisplay : public Component {
public:
    virtual void UpdateScoreInfo() = 0;
    virtual void StartGameCount() = 0; // shows the countdown: three, two, one, go, each for a beat
    virtual void StartAnimation() = 0; // hides the HUD while the stage plays an animation
    virtual void EndAnimation() = 0;

    virtual void ShowGameOverScreen(Animator* ofTheStage) = 0;
    virtual void ShowReplayScreen() = 0; // offers a revival
    virtual void ShowWeekClearScreen() = 0;

private:
    FIELDS(RunDisplay, Component)
};

}
