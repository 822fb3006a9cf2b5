#include "game/ui/widgets/collider_detectors.h"
#include "engine/base/register.h"

namespace turnsong {

bool BaseColliderDetector::IsFor(const BaseColliderDetector& other) const {
    return std::ranges::find(otherIDs, other.myID) != otherIDs.end();
}

void BaseColliderDetector::FireTriggers() {
    for (const auto& trigger : triggers)
        if (trigger) trigger->Trigger();
}

void ColliderDetector::OnCollisionBegin(Collider& other) {
    const auto detector = other.object->Get<ColliderDetector>();
    if (detector && IsFor(*detector)) FireTriggers();
}

void UIColliderDetector::Enable() { UIColliderDetectorManager::Instance().RegistorDetector(*this); }
void UIColliderDetector::Disable() { UIColliderDetectorManager::Instance().UnRegistorDetector(*this); }

// Edges that only touch don't count.
bool UIColliderDetector::Overlaps(const UIColliderDetector& other) const {
    const Collider *mine = object->Get<Collider>(), *theirs = other.object->Get<Collider>();
    if (!mine || !theirs) return false;
    const Box a = mine->WorldBounds(), b = theirs->WorldBounds();
    return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

void UIColliderDetector::LookAt(UIColliderDetector& other) {
    if (triggers.empty() || !IsFor(other)) return;
    const bool wasThere = std::erase(otherColliders, Ref(&other)) > 0;
    if (!Overlaps(other)) return;
    otherColliders.push_back(&other);
    if (!wasThere) OnTrigger();
}

void UIColliderDetectorManager::RegistorDetector(UIColliderDetector& detector) {
    UnRegistorDetector(detector);
    detectors.push_back(&detector);
}

void UIColliderDetectorManager::UnRegistorDetector(UIColliderDetector& detector) {
    std::erase(detectors, Ref(&detector));
}

// Uses a copy, because triggers may activate other detectors. These are checked from the next step on.
void UIColliderDetectorManager::FixedStep() {
    const auto all = detectors;
    for (const auto& one : all)
        for (const auto& other : all)
            if (one != other && one && other && one->IsOn() && other->IsOn()) one->LookAt(*other);
}

REGISTER(BaseColliderDetector)
REGISTER(ColliderDetector)
REGISTER(UIColliderDetector)
REGISTER(UIColliderDetectorManager)

}
