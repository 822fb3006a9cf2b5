#include "engine/draw/screen_painter.h"
#include "engine/draw/smooth_triangles.h"
#include <numbers>

namespace engine {

constexpr float SHARP_ERROR = 0.1f;  // pixels by which a letter may be moved onto whole ones
constexpr float NEAREST = 0.05f;     // units from a perspective camera; nothing nearer is seen
constexpr float LEVEL = 0.001f;      // share of its side by which a picture may be turned and still count as upright
constexpr float PIECES_PER_FOLD = 6; // in which a picture is cut where its distance doubles
constexpr int MOST_PIECES = 16;
constexpr float SMALLEST_SIDE = 0.001f;    // pixels
constexpr float LARGEST_PRODUCT = 1 << 29; // of a triangle's area and its texture's side, in pixels

ScreenPainter::ScreenPainter(const PaintTarget& target, Vec2 size, const Camera& camera,
                             std::span<const std::array<Vec3, 4>> masks)
    : target(target), size(size), isPerspective(camera.isPerspective) {
    const float scale = size.y / 2 / camera.HalfHeight();
    const Vec3 origin = isPerspective ? Vec3() : Vec3(size / 2);
    view = Matrix{{scale, 0, 0}, {0, -scale, 0}, {0, 0, 1}, origin} * camera.object->WorldMatrix().Inverse();
    for (const auto& mask : masks) maskOutlines.push_back(OutlineOf(mask));
}

void ScreenPainter::Draw(const PaintItem& item) {
    tint = item.tint;
    masking = item.drawable->masking;
    if (item.clip != clip) {
        clip = item.clip;
        clipOutlines.clear();
        for (const ClipArea* area = clip; area; area = area->outer) clipOutlines.push_back(OutlineOf(area->corners));
    }
    item.drawable->Draw(*this, item.world);
}

// ---- what drawables ask for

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
        if (isDeep) picture->texture->isMesh = true;
        Use(picture, std::sqrt(isPerspective ? std::max(wide, high) : std::min(wide, high)) / distance);
        part = {picture->part.min + part.min * picture->part.Size(),
                picture->part.min + part.max * picture->part.Size()};
    } else {
        Use(nullptr, 1);
    }
    if (isDeep) return PaintDeep(place, local, shade, part, picture ? MOST_PIECES : 1);
    if (isPerspective) { // upright, which the graphics library draws faster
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
    const std::span<const Box> ink =
        picture && across.y == 0 && up.x == 0 ? picture->texture->InkOf(runs.back().texture) : std::span<const Box>();
    AddInk(corners, ink);
}

// Only what isn't transparent of an upright rectangle. The software renderer rounds each part by itself, so that they
// wouldn't meet.
void ScreenPainter::AddInk(std::span<const SDL_Vertex, 4> whole, std::span<const Box> ink) {
    const SDL_Vertex &from = whole[0], &to = whole[2];
    const auto [left, right] = std::minmax({from.tex_coord.x, to.tex_coord.x});
    const auto [top, bottom] = std::minmax({from.tex_coord.y, to.tex_coord.y});
    if (target.canvas || ink.empty() || left == right || top == bottom) return Add(whole);
    const auto place = [&](float SDL_FPoint::* axis, float at) {
        const float begin = from.tex_coord.*axis, end = to.tex_coord.*axis;
        const float first = from.position.*axis, last = to.position.*axis;
        return at == end ? last : Lerp(first, last, (at - begin) / (end - begin));
    };
    const auto corner = [&](float x, float y) {
        return SDL_Vertex{{place(&SDL_FPoint::x, x), place(&SDL_FPoint::y, y)}, from.color, {x, y}};
    };
    for (const Box& box : ink) {
        const Vec2 min{std::max(left, box.min.x), std::max(top, box.min.y)};
        const Vec2 max{std::min(right, box.max.x), std::min(bottom, box.max.y)};
        if (min.x >= max.x || min.y >= max.y) continue;
        const Vec2 first{from.tex_coord.x == left ? min.x : max.x, from.tex_coord.y == top ? min.y : max.y};
        const Vec2 last{from.tex_coord.x == left ? max.x : min.x, from.tex_coord.y == top ? max.y : min.y};
        const SDL_Vertex corners[] = {corner(first.x, first.y), corner(last.x, first.y), corner(last.x, last.y),
                                      corner(first.x, last.y)};
        Add(corners);
    }
}

void ScreenPainter::Triangles(const Picture* picture, const Matrix& world, std::span<const Vertex> from,
                              std::span<const int> order, Color color) {
    const SDL_Color shade = Shade(color);
    if (!shade.a) return;
    const Matrix place = view * world;
    const Box part = picture ? picture->part : Box{{0, 0}, {1, 1}};
    if (picture) picture->texture->isMesh = true;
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
    const float tinted = std::exchange(tint.a, 1);
    EndRun();
    const std::size_t first = runs.size() - 1;
    draw(1);
    EndRun();
    layers.push_back({first, runs.size() - 1, shade});
    tint.a = tinted;
}

float ScreenPainter::PixelsPerUnit(const Matrix& world) const {
    const float pixels = Vec2(view.Direction(world.y)).Length();
    return isPerspective ? pixels / std::max(NEAREST, (view * world.origin).z) : pixels;
}

// ---- perspective

float ScreenPainter::Distance(const PaintItem& item) const { return (view * item.world.origin).z; }

// All of it is equally far away, and nothing is turned.
bool ScreenPainter::FacesCamera(const Matrix& place) const {
    const float across = std::abs(place.x.x) * LEVEL, up = std::abs(place.y.y) * LEVEL;
    return std::abs(place.x.y) <= across && std::abs(place.y.x) <= up && std::abs(place.x.z) * size.y <= across &&
           std::abs(place.y.z) * size.y <= up;
}

Vec2 ScreenPainter::OnScreen(Vec3 seen) const {
    return isPerspective ? size / 2 + Vec2(seen) / std::max(NEAREST, seen.z) : Vec2(seen);
}

// The graphics library draws pictures as if they were flat, so one that leads away from the camera is cut into pieces.
void ScreenPainter::PaintDeep(const Matrix& place, Box local, SDL_Color shade, Box part, int mostPieces) {
    float least = 1e9f, most = NEAREST;
    for (const Vec3 corner : place.Corners(local)) {
        least = std::min(least, corner.z);
        most = std::max(most, corner.z);
    }
    const float folds = std::log2(most / std::max(NEAREST, least));
    const int pieces = std::clamp(int(std::ceil(folds * PIECES_PER_FOLD)), 1, mostPieces);
    const auto corner = [&](int x, int y) {
        const Vec2 share{float(x) / float(pieces), float(y) / float(pieces)};
        return Corner{place * Vec3(local.min + local.Size() * share),
                      {Lerp(part.min.x, part.max.x, share.x), Lerp(part.max.y, part.min.y, share.y)}};
    };
    for (int y = 0; y < pieces; ++y)
        for (int x = 0; x < pieces; ++x)
            AddDeep({corner(x, y + 1), corner(x + 1, y + 1), corner(x + 1, y), corner(x, y)}, shade);
}

// Without what lies behind the camera.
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

// ---- towards the graphics library

Outline ScreenPainter::OutlineOf(const std::array<Vec3, 4>& world) const {
    return Outline(
        {OnScreen(view * world[0]), OnScreen(view * world[1]), OnScreen(view * world[2]), OnScreen(view * world[3])});
}

SDL_Color ScreenPainter::Shade(Color color) const {
    const Color all = color * tint;
    const auto byte = [](float part) { return std::uint8_t(Clamp01(part) * 255 + 0.5f); };
    return {byte(all.r), byte(all.g), byte(all.b), byte(all.a)};
}

void ScreenPainter::Use(const Picture* picture, float scale) {
    SDL_Texture* texture = picture ? picture->texture->For(target, scale) : nullptr;
    isComing = picture && !texture;
    isWhole &= !isComing;
    if (runs.empty() || texture != runs.back().texture) runs.push_back({texture, vertices.size(), indices.size()});
}

static bool IsUpright(std::span<const SDL_Vertex> shape, bool withPicture) {
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const SDL_Vertex &here = shape[i], &next = shape[(i + 1) % shape.size()];
        const SDL_FPoint picture = withPicture ? here.tex_coord : next.tex_coord;
        const bool goesUp = here.position.x == next.position.x && picture.x == next.tex_coord.x;
        const bool goesAlong = here.position.y == next.position.y && picture.y == next.tex_coord.y;
        if (!goesUp && !goesAlong) return false;
    }
    return shape.size() == 4;
}

// Leaves out whole pixels of the picture that lie off the screen: the software renderer would scale them, too.
static void Trim(std::array<SDL_Vertex, 4>& shape, float SDL_FPoint::* axis, float screen, float pixels) {
    const auto [low, high] = std::ranges::minmax(shape, {}, [&](const SDL_Vertex& v) { return v.position.*axis; });
    const float from = low.position.*axis, to = high.position.*axis, u = low.tex_coord.*axis,
                way = high.tex_coord.*axis - u;
    const float each = (to - from) / std::abs(way * pixels), step = std::copysign(1 / pixels, way);
    if (!(each > 0 && each < 1e6f)) return;
    const float before = std::floor(std::max(0.0f, -from) / each),
                after = std::floor(std::max(0.0f, to - screen) / each);
    for (SDL_Vertex& v : shape) {
        const bool isLow = v.position.*axis == from;
        v.position.*axis = isLow ? from + before * each : to - after * each;
        v.tex_coord.*axis = isLow ? u + before * step : u + way - after * step;
    }
}

void ScreenPainter::Add(std::span<const SDL_Vertex> shape) {
    if (isComing || IsOffScreen(shape)) return;
    std::array<SDL_Vertex, 4> cut;
    if (target.canvas && runs.back().texture && shape.size() == 4 && IsUpright(shape, true)) {
        std::ranges::copy(shape, cut.begin());
        int width = 0, height = 0;
        SDL_QueryTexture(runs.back().texture, nullptr, nullptr, &width, &height);
        Trim(cut, &SDL_FPoint::x, size.x, float(width));
        Trim(cut, &SDL_FPoint::y, size.y, float(height));
        shape = cut;
    }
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

static Box ExtentOf(std::span<const SDL_Vertex> shape) {
    const Vec2 first{shape[0].position.x, shape[0].position.y};
    Box extent{first, first};
    for (const SDL_Vertex& vertex : shape) {
        extent.min = {std::min(extent.min.x, vertex.position.x), std::min(extent.min.y, vertex.position.y)};
        extent.max = {std::max(extent.max.x, vertex.position.x), std::max(extent.max.y, vertex.position.y)};
    }
    return extent;
}

bool ScreenPainter::IsOffScreen(std::span<const SDL_Vertex> shape) const {
    const auto [min, max] = ExtentOf(shape);
    return !(max.x > 0 && max.y > 0 && min.x < size.x && min.y < size.y);
}

static bool IsMirrored(std::span<const SDL_Vertex> shape) {
    const SDL_Vertex &from = shape[0], &to = shape[2];
    return (to.position.x > from.position.x) != (to.tex_coord.x > from.tex_coord.x) ||
           (to.position.y > from.position.y) != (to.tex_coord.y > from.tex_coord.y);
}

// Pixels of the largest triangle that the software renderer can draw with a texture: it multiplies both in 32 bits.
static float MostArea(SDL_Texture* texture) {
    int width = 0, height = 0;
    if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    return LARGEST_PRODUCT / float(std::max({width, height, 256}));
}

// The graphics library copies an upright rectangle that isn't mirrored, whatever its size, but takes it for one if only
// its picture is turned.
void ScreenPainter::Emit(std::span<const SDL_Vertex> shape) {
    if (shape.empty()) return;
    const auto [min, max] = ExtentOf(shape);
    const Vec2 sides = max - min;
    if (sides.x < SMALLEST_SIDE || sides.y < SMALLEST_SIDE) return; // which couldn't be divided
    const bool isTooLarge = sides.x * sides.y > MostArea(runs.back().texture);
    const bool isUpright = IsUpright(shape, true);
    if (isTooLarge ? !isUpright || IsMirrored(shape) : !isUpright && IsUpright(shape, false)) {
        const Vec2 middle = (min + max) / 2, lean = sides / 16; // so that no part is an upright rectangle
        const Outline half =
            sides.x > sides.y ? Outline({min, {middle.x - lean.x, min.y}, {middle.x + lean.x, max.y}, {min.x, max.y}})
                              : Outline({min, {max.x, min.y}, {max.x, middle.y - lean.y}, {min.x, middle.y + lean.y}});
        std::vector<Polygon> others;
        Emit(half.TakeInside(Polygon(shape.begin(), shape.end()), &others));
        for (const Polygon& other : others) Emit(other);
        return;
    }
    const int first = int(vertices.size() - runs.back().firstVertex);
    vertices.insert(vertices.end(), shape.begin(), shape.end());
    for (int i = 2; i < int(shape.size()); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
}

void ScreenPainter::EndRun() { runs.push_back({nullptr, vertices.size(), indices.size()}); }

// Opaque textures aren't mixed with what lies below them, unless they are drawn faintly.
static bool IsFaint(SDL_Texture* texture, std::span<const SDL_Vertex> vertices) {
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
    if (texture) SDL_GetTextureBlendMode(texture, &blend);
    return blend == SDL_BLENDMODE_NONE &&
           std::ranges::any_of(vertices, [](const SDL_Vertex& vertex) { return vertex.color.a < 255; });
}

void ScreenPainter::Finish() {
    EndRun();
    std::size_t next = 0;
    for (const Layer& layer : layers) {
        DrawRuns(next, layer.firstRun);
        DrawLayer(layer);
        next = layer.endRun;
    }
    DrawRuns(next, runs.size() - 1);
}

// What is drawn aside can do without.
const SDL_Surface* ScreenPainter::SmoothOf(SDL_Texture* texture) const {
    const bool isPossible = texture && target.canvas && !SDL_GetRenderTarget(target.screen.get());
    return isPossible ? static_cast<const SDL_Surface*>(SDL_GetTextureUserData(texture)) : nullptr;
}

void ScreenPainter::DrawRuns(std::size_t first, std::size_t end, Vec2 origin) {
    for (std::size_t i = first; i < end; ++i) {
        const Run &run = runs[i], &next = runs[i + 1];
        if (next.firstIndex == run.firstIndex) continue;
        const std::span used(&vertices[run.firstVertex], next.firstVertex - run.firstVertex);
        for (SDL_Vertex& vertex : used) vertex.position = {vertex.position.x - origin.x, vertex.position.y - origin.y};
        const std::span order(&indices[run.firstIndex], next.firstIndex - run.firstIndex);
        if (const SDL_Surface* smooth = SmoothOf(run.texture)) {
            SDL_RenderFlush(target.screen.get());
            DrawSmooth(*target.canvas, *smooth, used, order);
            continue;
        }
        const bool isFaint = IsFaint(run.texture, used);
        if (isFaint) SDL_SetTextureBlendMode(run.texture, SDL_BLENDMODE_BLEND);
        SDL_RenderGeometry(target.screen.get(), run.texture, used.data(), int(used.size()), order.data(),
                           int(order.size()));
        if (isFaint) SDL_SetTextureBlendMode(run.texture, SDL_BLENDMODE_NONE);
    }
}

// Edges come out a little dark: they are mixed with the black, transparent ground, and then with what lies below.
void ScreenPainter::DrawLayer(const Layer& layer) {
    const std::size_t first = runs[layer.firstRun].firstVertex, end = runs[layer.endRun].firstVertex;
    if (first == end) return;
    const auto [min, max] = ExtentOf(std::span(&vertices[first], end - first));
    const SDL_Point from{std::max(0, int(min.x)), std::max(0, int(min.y))};
    const SDL_Rect place{from.x, from.y, std::min(int(size.x), int(max.x) + 1) - from.x,
                         std::min(int(size.y), int(max.y) + 1) - from.y};
    SDL_Renderer* screen = target.screen.get();
    const std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> aside(
        SDL_CreateTexture(screen, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, place.w, place.h),
        SDL_DestroyTexture);
    if (!aside) return DrawRuns(layer.firstRun, layer.endRun);
    SDL_SetRenderTarget(screen, aside.get());
    SDL_SetRenderDrawColor(screen, 0, 0, 0, 0);
    SDL_RenderClear(screen);
    DrawRuns(layer.firstRun, layer.endRun, {float(place.x), float(place.y)});
    SDL_SetRenderTarget(screen, nullptr);
    SDL_SetTextureBlendMode(aside.get(), SDL_BLENDMODE_BLEND);
    SDL_SetTextureAlphaMod(aside.get(), layer.alpha);
    SDL_RenderCopy(screen, aside.get(), nullptr, &place);
}

}
