#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Shows the game's version and the frames per second, if the player has switched that on.
class FpsCounter : public TheOne<FpsCounter> {
public:
    // set in the template
    Ref<Label> _fpsText;
    float _hudRefreshRate = 1; // seconds between two updates

    void ShowFPS(bool isShown) { _fpsText->object->SetActive(isShown); }

protected:
    void Start() override;
    void Step() override;

private:
    double nextRefreshTime = 0; // in seconds of unscaled time

    FIELDS(FpsCounter, Component, _fpsText, _hudRefreshRate)
};

}
