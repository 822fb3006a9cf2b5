#pragma once
#include "engine/bones/figure.h"
#include "workshop/art/geometry.h"
#include <map>
#include <string>
#include <vector>

namespace art {

struct Colour {
    std::string light, shade; // #rrggbb, on the lit and on the shaded side
};
using Palette = std::map<std::string, Colour>;

enum class Kind { Area, Line, Ring, Limb }; // a ring is the closed line around an area

struct Shape {
    Kind kind = Kind::Area;
    std::string colour;
    std::string fadesTo; // colour at the lower end of a gradient; empty for no gradient
    std::string rim;     // colour of a band inside the outline; empty for no band
    float rimWidth = 0;
    bool isFlat = false; // without a shaded side
    bool isBare = false; // without an outline
    bool isGlow = false; // fades out towards its edge
    float opacity = 1;
    float width = 0;        // width of the line or outline; 0 for the default of the pose or drawing
    float from = 0, to = 0; // widths of a limb at both ends
    bool isCut = false;     // a limb whose far end is straight, like a sleeve's, instead of round
    Curve curve;
};

// A group of shapes that move as one. It turns around `pivot`.
struct Part {
    std::string name, parent;
    engine::Attachment attachment = engine::Attachment::Flexible;
    Point pivot;
    bool isStamp = false; // only copies of it are drawn
    struct Look {
        std::string name; // empty for shapes that are always shown
        std::vector<Shape> shapes;
    };
    std::vector<Look> looks; // a pose shows one of the named looks, by default the first
};

// What a pose does to a part.
struct Change : engine::BoneChange {
    std::string look;
    bool isHidden = false;
};

struct Pose {
    std::string name;
    bool isSketch = false; // not drawn itself; other poses are derived from it
    std::map<std::string, Change> changes;
    Point viewFrom, viewSize; // the visible part; size 0 for the whole picture
    float line = 0;           // line width of this pose; 0 for the drawing's

    const Change& Of(const Part&) const;
};
Pose Between(Pose, const Pose& other, float share); // interpolates, with the looks of the first pose

struct Drawing {
    std::string name;
    Point size;
    float scale = 1;       // size of the finished picture, relative to the drawing
    float line = 0;        // default line width
    bool isCrop = false;   // parts may stick out, and are cut off at the edges
    bool hasBones = false; // the drawing is also converted to a skeleton
    std::vector<Part> parts;
    std::vector<Pose> poses;

    const Part* Find(const std::string& part) const;
    const Part* ParentOf(const Part&) const;
    int LookOf(const Part&, const Pose&) const; // index among the part's looks; -1 if the part is hidden
    std::vector<engine::Bone> Bones() const;    // one for each part
    std::vector<engine::BoneChange> Changes(const Pose&) const;
};

// `file` is the path of the text: errors mention it, and included files are found relative to it. Both functions throw
// std::runtime_error if the text is faulty.
Palette ReadPalette(const std::string& text, const std::string& file);
std::vector<Drawing> ReadDrawings(const std::string& text, const std::string& file, const Palette&);

struct Picture {
    std::string svg;
    std::string complaint; // says which part sticks out of the picture; empty if none does
};
Picture DrawPose(const Drawing&, const Pose&, const Palette&);

}
