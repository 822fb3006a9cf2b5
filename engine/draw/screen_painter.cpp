#include "engine/draw/screen_painter.h"
#include <numbers>

namespace engine {

constexpr float SHARP_ERROR = 0.1f;  // pixels; letters are moved to whole pixels unless that changes their size by more
constexpr float NEAREST = 0.05f;     // units from a perspective camera; nothing nearer is seen
constexpr float MAX_TILT = 0.001f;   // a picture faces the camera if it is tilted by less than this share of its side
constexpr float PIECES_PER_FOLD = 6; // pieces along a picture whose far end is twice as far away as its near end
constexpr int MAX_PIECES = 16;

ScreenPainter::ScreenPainter(DrawBackend& backend, const PaintTarget& target, Vec2 size, const Camera& camera,
                             std::span<const MaskArea> masks)
    : backend(backend), target(target), size(size), isPerspective(camera.isPerspective), masks(masks) {
    const float scale = size.y / 2 / camera.HalfHeight();
    const Vec3 origin = isPerspective ? Vec3() : Vec3(size / 2);
    view = Matrix{{scale, 0, 0}, {0, -scale, 0}, {0, 0, 1}, origin} * camera.object->WorldMatrix().Inverse();
}

void ScreenPainter::Draw(const PaintItem& item) {
    tint = item.tint;
    masking = item.drawable->masking;
    if (masking != Masking::None) FindMasks(*item.drawable->object);
    if (item.clip != clip) {
        clip = item.clip;
        clipOutlines.clear();
        for (const ClipArea* area = clip; area; area = area->outer) clipOutlines.push_back(OutlineOf(area->corners));
    }
    item.drawable->Draw(*this, item.world);
}

void ScreenPainter::FindMasks(const Object& object) {
    const Object* parent = object.parent;
    const auto isChild = [&](const MaskArea& mask) { return mask.parent == parent; };
    while (parent && std::ranges::none_of(masks, isChild)) parent = parent->parent;
    if (std::exchange(maskParent, parent) == parent) return;
    maskOutlines.clear();
    for (const MaskArea& mask : masks)
        if (isChild(mask)) maskOutlines.push_back(OutlineOf(mask.corners));
}

// ---- calls from drawables

void ScreenPainter::Quad(const Picture* picture, const Matrix& world, Box local, Color color, Box part) {
    Paint(picture, world, local, color, part, false);
}

void ScreenPainter::SharpQuad(const Picture* picture, const Matrix& world, Box local, Color color, Box part) {
    Paint(picture, world, local, color, part, true);
}

void ScreenPainter::Paint(const Picture* picture, const Matrix& world, Box local, Color color, Box part, bool isSharp) {
    const SDL_Color shade = Shade(color);
    if (!shade.a) return;
    const Matrix place = view * world;
    const Vec2 extent = local.Size(), shown = picture ? picture->size * part.Size() : Vec2();
    Vec2 corner = place * Vec3(local.min);
    Vec2 across = place.Direction({extent.x, 0, 0}), up = place.Direction({0, extent.y, 0});
    const float distance = isPerspective ? std::max(NEAREST, place.origin.z) : 1;
    const bool isDeep = isPerspective && !FacesCamera(place);
    if (picture) {
        const auto square = [](Vec2 way, float length) { return (way.x * way.x + way.y * way.y) / (length * length); };
        const float wide = square(across, shown.x), high = square(up, shown.y);
        Use(picture, std::sqrt(isPerspective ? std::max(wide, high) : std::min(wide, high)) / distance);
        part = {picture->part.min + part.min * picture->part.Size(),
                picture->part.min + part.max * picture->part.Size()};
    } else {
        Use(nullptr, 1);
    }
    if (isDeep) return PaintDeep(place, local, shade, part, picture ? MAX_PIECES : 1);
    if (isPerspective) { // the picture faces the camera, so it can be drawn faster
        if (place.origin.z < NEAREST) return;
        corner = size / 2 + corner / distance;
        across = {across.x / distance, 0};
        up = {0, up.y / distance};
    }

    if (isSharp && (across - Vec2{shown.x, 0}).Length() + (up + Vec2{0, shown.y}).Length() < SHARP_ERROR) {
        corner = {std::round(corner.x), std::round(corner.y)};
        across = {shown.x, 0};
        up = {0, -shown.y};
    }
    const auto vertex = [&](Vec2 p, float x, float y) { return SDL_Vertex{{p.x, p.y}, shade, {x, y}}; };
    const SDL_Vertex corners[] = {
        vertex(corner + up, part.min.x, part.min.y), vertex(corner + up + across, part.max.x, part.min.y),
        vertex(corner + across, part.max.x, part.max.y), vertex(corner, part.min.x, part.max.y)};
    Add(corners);
}

void ScreenPainter::Triangles(const Picture* picture, const Matrix& world, std::span<const Vertex> from,
                              std::span<const int> order, Color color) {
    const SDL_Color shade = Shade(color);
    if (!shade.a) return;
    const Matrix place = view * world;
    const Box part = picture ? picture->part : Box{{0, 0}, {1, 1}};
    Use(picture, PixelsPerUnit(world));
    const auto corner = [&](int index) {
        return Corner{place * Vec3(from[index].place), part.min + from[index].picture * part.Size()};
    };
    for (std::size_t i = 0; i + 2 < order.size(); i += 3) {
        const std::array<Corner, 3> corners{corner(order[i]), corner(order[i + 1]), corner(order[i + 2])};
        if (isPerspective) {
            AddDeep({corners.begin(), corners.end()}, shade);
            continue;
        }
        std::array<SDL_Vertex, 3> shape;
        for (int k = 0; k < 3; ++k)
            shape[k] = {{corners[k].seen.x, corners[k].seen.y}, shade, {corners[k].texture.x, corners[k].texture.y}};
        Add(shape);
    }
}

void ScreenPainter::DrawAsOne(float alpha, const std::function<void(float alpha)>& draw) {
    const Uint8 shade = Shade({1, 1, 1, alpha}).a;
    if (shade == 0 || shade == 255) return draw(alpha);
    struct Layer { // ends the layer even if `draw` throws
        DrawBackend& backend;
        Uint8 alpha;
        ~Layer() { backend.EndLayer(alpha); }
    };
    const float tinted = std::exchange(tint.a, 1);
    backend.BeginLayer();
    const Layer layer{backend, shade};
    draw(1);
    tint.a = tinted;
}

float ScreenPainter::PixelsPerUnit(const Matrix& world) const {
    const float pixels = Vec2(view.Direction(world.y)).Length();
    return isPerspective ? pixels / std::max(NEAREST, (view * world.origin).z) : pixels;
}

// ---- perspective

float ScreenPainter::Distance(const PaintItem& item) const { return (view * item.world.origin).z; }

// True if a picture is equally far away everywhere, and isn't rotated.
bool ScreenPainter::FacesCamera(const Matrix& place) const {
    const float across = std::abs(place.x.x) * MAX_TILT, up = std::abs(place.y.y) * MAX_TILT;
    return std::abs(place.x.y) <= across && std::abs(place.y.x) <= up && std::abs(place.x.z) * size.y <= across &&
           std::abs(place.y.z) * size.y <= up;
}

Vec2 ScreenPainter::OnScreen(Vec3 seen) const {
    return isPerspective ? size / 2 + Vec2(seen) / std::max(NEAREST, seen.z) : Vec2(seen);
}

// The graphics library stretches pictures without perspective, so one that leads away from the camera is cut into
// pieces.
void ScreenPainter::PaintDeep(const Matrix& place, Box local, SDL_Color shade, Box part, int maxPieces) {
    float least = 1e9f, most = NEAREST;
    for (const Vec3 corner : place.Corners(local)) {
        least = std::min(least, corner.z);
        most = std::max(most, corner.z);
    }
    const float folds = std::log2(most / std::max(NEAREST, least));
    const int pieces = std::clamp(int(std::ceil(folds * PIECES_PER_FOLD)), 1, maxPieces);
    const auto corner = [&](int x, int y) {
        const Vec2 share{float(x) / float(pieces), float(y) / float(pieces)};
        return Corner{place * Vec3(local.min + local.Size() * share),
                      {Lerp(part.min.x, part.max.x, share.x), Lerp(part.max.y, part.min.y, share.y)}};
    };
    for (int y = 0; y < pieces; ++y)
        for (int x = 0; x < pieces; ++x)
            AddDeep({corner(x, y + 1), corner(x + 1, y + 1), corner(x + 1, y), corner(x, y)}, shade);
}

// Adds a shape without the part behind the camera.
void ScreenPainter::AddDeep(std::vector<Corner> shape, SDL_Color shade) {
    Polygon seen;
    const auto add = [&](const Corner& corner) {
        const Vec2 p = OnScreen(corner.seen);
        seen.push_back({{p.x, p.y}, shade, {corner.texture.x, corner.texture.y}});
    };
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Corner &here = shape[i], &next = shape[(i + 1) % shape.size()];
        const float depth = here.seen.z - NEAREST, nextDepth = next.seen.z - NEAREST;
        if (depth >= 0) add(here);
        if (depth * nextDepth >= 0) continue;
        const float t = depth / (depth - nextDepth);
        add({Lerp(here.seen, next.seen, t), Lerp(here.texture, next.texture, t)});
    }
    if (seen.size() > 2) Add(seen);
}

// ---- output

Outline ScreenPainter::OutlineOf(const std::array<Vec3, 4>& world) const {
    return Outline(
        {OnScreen(view * world[0]), OnScreen(view * world[1]), OnScreen(view * world[2]), OnScreen(view * world[3])});
}

SDL_Color ScreenPainter::Shade(Color color) const { return ToSdl(color * tint); }

void ScreenPainter::Use(const Picture* picture, float scale) {
    used = picture ? picture->texture->For(target, scale) : nullptr;
    isComing = picture && !used;
}

bool ScreenPainter::IsOffScreen(std::span<const SDL_Vertex> shape) const {
    const auto [min, max] = ExtentOf(shape);
    return !(max.x > 0 && max.y > 0 && min.x < size.x && min.y < size.y);
}

void ScreenPainter::Add(std::span<const SDL_Vertex> shape) {
    if (isComing || IsOffScreen(shape)) return;
    const auto isWithin = [&](const Outline& outline) { return outline.Contains(shape); };
    if (masking == Masking::None && std::ranges::all_of(clipOutlines, isWithin)) return Emit(shape);

    Polygon visible(shape.begin(), shape.end());
    for (const Outline& outline : clipOutlines) visible = outline.TakeInside(std::move(visible));
    if (masking == Masking::None) return Emit(visible);
    const auto isWhole = [&](const Outline& mask) { return mask.Contains(visible); };
    if (masking == Masking::Inside && std::ranges::any_of(maskOutlines, isWhole)) return Emit(visible);
    std::vector<Polygon> unmasked{std::move(visible)};
    for (const Outline& mask : maskOutlines) {
        std::vector<Polygon> outside;
        for (Polygon& part : unmasked) {
            const Polygon inside = mask.TakeInside(std::move(part), &outside);
            if (masking == Masking::Inside) Emit(inside);
        }
        unmasked = std::move(outside);
    }
    if (masking == Masking::Outside)
        for (const Polygon& part : unmasked) Emit(part);
}

void ScreenPainter::Emit(std::span<const SDL_Vertex> shape) {
    if (!shape.empty()) backend.Add(used, shape);
}

}
