#include "workshop/art/drawing.h"
#include <algorithm>

namespace art {

const Change& Pose::Of(const Part& part) const {
    static const Change none;
    const auto found = changes.find(part.name);
    return found == changes.end() ? none : found->second;
}

Pose Between(Pose pose, const Pose& other, float share) {
    const auto mix = [share](auto& value, auto to) { value = value * (1 - share) + to * share; };
    for (const auto& [part, change] : other.changes) pose.changes.try_emplace(part);
    for (auto& [part, change] : pose.changes) {
        const auto found = other.changes.find(part);
        const Change to = found == other.changes.end() ? Change() : found->second;
        mix(change.move, to.move);
        mix(change.size, to.size);
        mix(change.turn, to.turn);
        mix(change.bend, to.bend);
        if (change.limbPoints.empty()) change.limbPoints = to.limbPoints;
        for (std::size_t i = 0; i < std::min(change.limbPoints.size(), to.limbPoints.size()); ++i)
            mix(change.limbPoints[i], to.limbPoints[i]);
    }
    return pose;
}

const Part* Drawing::Find(const std::string& part) const {
    const auto found = std::ranges::find(parts, part, &Part::name);
    return found == parts.end() ? nullptr : &*found;
}

const Part* Drawing::ParentOf(const Part& part) const { return part.parent.empty() ? nullptr : Find(part.parent); }

int Drawing::LookOf(const Part& part, const Pose& pose) const {
    for (const Part* one = &part; one; one = ParentOf(*one))
        if (pose.Of(*one).isHidden) return -1;
    const std::string& wanted = pose.Of(part).look;
    const auto isIt = [&](const Part::Look& look) { return wanted.empty() ? !look.name.empty() : look.name == wanted; };
    const auto found = std::ranges::find_if(part.looks, isIt);
    return found == part.looks.end() ? 0 : int(found - part.looks.begin());
}

std::vector<engine::Bone> Drawing::Bones() const {
    std::vector<engine::Bone> bones;
    for (const Part& part : parts) {
        engine::Bone& bone = bones.emplace_back();
        if (const Part* parent = ParentOf(part)) bone.parent = int(parent - parts.data());
        bone.attachment = part.attachment;
        bone.joint = part.pivot;
        for (const Part::Look& look : part.looks) {
            for (const Shape& shape : look.shapes) {
                for (const Knot& knot : shape.curve) bone.height = std::max(bone.height, part.pivot.y - knot.at.y);
                if (shape.kind == Kind::Limb && bone.limb.empty()) bone.limb = PlacesOf(shape.curve);
            }
        }
    }
    return bones;
}

std::vector<engine::BoneChange> Drawing::Changes(const Pose& pose) const {
    std::vector<engine::BoneChange> changes;
    for (const Part& part : parts) changes.push_back(pose.Of(part));
    return changes;
}

}
