#pragma once
#include "engine/scene/component.h"

namespace turnsong {
using namespace engine;

// Asks whether the player wants to quit the game. The Back key opens it if nothing else is open.
class ExitGamePopup : public Component {
public:
    void Show();

private:
    FIELDS(ExitGamePopup, Component)
    OPERATIONS(Show)
};

}
