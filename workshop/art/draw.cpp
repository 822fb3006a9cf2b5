#include "workshop/art/drawing.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

namespace art {

namespace {

struct Extent {
    Point from{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Point to{std::numeric_limits<float>::lowest(), std::numeric_limits<float>::lowest()};

    explicit Extent(const Curve& curve) {
        for (const Knot& knot : curve) {
            from = {std::min(from.x, knot.at.x), std::min(from.y, knot.at.y)};
            to = {std::max(to.x, knot.at.x), std::max(to.y, knot.at.y)};
        }
    }
    Point Middle() const { return (from + to) * 0.5f; }
    Point Half() const { return (to - from) * 0.5f; }
};

class Painter {
public:
    Painter(const Drawing& drawing, const Pose& pose, const Palette& palette)
        : drawing(drawing), pose(pose), palette(palette), bones(drawing.Bones()), changes(drawing.Changes(pose)),
          posture(bones, changes) {}

    Picture Paint() {
        for (const Part& part : drawing.parts) PaintPart(part);
        char head[200];
        const Point size = IsView() ? pose.viewSize : drawing.size;
        std::snprintf(head, sizeof head,
                      "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%g\" height=\"%g\" viewBox=\"0 0 %g %g\">\n",
                      size.x * drawing.scale, size.y * drawing.scale, size.x, size.y);
        return {head + ("<defs>\n" + gradients + "</defs>\n") + shapes + "</svg>\n", complaint};
    }

private:
    bool IsView() const { return pose.viewSize.x > 0; }

    int IndexOf(const Part& part) const { return int(&part - drawing.parts.data()); }

    Point Place(const Part& part, Point p) const { return posture.Place(IndexOf(part), p) - pose.viewFrom; }

    std::vector<Point> Spine(const Part& part, const Shape& limb) const {
        std::vector<Point> spine = posture.PlaceLimb(IndexOf(part), PlacesOf(limb.curve));
        for (Point& place : spine) place = place - pose.viewFrom;
        return spine;
    }

    // ---- parts and shapes

    void PaintPart(const Part& part) {
        const int shown = drawing.LookOf(part, pose);
        if (part.isStamp || shown < 0) return;
        for (const Part::Look& look : part.looks) {
            if (!look.name.empty() && &look != &part.looks[std::size_t(shown)]) continue;
            for (const Shape& shape : look.shapes) PaintShape(part, shape);
        }
    }

    void PaintShape(const Part& part, const Shape& shape) {
        Curve curve;
        if (shape.kind == Kind::Limb) {
            curve = Limb(Spine(part, shape), shape.from, shape.to, shape.isCut);
        } else {
            curve = shape.curve;
            MoveAll(curve, [&](Point p) { return Place(part, p); });
        }
        const float weight = shape.width > 0 ? shape.width : pose.line > 0 ? pose.line : drawing.line;
        const Extent extent(curve);
        CheckPlace(part, shape, extent, weight);
        if (shape.kind == Kind::Line || shape.kind == Kind::Ring) {
            const std::string data = PathData(curve, shape.kind == Kind::Ring);
            if (!shape.rim.empty()) {
                AddPath(data, "none", palette.at("ink").light, weight + 2 * (shape.rimWidth + drawing.line), 1);
                AddPath(data, "none", palette.at(shape.rim).light, weight + 2 * shape.rimWidth, 1);
            }
            const bool isPlain = shape.fadesTo.empty();
            AddPath(data, "none", isPlain ? palette.at(shape.colour).light : Fill(shape, extent), weight, shape.opacity);
            return;
        }
        // Outlines are drawn first and twice as wide, because the area covers their inner half.
        const std::string edge = PathData(curve, shape.kind == Kind::Area);
        if (!shape.isBare) AddPath(edge, "none", palette.at("ink").light, 2 * (weight + shape.rimWidth), 1);
        if (!shape.rim.empty()) AddPath(edge, "none", palette.at(shape.rim).light, 2 * shape.rimWidth, 1);
        AddPath(PathData(curve, true), Fill(shape, extent), "", 0, shape.opacity);
    }

    void CheckPlace(const Part& part, const Shape& shape, const Extent& extent, float weight) {
        const bool isStroke = shape.kind == Kind::Line || shape.kind == Kind::Ring;
        float line = isStroke ? weight / 2 : shape.isBare ? 0 : weight;
        if (!shape.rim.empty()) line += shape.rimWidth + (isStroke ? drawing.line : 0);
        if (shape.isGlow) line = -0.1f * (extent.to.x - extent.from.x); // a glow's edge is invisible, and may stick out
        line -= 0.1f;                                                   // tolerates rounding errors
        const bool isInside = extent.from.x >= line && extent.from.y >= line && extent.to.x <= drawing.size.x - line &&
                              extent.to.y <= drawing.size.y - line;
        if (isInside || drawing.isCrop || IsView()) return;
        char text[200];
        std::snprintf(text, sizeof text, "%s is cut off: it goes from %.0f,%.0f to %.0f,%.0f", part.name.c_str(),
                      extent.from.x - line, extent.from.y - line, extent.to.x + line, extent.to.y + line);
        complaint = text;
    }

    void AddPath(const std::string& data, const std::string& fill, const std::string& stroke, float width,
                 float opacity) {
        char text[160] = "";
        shapes += "<path d=\"" + data + "\" fill=\"" + fill + "\"";
        if (width > 0) {
            std::snprintf(text, sizeof text,
                          " stroke=\"%s\" stroke-width=\"%g\" stroke-linecap=\"round\" stroke-linejoin=\"round\"",
                          stroke.c_str(), width);
            shapes += text;
        }
        if (opacity < 1) {
            std::snprintf(text, sizeof text, " opacity=\"%g\"", opacity);
            shapes += text;
        }
        shapes += "/>\n";
    }

    std::string Fill(const Shape& shape, const Extent& extent) {
        const Colour& colour = palette.at(shape.colour);
        const Point middle = extent.Middle(), half = extent.Half();
        if (shape.isGlow) {
            return RadialGradient(middle, half,
                                  {{0, colour.light, 1}, {0.35f, colour.light, 0.55f}, {1, colour.light, 0}});
        }
        if (!shape.fadesTo.empty()) {
            char text[256];
            const std::string id = NextId();
            std::snprintf(text, sizeof text,
                          "<linearGradient id=\"%s\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" y1=\"%.1f\" "
                          "x2=\"0\" y2=\"%.1f\">",
                          id.c_str(), extent.from.y, extent.to.y);
            gradients +=
                text + Stops({{0, colour.light, 1}, {1, palette.at(shape.fadesTo).light, 1}}) + "</linearGradient>\n";
            return "url(#" + id + ")";
        }
        if (shape.isFlat || colour.light == colour.shade) return colour.light;
        // The light comes from the upper left. The far side is in the shade, which begins with a slightly soft edge.
        return RadialGradient(
            middle + Point{-0.22f * half.x, -0.26f * half.y}, half * 1.17f,
            {{0, colour.light, 1}, {0.885f, colour.light, 1}, {0.915f, colour.shade, 1}, {1, colour.shade, 1}});
    }

    struct Stop {
        float at;
        std::string colour;
        float opacity;
    };

    static std::string Stops(const std::vector<Stop>& stops) {
        std::string all;
        char text[128];
        for (const Stop& stop : stops) {
            std::snprintf(text, sizeof text, "<stop offset=\"%g\" stop-color=\"%s\" stop-opacity=\"%g\"/>", stop.at,
                          stop.colour.c_str(), stop.opacity);
            all += text;
        }
        return all;
    }

    std::string RadialGradient(Point middle, Point radius, const std::vector<Stop>& stops) {
        char text[256];
        const std::string id = NextId();
        std::snprintf(text, sizeof text,
                      "<radialGradient id=\"%s\" gradientUnits=\"userSpaceOnUse\" cx=\"0\" cy=\"0\" r=\"1\" "
                      "gradientTransform=\"matrix(%.3f 0 0 %.3f %.1f %.1f)\">",
                      id.c_str(), std::max(radius.x, 0.1f), std::max(radius.y, 0.1f), middle.x, middle.y);
        gradients += text + Stops(stops) + "</radialGradient>\n";
        return "url(#" + id + ")";
    }

    std::string NextId() { return "g" + std::to_string(++count); }

    const Drawing& drawing;
    const Pose& pose;
    const Palette& palette;
    const std::vector<engine::Bone> bones;
    const std::vector<engine::BoneChange> changes;
    const engine::Posture posture; // refers to `bones` and `changes`
    std::string gradients, shapes, complaint;
    int count = 0;
};

}

Picture DrawPose(const Drawing& drawing, const Pose& pose, const Palette& palette) {
    return Painter(drawing, pose, palette).Paint();
}

}
