#pragma once
#include "engine/draw/camera.h"

namespace turnsong {
using namespace engine;

// Gives its camera the same view as `twin`, which has to be on the parent object. With a lower `order`, this camera can
// draw some layers below everything that `twin` draws.
class TwinCamera : public Component {
public:
    Ref<Camera> twin; // set in the scene

protected:
    void LateStep() override;

private:
    FIELDS(TwinCamera, Component, twin)
};

}
