#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/draw_backend.h"
#include "engine/draw/draw_state.h"
#include "engine/draw/renderer.h"

namespace engine {

// A drawable of this frame, with the state that it inherits from its parents in the object tree.
struct PaintItem {
    Drawable* drawable;
    Matrix world;
    Color tint;
    const ClipArea* clip;
    int layer;
    bool isOnCanvas;
};

struct MaskArea {
    const Object* parent; // the drawables below it are masked
    std::array<Vec3, 4> corners;
};

// Turns drawables into shapes on the screen, as one camera sees them, and applies clip areas and masks.
class ScreenPainter : public Painter {
public:
    ScreenPainter(DrawBackend&, const PaintTarget&, Vec2 size, const Camera&, std::span<const MaskArea> masks);

    void Draw(const PaintItem&);
    float Distance(const PaintItem&) const; // from the camera, in the direction in which it looks

    void Quad(const Picture*, const Matrix& world, Box local, Color, Box part) override;
    void SharpQuad(const Picture*, const Matrix& world, Box local, Color, Box part) override;
    void Triangles(const Picture*, const Matrix& world, std::span<const Vertex>, std::span<const int> indices,
                   Color) override;
    void DrawAsOne(float alpha, const std::function<void(float alpha)>& draw) override;
    float PixelsPerUnit(const Matrix& world) const override;
    float UsualScale() const override { return target.usualScale; }

private:
    struct Corner {
        Vec3 seen;
        Vec2 texture;
    };
    void FindMasks(const Object&);
    void Paint(const Picture*, const Matrix& world, Box local, Color, Box part, bool isSharp);
    void PaintDeep(const Matrix& place, Box local, SDL_Color, Box part, int maxPieces);
    void AddDeep(std::vector<Corner>, SDL_Color);

    Vec2 OnScreen(Vec3 seen) const;
    bool FacesCamera(const Matrix& place) const;
    Outline OutlineOf(const std::array<Vec3, 4>& world) const;
    SDL_Color Shade(Color) const;
    void Use(const Picture*, float scale);
    bool IsOffScreen(std::span<const SDL_Vertex> shape) const;
    void Add(std::span<const SDL_Vertex> shape); // cuts the shape by clip areas and masks, then draws it
    void Emit(std::span<const SDL_Vertex> shape);

    DrawBackend& backend;
    const PaintTarget& target;
    Vec2 size; // the screen's size in pixels
    bool isPerspective;
    // Transforms positions in the world to pixels of the screen, y down. In a perspective view, (0, 0) is the middle of
    // the screen, and x and y have yet to be divided by z, the distance.
    Matrix view;

    Color tint;
    Masking masking = Masking::None;
    const ClipArea* clip = nullptr;
    std::span<const MaskArea> masks;
    const Object* maskParent = nullptr; // the parent of the masks in `maskOutlines`
    std::vector<Outline> clipOutlines, maskOutlines;

    const SizedPicture* used = nullptr;
    bool isComing = false; // the picture in use isn't rasterised yet, so nothing is drawn
};

}
