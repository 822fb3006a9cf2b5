#pragma once
#include "engine/motion/animator.h"

namespace turnsong {
using namespace engine;

// Keeps an animator, whose clips are as long as a beat or several, in time with the music of the screen.
class DancesToMusic : public Component {
protected:
    void Step() override;

    FIELDS(DancesToMusic, Component)
};

}
