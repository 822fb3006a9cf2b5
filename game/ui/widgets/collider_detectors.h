#pragma once
#include "engine/physics/collider.h"
#include "game/core/objects/do_trigger.h"
#include "game/core/singleton.h"

// Objects that fire triggers when they collide. Each has an id, and a list of the ids that it reacts to.
namespace turnsong {

class BaseColliderDetector : public Component {
public:
    std::vector<Ref<DoTrigger>> triggers;
    std::string myID;
    std::vector<std::string> otherIDs;

protected:
    bool IsFor(const BaseColliderDetector& other) const;
    void FireTriggers();

    FIELDS(BaseColliderDetector, Component, triggers, myID, otherIDs)
};

// For objects in the world, which collide according to the physics engine.
class ColliderDetector : public BaseColliderDetector, public ICollisionListener {
public:
    void OnCollisionBegin(Collider& other) override;

private:
    FIELDS(ColliderDetector, BaseColliderDetector)
};

// For parts of the UI. The Collider on the same object defines the rectangle. The triggers fire when it starts to
// overlap another detector, and again only after both were apart.
class UIColliderDetector : public BaseColliderDetector {
public:
    void OnTrigger() { FireTriggers(); }

protected:
    void Enable() override;
    void Disable() override;

private:
    friend class UIColliderDetectorManager;
    void LookAt(UIColliderDetector& other);
    bool Overlaps(const UIColliderDetector& other) const;

    std::vector<Ref<UIColliderDetector>> otherColliders; // the detectors that this one overlaps now

    FIELDS(UIColliderDetector, BaseColliderDetector)
    OPERATIONS(OnTrigger)
};

// Compares all active UIColliderDetectors with each other, fifty times a second.
class UIColliderDetectorManager : public Singleton<UIColliderDetectorManager> {
public:
    void RegistorDetector(UIColliderDetector&);
    void UnRegistorDetector(UIColliderDetector&);

protected:
    void FixedStep() override;

private:
    std::vector<Ref<UIColliderDetector>> detectors;

    FIELDS(UIColliderDetectorManager, Component)
};

}
