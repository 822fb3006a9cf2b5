#pragma once
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include "game/core/game_mode.h"

namespace turnsong {
using namespace engine;

// Lets the player step through the difficulties. A choice applies to the next song, and all instances show it.
class SelectMode : public Component {
public:
    std::vector<Ref<Object>> listDifficultMode; // set in the template: a label per available difficulty, from easy up

    DifficultMode currentDifficultMode = DifficultMode::normal;
    Callback<> onValueChanged;

    // The difficulty to display: the selected one or, if a harder one was selected elsewhere, the hardest in the list.
    DifficultMode Shown() const {
        return std::min(currentDifficultMode, DifficultMode(int(listDifficultMode.size()) - 1));
    }

    void NextMode() { Move(1); }
    void PreviousMode() { Move(-1); }
    void OnClickCurrentMode() { NextMode(); }
    void UpdateTextDifficultMode(); // call after changing `currentDifficultMode`

protected:
    void Enable() override;
    void Step() override;

private:
    void Move(int way);

    FIELDS(SelectMode, Component, listDifficultMode)
    OPERATIONS(NextMode, PreviousMode, OnClickCurrentMode, UpdateTextDifficultMode)
};

}
