#include "engine/bones/figure.h"
#include "engine/base/register.h"

namespace engine {

REGISTER(BonePicture)
REGISTER(Bone)
REGISTER(BoneChange)
REGISTER(FigurePose)
REGISTER(Figure)

constexpr Vec2 UP{0, -1};

std::string Figure::Fault() const {
    if (poses.empty() || size.x <= 0 || size.y <= 0) return "the figure has no pose or no size";
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const auto isLine = [](const std::vector<Vec2>& limb) { return limb.empty() || limb.size() > 1; };
        if (bones[i].parent >= int(i) || bones[i].height <= 0 || !isLine(bones[i].limb) ||
            !std::ranges::all_of(bones[i].pictures, isLine, &BonePicture::limb))
            return "bone " + std::to_string(i) + " hangs on nothing, or isn't long enough";
    }
    for (const FigurePose& pose : poses)
        if (pose.changes.size() != bones.size() || pose.looks.size() != bones.size())
            return "pose " + pose.name + " is of another figure";
    return "";
}

Posture::Turn::Turn(float degrees) : cosine(std::cos(Radians(degrees))), sine(std::sin(Radians(degrees))) {}

Posture::Posture(std::span<const Bone> bones, std::span<const BoneChange> changes)
    : bones(bones), changes(changes), placed(bones.size()) {
    for (std::size_t i = 0; i < bones.size(); ++i) {
        placed[i].turn = Turn(changes[i].turn);
        placed[i].curving = Radians(changes[i].bend) / bones[i].height;
        if (bones[i].parent >= 0 && bones[i].attachment != Attachment::Flexible) AttachToParent(i);
    }
}

// Finds where on its parent a bone is attached: at the parent's end if that is a limb, otherwise at the bone's joint.
void Posture::AttachToParent(std::size_t bone) {
    const Bone& own = bones[bone];
    const std::vector<Vec2>& limb = bones[std::size_t(own.parent)].limb;
    Vec2 way, wayAtRest = UP;
    if (limb.empty()) {
        placed[bone].attachedAt = Place(own.parent, own.joint);
        way = Place(own.parent, own.joint + UP) - placed[bone].attachedAt;
    } else {
        const std::vector<Vec2> now = PlaceLimb(own.parent, limb);
        placed[bone].attachedAt = now.back();
        way = now.back() - now[now.size() - 2];
        wayAtRest = limb.back() - limb[limb.size() - 2];
    }
    const float lengths = way.Length() * wayAtRest.Length();
    if (own.attachment == Attachment::Upright || lengths == 0) return;
    placed[bone].parentTurn.cosine = (way.x * wayAtRest.x + way.y * wayAtRest.y) / lengths;
    placed[bone].parentTurn.sine = (way.y * wayAtRest.x - way.x * wayAtRest.y) / lengths;
}

Vec2 Posture::Place(int bone, Vec2 p) const {
    for (int i = bone;;) {
        const Bone& own = bones[std::size_t(i)];
        const BoneChange& change = changes[std::size_t(i)];
        const Placed& here = placed[std::size_t(i)];
        p = (p - own.joint) * change.size;
        if (here.curving != 0 && p.y < 0) {
            const float angle = -p.y * here.curving, cosine = std::cos(angle), sine = std::sin(angle);
            p = Vec2{1 - cosine, -sine} / here.curving + Vec2{cosine, sine} * p.x;
        }
        p = here.turn * p + change.move;
        if (own.parent >= 0 && own.attachment != Attachment::Flexible) return here.attachedAt + here.parentTurn * p;
        p += own.joint;
        if (own.parent < 0) return p;
        i = own.parent;
    }
}

std::vector<Vec2> Posture::PlaceLimb(int bone, std::span<const Vec2> atRest) const {
    std::vector<Vec2> limb(atRest.begin(), atRest.end());
    const std::vector<Vec2>& limbPoints = changes[std::size_t(bone)].limbPoints;
    for (std::size_t i = 0; i < limbPoints.size() && i + 1 < limb.size(); ++i) limb[i + 1] = limbPoints[i];
    for (Vec2& place : limb) place = Place(bone, place);
    return limb;
}

}
