#pragma once
#include "engine/scene/component.h"

namespace turnsong {
using namespace engine;

// Base class for actions that other components trigger. By itself it does nothing.
class DoTrigger : public Component {
public:
    virtual void Trigger() {}

    FIELDS(DoTrigger, Component)
    OPERATIONS(Trigger)
};

}
