#pragma once
#include "engine/draw/camera.h"

namespace turnsong {
using namespace engine;

// Sees as much as another camera, whose object carries it: what it draws can lie under all that the other one shows.
class TwinCamera : public Component {
public:
    Ref<Camera> twin; // set in the scene

protected:
    void LateStep() override;

private:
    FIELDS(TwinCamera, Component, twin)
};

}
