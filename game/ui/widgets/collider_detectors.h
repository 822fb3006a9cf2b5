#pragma once
#include "engine/physics/collider.h"
#include "game/core/objects/do_trigger.h"
#include "game/core/singleton.h"

// Objects that set off triggers when they meet. Each has an id, and a list of those that it answers to.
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

// For things in the world.
class ColliderDetector : public BaseColliderDetector, public IMeets {
public:
    void OnMeet(Collider& other) override;

private:
    FIELDS(ColliderDetector, BaseColliderDetector)
};

// For parts of a screen: the collider beside it tells its rectangle. It fires once for each that it comes to overlap, and
// again only after they were apart.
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

    std::vector<Ref<UIColliderDetector>> otherColliders; // that it overlaps now

    FIELDS(UIColliderDetector, BaseColliderDetector)
};

// Compares all of them, fifty times a second.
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
