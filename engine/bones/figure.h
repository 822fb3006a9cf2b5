#pragma once
#include "engine/base/asset.h"
#include <span>

// Figures of parts that hang together. The workshop draws their poses, and the game moves them while it runs. All places
// are in pixels, y down; all angles in degrees, clockwise.
namespace engine {

enum class Hold {
    Grown, // bends with its parent
    Stiff, // goes and turns with its parent, but keeps its form
    Hung   // goes with its parent and stays upright
};
NAMED_VALUES(Hold, Grown, Stiff, Hung)

// What a bone looks like at rest.
struct BonePicture {
    int look = -1;          // of the bone's looks, of which one is seen; -1: seen with all of them
    Vec2 from, to;          // its corners in the figure
    Vec2 onSheet;           // and the first one in the picture that holds those of all bones
    Vec2 cells{1, 1};       // that it is cut into, to be bent
    std::vector<Vec2> limb; // places that a limb goes through, which may reach elsewhere, and what lies to its sides
    float halfWidth = 0;

    FIELDS(BonePicture, NoBase, look, from, to, onSheet, cells, limb, halfWidth)
};

struct Bone {
    int parent = -1; // comes before it; -1: none
    Hold hold = Hold::Grown;
    Vec2 joint;             // moves and turns around it
    float height = 1;       // above the joint: a bend grows over it
    std::vector<Vec2> limb; // places that a limb goes through. What is held by it sits at its end
    std::vector<BonePicture> pictures;

    FIELDS(Bone, NoBase, parent, hold, joint, height, limb, pictures)
};

// What a pose does to a bone.
struct BoneChange {
    Vec2 move, size{1, 1};
    float turn = 0, bend = 0;
    std::vector<Vec2> reach; // the limb's places after the first

    FIELDS(BoneChange, NoBase, move, size, turn, bend, reach)
};

struct FigurePose {
    std::string name;
    std::vector<BoneChange> changes; // of each bone
    std::vector<int> looks;          // that each bone shows; -1: it is hidden

    FIELDS(FigurePose, NoBase, name, changes, looks)
};

class Figure : public Asset {
public:
    Vec2 size;
    std::vector<Bone> bones;
    std::vector<FigurePose> poses;

    std::string Fault() const; // why it can't be shown, if so

    FIELDS(Figure, Asset, size, bones, poses)
};

// Bones as a pose puts them. It looks at what it was given, and copies none of it.
class Posture {
public:
    Posture(std::span<const Bone>, std::span<const BoneChange>);

    Vec2 Place(int bone, Vec2 atRest) const;
    std::vector<Vec2> PlaceLimb(int bone, std::span<const Vec2> atRest) const;

private:
    struct Turn {
        float cosine = 1, sine = 0;
        explicit Turn(float degrees = 0);
        Vec2 operator*(Vec2 v) const { return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine}; }
    };
    struct Placed {
        Turn turn;
        float curving = 0; // of its bend, in radians for a pixel of height
        Vec2 heldAt;       // by a parent that it hasn't grown on, and how much that has turned it
        Turn held;
    };
    void HoldOn(std::size_t bone);

    std::span<const Bone> bones;
    std::span<const BoneChange> changes;
    std::vector<Placed> placed;
};

}
