#pragma once
#include "engine/scene/object.h"

namespace engine {

// A box, circle or ball in the world that other colliders can touch, and that rays and searches can find.
class Collider : public Component {
public:
    Vec3 center, size{1, 1, 0}; // in the object's units; with a depth of 0 it touches things at any depth
    bool isRound = false;       // true for a circle or a ball; its diameter is size.x

    Box WorldBounds() const;            // seen from the front
    bool Contains(Vec2 world) const;    // seen from the front; takes rotation into account
    float DistanceTo(Vec3 world) const; // 0 within it
    bool Overlaps(const Collider&) const;

    FIELDS(Collider, Component, center, size, isRound)

protected:
    void Enable() override;
    void Disable() override;
    void Step() override;
    int StepOrder() const override;

private:
    std::vector<Ref<Collider>> met;
};

// For components that react when a collider of their object starts or stops touching another one. Called before all
// other steps of a frame.
struct ICollisionListener {
    virtual ~ICollisionListener() = default;
    virtual void OnCollisionBegin(Collider& other) = 0;
    virtual void OnCollisionEnd(Collider&) {}
};

struct RayHit {
    Collider* collider = nullptr; // null if nothing was hit
    Vec3 place;
    float distance = 0;
};

// These only find enabled colliders on the given layers, or on any layer if none are given.
RayHit CastRay(Vec3 from, Vec3 direction, float length, const std::vector<std::string>& layers = {});
std::vector<Collider*> CollidersWithin(Vec3 center, float radius, const std::vector<std::string>& layers = {});

}
