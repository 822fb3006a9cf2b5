#pragma once
#include "engine/base/asset.h"
#include <span>

// Figures of connected parts, called bones. The code in workshop/ creates them and their poses; the game animates them.
// All positions are in pixels, y down; all angles in degrees, clockwise.
namespace engine {

enum class Attachment {
    Flexible, // bends with its parent
    Rigid,    // moves and turns with its parent, but keeps its shape
    Upright   // moves with its parent, but stays upright
};
NAMED_VALUES(Attachment, Flexible, Rigid, Upright)

// One of the pictures of a bone, as it is at rest.
struct BonePicture {
    int look = -1;          // visible only while the bone has this look (a face, for example); -1: with every look
    Vec2 from, to;          // its upper left and lower right corner in the figure
    Vec2 onSheet;           // its upper left corner in the sheet, a picture that contains all bones
    Vec2 cells{1, 1};       // columns and rows into which it is divided, so that it can be bent
    std::vector<Vec2> limb; // if the picture follows a flexible limb: points on that limb's centre line
    float halfWidth = 0;    // width of the picture on each side of that line

    FIELDS(BonePicture, NoBase, look, from, to, onSheet, cells, limb, halfWidth)
};

struct Bone {
    int parent = -1; // index of an earlier bone; -1: none
    Attachment attachment = Attachment::Flexible;
    Vec2 joint;             // the bone turns and scales around this point
    float height = 1;       // length above the joint over which a bend is distributed
    std::vector<Vec2> limb; // if it is a flexible limb: points on its centre line. Other bones are attached to its end
    std::vector<BonePicture> pictures;

    FIELDS(Bone, NoBase, parent, attachment, joint, height, limb, pictures)
};

// What a pose does to a bone.
struct BoneChange {
    Vec2 move, size{1, 1};
    float turn = 0, bend = 0;
    std::vector<Vec2> limbPoints; // new positions of the limb's points, except for the first, which stays

    FIELDS(BoneChange, NoBase, move, size, turn, bend, limbPoints)
};

struct FigurePose {
    std::string name;
    std::vector<BoneChange> changes; // one for each bone
    std::vector<int> looks;          // the look of each bone; -1 if it is hidden

    FIELDS(FigurePose, NoBase, name, changes, looks)
};

class Figure : public Asset {
public:
    Vec2 size;
    std::vector<Bone> bones;
    std::vector<FigurePose> poses;

    std::string Fault() const; // why the figure can't be shown; empty if it can

    FIELDS(Figure, Asset, size, bones, poses)
};

// Calculates where a pose puts the points of all bones. The bones and changes aren't copied, so they must outlive it.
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
        float curving = 0; // curvature of its bend, in radians per pixel of height
        Vec2 attachedAt;   // position of its joint on the parent; unused if `attachment` is Flexible
        Turn parentTurn;   // rotation taken over from its parent; unused if `attachment` is Flexible
    };
    void AttachToParent(std::size_t bone);

    std::span<const Bone> bones;
    std::span<const BoneChange> changes;
    std::vector<Placed> placed;
};

}
