#pragma once
#include "engine/motion/animator.h"

namespace turnsong {
using namespace engine;

// Keeps an Animator in time with the background music. Its clips have to be one or several beats long.
class DancesToMusic : public Component {
protected:
    void Step() override;

    FIELDS(DancesToMusic, Component)
};

}
