#pragma once
#include "engine/scene/object.h"

namespace engine {

// Shows the world from its object's position.
class Camera : public Component {
public:
    float size = 5.6f;               // half the height of the visible area, in units; unused if isPerspective
    int order = 0;                   // cameras with a higher order draw over the others
    std::vector<std::string> layers; // object layers that it shows; if empty, all that no other camera lists
    bool isClearing = true;          // fills the screen with its background first
    Color background{0, 0, 0, 1};
    bool isPerspective = false;
    float fieldOfView = 60; // degrees from top to bottom, for a perspective view

    // Screen positions are in pixels from the lower left corner. ToWorld returns the point that is seen there, at the
    // depth of the camera itself; for a perspective camera, 1 unit in front of it. Cameras look along z.
    Vec3 ToWorld(Vec2 screen) const;
    Vec2 ToScreen(Vec3 world) const;
    Box WorldView() const;    // the visible area of an orthographic camera
    float HalfHeight() const; // half the height of what is visible at the depth that ToWorld uses, in units
    bool Sees(int layer) const;

    static Camera* Main();             // the active camera that draws last; null if there is none
    static Camera& Of(int layer);      // of the cameras that show this layer, the one that draws last
    static std::vector<Camera*> All(); // in drawing order; a default camera if there is none

    FIELDS(Camera, Component, size, order, layers, isClearing, background, isPerspective, fieldOfView)

protected:
    void Enable() override;
    void Disable() override;
};

}
