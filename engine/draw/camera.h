#pragma once
#include "engine/scene/object.h"

namespace engine {

// Shows the world from its object's place. Later ones draw over earlier ones.
class Camera : public Component {
public:
    float size = 5.6f; // half the height of what it sees, in units
    int order = 0;
    std::vector<std::string> layers; // none: all that no other camera names
    bool isClearing = true;          // fills the screen with its background first
    Color background{0, 0, 0, 1};
    bool isPerspective = false;
    float fieldOfView = 60; // degrees from top to bottom, for a perspective view

    // Places on the screen are pixels from its lower left corner. They are those of the plane in which the camera stands;
    // a perspective view looks along z, and they lie at a distance of 1 in front of it.
    Vec3 ToWorld(Vec2 screen) const;
    Vec2 ToScreen(Vec3 world) const;
    Box WorldView() const;    // what an orthographic view shows
    float HalfHeight() const; // of what is seen in that plane
    bool Sees(int layer) const;

    static Camera* Main();             // the active one that draws last, or none
    static Camera& Of(int layer);      // the last one that sees it
    static std::vector<Camera*> All(); // in the order in which they draw; at least a plain one

    FIELDS(Camera, Component, size, order, layers, isClearing, background, isPerspective, fieldOfView)

protected:
    void Enable() override;
    void Disable() override;
};

}
