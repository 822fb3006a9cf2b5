#include "workshop/art/bones.h"
#include "engine/base/json.h"
#include "engine/bones/curve.h"
#include <algorithm>
#include <cmath>
#include <numeric>

namespace art {

constexpr float CELL = 32; // pixels: pictures that bend are cut into cells of this size
constexpr float GAP = 8;   // pixels between the pictures of a sheet

namespace {

class SkeletonMaker {
public:
    explicit SkeletonMaker(const Drawing& drawing) : drawing(drawing) {
        for (const Pose& pose : drawing.poses)
            if (!pose.isSketch && pose.viewSize.x == 0) poses.push_back(&pose);
        figure.size = drawing.size;
        figure.bones = drawing.Bones();
        for (const Pose* pose : poses) AddPose(*pose);
        sheet.scale = drawing.scale;
        sheet.line = drawing.line;
        sheet.isCrop = true;
        for (std::size_t i = 0; i < drawing.parts.size(); ++i) AddPictures(i);
        ArrangeSheet();
    }

    engine::Figure figure;
    Drawing sheet;

private:
    bool IsEver(const Part& part, auto&& does) const {
        return std::ranges::any_of(poses, [&](const Pose* pose) { return does(pose->Of(part)); });
    }
    bool IsBent(const Part& part) const {
        return IsEver(part, [](const Change& change) { return change.bend != 0; });
    }
    bool GrowsOnWhatBends(const Part& part) const {
        const Part* parent = part.attachment == engine::Attachment::Flexible ? drawing.ParentOf(part) : nullptr;
        return parent && (IsBent(*parent) || GrowsOnWhatBends(*parent));
    }

    // If any pose says where a limb reaches, all poses store its points, so that the game can interpolate them.
    void AddPose(const Pose& pose) {
        engine::FigurePose& made = figure.poses.emplace_back(pose.name, drawing.Changes(pose));
        for (std::size_t i = 0; i < figure.bones.size(); ++i) {
            made.looks.push_back(drawing.LookOf(drawing.parts[i], pose));
            const std::vector<Point>& limb = figure.bones[i].limb;
            std::vector<Point>& limbPoints = made.changes[i].limbPoints;
            if (Reaches(drawing.parts[i]) && limbPoints.size() + 1 < limb.size())
                limbPoints.insert(limbPoints.end(), limb.begin() + std::ptrdiff_t(limbPoints.size()) + 1, limb.end());
        }
    }
    bool Reaches(const Part& part) const {
        return IsEver(part, [](const Change& change) { return !change.limbPoints.empty(); });
    }

    // ---- pictures of the bones

    void AddPictures(std::size_t bone) {
        const Part& part = drawing.parts[bone];
        if (part.isStamp) return;
        for (int look = 0; look < int(part.looks.size()); ++look) {
            const auto& [name, shapes] = part.looks[std::size_t(look)];
            const auto isSeen = [&](const engine::FigurePose& pose) {
                return name.empty() ? pose.looks[bone] >= 0 : pose.looks[bone] == look;
            };
            if (std::ranges::none_of(figure.poses, isSeen)) continue;
            std::vector<Shape> still;
            const auto addStill = [&] {
                if (!still.empty()) AddPicture(bone, name.empty() ? -1 : look, std::exchange(still, {}), false);
            };
            for (const Shape& shape : shapes) {
                if (shape.kind != Kind::Limb || !Reaches(part)) {
                    still.push_back(shape);
                    continue;
                }
                addStill();
                AddLimb(bone, name.empty() ? -1 : look, shape);
            }
            addStill();
        }
    }

    // Where a limb folds over itself, its outline must not show on top. So the outline is a picture of its own, behind
    // the limb.
    void AddLimb(std::size_t bone, int look, Shape limb) {
        if (!limb.isBare) {
            Shape behind = limb;
            behind.colour = "ink";
            behind.rim.clear();
            AddPicture(bone, look, {behind}, true);
        }
        limb.isBare = true;
        AddPicture(bone, look, {limb}, true);
    }

    void AddPicture(std::size_t bone, int look, std::vector<Shape> shapes, bool isLimb) {
        engine::BonePicture& picture = figure.bones[bone].pictures.emplace_back();
        picture.look = look;
        engine::Box bounds = BoundsOf(shapes[0]);
        for (const Shape& shape : shapes) bounds = bounds.Around(BoundsOf(shape));
        if (isLimb) {
            picture.limb = PlacesOf(shapes[0].curve);
            picture.halfWidth = std::max(shapes[0].from, shapes[0].to) / 2 + Margin(shapes[0]);
            for (const Point side : engine::Ribbon(engine::SmoothLine(picture.limb), picture.halfWidth))
                bounds = bounds.Around({side, side});
        }
        picture.from = bounds.min;
        picture.to = bounds.max;
        const Part& part = drawing.parts[bone];
        const bool isInBent = GrowsOnWhatBends(part);
        if (isInBent) picture.cells.x = std::ceil(bounds.Size().x / CELL);
        if (isInBent || IsBent(part)) picture.cells.y = std::ceil(bounds.Size().y / CELL);

        Part& onSheet = sheet.parts.emplace_back();
        onSheet.name = std::to_string(sheet.parts.size());
        onSheet.looks.push_back({"", std::move(shapes)});
    }

    float Margin(const Shape& shape) const {
        const bool isPlain = shape.isBare && shape.rim.empty() && shape.kind != Kind::Line && shape.kind != Kind::Ring;
        return 2 + (isPlain ? 0 : std::max(shape.width, drawing.line) + shape.rimWidth + drawing.line);
    }

    engine::Box BoundsOf(const Shape& shape) const {
        const Curve curve =
            shape.kind == Kind::Limb ? Limb(PlacesOf(shape.curve), shape.from, shape.to, shape.isCut) : shape.curve;
        const engine::Box bounds = Bounds(curve, shape.kind != Kind::Line);
        const Point margin{Margin(shape), Margin(shape)};
        return {bounds.min - margin, bounds.max + margin};
    }

    // Arranges the pictures in rows, the tallest ones first.
    void ArrangeSheet() {
        std::vector<engine::BonePicture*> pictures;
        for (engine::Bone& bone : figure.bones)
            for (engine::BonePicture& picture : bone.pictures) pictures.push_back(&picture);
        const auto sizeOf = [](const engine::BonePicture* picture) { return picture->to - picture->from; };

        float area = 0, width = 0;
        for (const engine::BonePicture* picture : pictures) {
            area += (sizeOf(picture).x + GAP) * (sizeOf(picture).y + GAP);
            width = std::max(width, sizeOf(picture).x);
        }
        width = std::max(width, std::sqrt(area));

        std::vector<std::size_t> order(pictures.size());
        std::iota(order.begin(), order.end(), 0);
        std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return sizeOf(pictures[i]).y; });
        Point next;
        float row = 0;
        Pose& pose = sheet.poses.emplace_back();
        for (const std::size_t i : order) {
            const Point size = sizeOf(pictures[i]);
            if (next.x > 0 && next.x + size.x > width) next = {0, next.y + row}, row = 0;
            pictures[i]->onSheet = next;
            pose.changes[sheet.parts[i].name].move = next - pictures[i]->from;
            row = std::max(row, size.y + GAP);
            next.x += size.x + GAP;
        }
        sheet.size = {std::ceil(width), std::ceil(next.y + row)};
    }

    const Drawing& drawing;
    std::vector<const Pose*> poses;
};

// Converts from pixels of the drawing to those of the finished picture.
void Scale(engine::Figure& figure, float scale) {
    const auto shrink = [scale](std::vector<Point>& places) {
        for (Point& place : places) place = place * scale;
    };
    figure.size = figure.size * scale;
    for (engine::Bone& bone : figure.bones) {
        bone.joint = bone.joint * scale;
        bone.height *= scale;
        shrink(bone.limb);
        for (engine::BonePicture& picture : bone.pictures) {
            for (Point* place : {&picture.from, &picture.to, &picture.onSheet}) *place = *place * scale;
            picture.halfWidth *= scale;
            shrink(picture.limb);
        }
    }
    for (engine::FigurePose& pose : figure.poses)
        for (engine::BoneChange& change : pose.changes) {
            change.move = change.move * scale;
            shrink(change.limbPoints);
        }
}

}

Skeleton MakeSkeleton(const Drawing& drawing, const Palette& palette) {
    SkeletonMaker maker(drawing);
    Scale(maker.figure, drawing.scale);
    return {engine::WriteJson(maker.figure), DrawPose(maker.sheet, maker.sheet.poses[0], palette).svg};
}

}
