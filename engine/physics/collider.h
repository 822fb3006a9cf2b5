#pragma once
#include "engine/scene/object.h"

namespace engine {

// A place in the world that can be touched, met or asked about.
class Collider : public Component {
public:
    Vec3 center, size{1, 1, 1};                             // in the object's own units
    bool isRound = false;                                   // a circle, or ball, as wide as size.x
    bool isTrigger = true;

    Box WorldBounds() const;                                // seen from the front
    bool Contains(Vec2 world) const;                        // seen from the front, also when turned

    FIELDS(Collider, Component, center, size, isRound, isTrigger)
};

// For components that want to know what they meet. Called on both objects, between fixed steps and frame steps.
struct IMeets {
    virtual ~IMeets() = default;
    virtual void OnMeet(Collider& other) = 0;
    virtual void OnLeave(Collider&) {}
};

struct RayHit {
    Collider* collider = nullptr;                           // none: nothing was hit
    Vec3 place;
    float distance = 0;
};
RayHit CastRay(Vec3 from, Vec3 direction, float length, const std::vector<std::string>& layers = {});
std::vector<Collider*> CollidersAt(Vec2 world);             // in the order in which they are drawn, the topmost first

}
