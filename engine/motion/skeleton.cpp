#include "engine/motion/skeleton.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/bones/curve.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"

namespace engine {

REGISTER(Skeleton)

constexpr float NEARLY_THERE = 4.74f; // stiffness * glide time; a spring without swing then covers 95% of the distance

// Moves damped springs on by some seconds: calculates their new positions and speeds. Exact for any time span.
class Spring {
public:
    Spring(float seconds, float glideTime, float swing) {
        const float stiffness = NEARLY_THERE / std::max(glideTime, 0.001f);
        const float damping = 1 - std::clamp(swing, 0.001f, 0.99f);
        const float pace = stiffness * std::sqrt(1 - damping * damping);
        const float left = std::exp(-damping * stiffness * seconds);
        const float cosine = left * std::cos(pace * seconds), sine = left * std::sin(pace * seconds) / pace;
        placeKept = cosine + damping * stiffness * sine;
        speedGiven = sine;
        placeGiven = -stiffness * stiffness * sine;
        speedKept = cosine - damping * stiffness * sine;
    }

    void Move(float& place, float& speed, float goal) const {
        const float away = place - goal;
        place = goal + placeKept * away + speedGiven * speed;
        speed = placeGiven * away + speedKept * speed;
    }
    void Move(Vec2& place, Vec2& speed, Vec2 goal) const {
        Move(place.x, speed.x, goal.x);
        Move(place.y, speed.y, goal.y);
    }
    void Move(BoneChange& place, BoneChange& speed, const BoneChange& goal) const {
        Move(place.move, speed.move, goal.move);
        Move(place.size, speed.size, goal.size);
        Move(place.turn, speed.turn, goal.turn);
        Move(place.bend, speed.bend, goal.bend);
        for (std::size_t i = 0; i < std::min(place.limbPoints.size(), goal.limbPoints.size()); ++i)
            Move(place.limbPoints[i], speed.limbPoints[i], goal.limbPoints[i]);
    }

private:
    float placeKept, speedGiven, placeGiven, speedKept;
};

// The pictures of all bones as triangles, in the order in which they are drawn.
class Mesh {
public:
    Mesh(const Posture& posture, Vec2 sheet) : posture(posture), sheet(sheet) {}

    std::vector<Vertex> vertices;
    std::vector<int> indices;

    void Add(int bone, const BonePicture& picture) {
        picture.limb.empty() ? AddGrid(bone, picture) : AddLimb(bone, picture);
    }

private:
    void AddGrid(int bone, const BonePicture& picture) {
        const int columns = CellsOf(picture.cells.x), rows = CellsOf(picture.cells.y);
        AddCells(columns, rows);
        for (int y = 0; y <= rows; ++y)
            for (int x = 0; x <= columns; ++x) {
                const Vec2 share{float(x) / float(columns), float(y) / float(rows)};
                const Vec2 atRest = picture.from + (picture.to - picture.from) * share;
                AddVertex(picture, posture.Place(bone, atRest), atRest);
            }
    }

    void AddLimb(int bone, const BonePicture& picture) {
        const std::vector<Vec2> atRest = Ribbon(SmoothLine(picture.limb), picture.halfWidth);
        const std::vector<Vec2> now = Ribbon(SmoothLine(posture.PlaceLimb(bone, picture.limb)), picture.halfWidth);
        AddCells(1, int(now.size()) / 2 - 1);
        for (std::size_t i = 0; i < now.size(); ++i) AddVertex(picture, now[i], atRest[i]);
    }

    static int CellsOf(float cells) { return int(std::clamp(cells, 1.0f, 64.0f)); }

    void AddVertex(const BonePicture& picture, Vec2 place, Vec2 atRest) {
        const Vec2 onSheet = picture.onSheet + atRest - picture.from;
        vertices.push_back({place, {onSheet.x / sheet.x, onSheet.y / sheet.y}});
    }

    // Adds the triangles of a grid. Its vertices have to be added next, row by row.
    void AddCells(int columns, int rows) {
        const int first = int(vertices.size());
        for (int y = 0; y < rows; ++y)
            for (int x = 0; x < columns; ++x) {
                const int here = first + y * (columns + 1) + x, below = here + columns + 1;
                indices.insert(indices.end(), {here, here + 1, below + 1, here, below + 1, below});
            }
    }

    const Posture& posture;
    const Vec2 sheet;
};

bool Skeleton::TakeFigure() {
    if (taken == figure) return figure && !shape.empty();
    taken = figure;
    pose = 0;
    shape.clear();
    if (!figure) return false;
    const std::string fault = figure->Fault();
    if (!fault.empty()) LogError("{}: {}", figure->name, fault);
    else shape = figure->poses[0].changes;
    speed.assign(shape.size(), {});
    for (std::size_t i = 0; i < shape.size(); ++i) {
        speed[i].size = {};
        speed[i].limbPoints.resize(shape[i].limbPoints.size());
    }
    return !shape.empty();
}

void Skeleton::GlideTo(const std::string& name, float seconds) {
    if (!TakeFigure()) return;
    const auto found = std::ranges::find(figure->poses, name, &FigurePose::name);
    if (found == figure->poses.end()) return;
    pose = std::size_t(found - figure->poses.begin());
    glideTime = seconds;
}

void Skeleton::LateStep() {
    if (!TakeFigure()) return;
    const Spring spring(float(object->game->clock.delta), glideTime, swing);
    for (std::size_t i = 0; i < shape.size(); ++i) spring.Move(shape[i], speed[i], figure->poses[pose].changes[i]);
}

Vec2 Skeleton::OwnSize() const { return figure ? figure->size / PIXELS_PER_UNIT : Sprite::OwnSize(); }

void Skeleton::Draw(Painter& painter, const Matrix& world) {
    if (!picture || !TakeFigure()) return;
    const Posture posture(figure->bones, shape);
    Mesh mesh(posture, picture->size);
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const int look = figure->poses[pose].looks[i];
        for (const BonePicture& one : figure->bones[i].pictures)
            if (look >= 0 && (one.look < 0 || one.look == look)) mesh.Add(int(i), one);
    }

    Box all = LocalBounds();
    if (isFlippedX) std::swap(all.min.x, all.max.x);
    if (isFlippedY) std::swap(all.min.y, all.max.y);
    const Vec2 pixel{all.Size().x / figure->size.x, all.Size().y / figure->size.y};
    const Matrix fromPixels{{pixel.x, 0}, {0, -pixel.y}, {0, 0, 1}, {all.min.x, all.max.y}};
    painter.DrawAsOne(color.a, [&](float alpha) {
        painter.Triangles(picture.get(), world * fromPixels, mesh.vertices, mesh.indices, color.WithAlpha(alpha));
    });
}

}
