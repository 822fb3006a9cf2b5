#pragma once
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include "game/core/game_mode.h"

namespace turnsong {
using namespace engine;

// Leafs through the difficulties. What it shows is what is played next, from the moment it is chosen; all of them show the
// same one.
class SelectMode : public Component {
public:
    std::vector<Ref<Object>> listDifficultMode; // set in the scene: one for each difficulty there is, from easy on

    DifficultMode currentDifficultMode = DifficultMode::normal;
    Callback<> onValueChanged;

    // The hardest there is, if a harder one was chosen elsewhere.
    DifficultMode Shown() const {
        return std::min(currentDifficultMode, DifficultMode(int(listDifficultMode.size()) - 1));
    }

    void NextMode() { Move(1); }
    void PreviousMode() { Move(-1); }
    void OnClickCurrentMode() { NextMode(); }
    void UpdateTextDifficultMode(); // after `currentDifficultMode` was written

protected:
    void Enable() override;
    void Step() override;

private:
    void Move(int way);

    FIELDS(SelectMode, Component, listDifficultMode)
    OPERATIONS(NextMode, PreviousMode, OnClickCurrentMode, UpdateTextDifficultMode)
};

}
