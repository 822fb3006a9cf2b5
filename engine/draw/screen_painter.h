#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/polygon.h"
#include "engine/draw/renderer.h"
#include "engine/draw/scope.h"
#include "engine/draw/texture.h"

namespace engine {

// What is drawn in a frame: a drawable with all that its place in the tree says.
struct PaintItem {
    Drawable* drawable;
    Matrix world;
    Color tint;
    const ClipArea* clip;
    int layer;
    bool isOnCanvas;
};

// Paints what one camera sees.
class ScreenPainter : public Painter {
public:
    ScreenPainter(const PaintTarget&, Vec2 size, const Camera&, std::span<const std::array<Vec3, 4>> masks);

    void Draw(const PaintItem&);
    void Finish();                           // hands all of it to the graphics library
    bool IsWhole() const { return isWhole; } // no picture was still being made
    float Distance(const PaintItem&) const;  // from the camera, in the direction in which it looks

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
    void Paint(const Picture*, const Matrix& world, Box local, Color, Box part, bool isSharp);
    void PaintDeep(const Matrix& place, Box local, SDL_Color, Box part, int mostPieces);
    void AddDeep(std::vector<Corner>, SDL_Color);

    Vec2 OnScreen(Vec3 seen) const;
    bool FacesCamera(const Matrix& place) const;
    Outline OutlineOf(const std::array<Vec3, 4>& world) const;
    SDL_Color Shade(Color) const;
    void Use(const Picture*, float scale);
    bool IsOffScreen(std::span<const SDL_Vertex> shape) const;
    void AddInk(std::span<const SDL_Vertex, 4> whole, std::span<const Box> ink);
    void Add(std::span<const SDL_Vertex> shape); // cut by clips and masks
    void Emit(std::span<const SDL_Vertex> shape);
    void EndRun();

    const PaintTarget& target;
    Vec2 size; // of the screen, in pixels
    bool isPerspective;
    // From the world to pixels of the screen, y down. In a perspective view they are counted from the screen's middle,
    // and x and y have yet to be divided by z, the distance.
    Matrix view;

    Color tint;
    Masking masking = Masking::None;
    const ClipArea* clip = nullptr;
    std::vector<Outline> clipOutlines, maskOutlines;

    // What follows one another with the same texture is drawn in one go.
    struct Run {
        SDL_Texture* texture;
        std::size_t firstVertex, firstIndex;
    };
    std::vector<Run> runs;
    struct Layer {
        std::size_t firstRun, endRun;
        Uint8 alpha;
    };
    std::vector<Layer> layers; // drawn aside at first, and then as one picture
    void DrawRuns(std::size_t first, std::size_t end, Vec2 origin = {});
    void DrawLayer(const Layer&);
    const SDL_Surface* SmoothOf(SDL_Texture*) const; // none: the graphics library draws it well enough

    bool isComing = false; // the picture in use has nothing to show yet
    bool isWhole = true;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices; // within the run
};

}
