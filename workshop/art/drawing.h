#pragma once
#include "engine/bones/figure.h"
#include "workshop/art/geometry.h"
#include <map>
#include <string>
#include <vector>

namespace art {

struct Colour {
    std::string light, shade; // #rrggbb, towards the lamp and away from it
};
using Palette = std::map<std::string, Colour>;

enum class Kind { Area, Line, Ring, Limb }; // a ring is the closed line around an area

struct Shape {
    Kind kind = Kind::Area;
    std::string colour;
    std::string fadesTo; // another colour at its lower end
    std::string rim;     // a colour between it and its outline
    float rimWidth = 0;
    bool isFlat = false; // without shade
    bool isBare = false; // without outline
    bool isGlow = false; // fades away towards its edge
    float opacity = 1;
    float width = 0;        // of a line; 0: the drawing's
    float from = 0, to = 0; // widths of a limb
    bool isCut = false;     // a limb that ends like a sleeve
    Curve curve;
};

// Shapes that move together around a point.
struct Part {
    std::string name, parent;
    engine::Hold hold = engine::Hold::Grown;
    Point pivot;
    bool isStamp = false; // only its copies are seen
    struct Look {
        std::string name; // none: always shown
        std::vector<Shape> shapes;
    };
    std::vector<Look> looks; // of the named ones a pose shows one, first of all the first
};

// What a pose does to a part.
struct Change : engine::BoneChange {
    std::string look;
    bool isHidden = false;
};

struct Pose {
    std::string name;
    bool isSketch = false; // only others are made from it
    std::map<std::string, Change> changes;
    Point viewFrom, viewSize; // only this much is seen; 0: all of the picture
    float line = 0;           // another weight than the drawing's

    const Change& Of(const Part&) const;
};
Pose Between(Pose, const Pose& other, float share); // part of the way to another one, with the looks of the first

struct Drawing {
    std::string name;
    Point size;
    float scale = 1;       // of the finished picture
    float line = 0;        // the weight of every line
    bool isCrop = false;   // its edges may cut things off
    bool hasBones = false; // it is made into a skeleton, too
    std::vector<Part> parts;
    std::vector<Pose> poses;

    const Part* Find(const std::string& part) const;
    const Part* ParentOf(const Part&) const;
    int LookOf(const Part&, const Pose&) const; // its place among the part's; -1: it is hidden
    std::vector<engine::Bone> Bones() const;    // of its parts
    std::vector<engine::BoneChange> Changes(const Pose&) const;
};

// Throws std::runtime_error with the place of what is wrong. Other files are looked for beside the given one.
Palette ReadPalette(const std::string& text, const std::string& file);
std::vector<Drawing> ReadDrawings(const std::string& text, const std::string& file, const Palette&);

struct Picture {
    std::string svg;
    std::string complaint; // what is cut off
};
Picture DrawPose(const Drawing&, const Pose&, const Palette&);

}
