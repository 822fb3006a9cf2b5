#pragma once
#include "engine/scene/object.h"

namespace engine {

// Shows the world from its object's place. Later ones draw over earlier ones.
class Camera : public Component {
public:
    float size = 5.6f;                                      // half the height of what it sees, in units
    int order = 0;
    std::vector<std::string> layers;                        // none: all that no other camera names
    bool isClearing = true;                                 // fills the screen with its background first
    Color background{0, 0, 0, 1};
    bool isPerspective = false;
    float fieldOfView = 60;                                 // degrees from top to bottom, for a perspective view

    // Places on the screen are pixels from its lower left corner.
    Vec3 ToWorld(Vec2 screen) const;
    Vec2 ToScreen(Vec3 world) const;
    Box WorldView() const;                                  // what an orthographic view shows

    static Camera* Main();                                  // the active one that draws last, or none

    FIELDS(Camera, Component, size, order, layers, isClearing, background, isPerspective, fieldOfView)
};

}
