#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Lets a camera follow an object smoothly, at the distance that they had at the start.
class CameraFollow : public Component {
public:
    // set in the scene
    Ref<Object> target;
    float smoothDamp = 0.5f; // seconds by which the camera lags behind

    void Snap(); // moves the camera to its place immediately

protected:
    void Wake() override;
    void LateStep() override;

private:
    Vec3 offset, followVelocity;

    FIELDS(CameraFollow, Component, target, smoothDamp)
};

}
