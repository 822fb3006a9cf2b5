#pragma once
#include "engine/draw/drawing.h"
#include "engine/draw/pixel_rows.h"

namespace engine {

// Draws in memory, where there is no graphics card. What is neither turned nor bent keeps to whole pixels there, so that
// most pictures are only copied.
class MemoryDrawing : public Drawing {
public:
    MemoryDrawing(int width, int height); // seen by nobody
    explicit MemoryDrawing(std::shared_ptr<SDL_Window>);

    SDL_Point Size() override;
    void Clear(Color) override;
    void Add(const SizedPicture*, std::span<const SDL_Vertex> shape) override;
    void BeginLayer() override;
    void EndLayer(Uint8 alpha) override;
    void Finish() override {}
    void Show() override;
    bool CopyTo(Image32&) override;

    const SDL_Surface& Pixels() const { return *screen; } // ARGB8888

private:
    struct Paint { // what a shape is filled with
        const SDL_Surface* picture;
        Pixel tint;
        bool isOpaque;
    };
    struct Side;
    void AddUpright(const Paint&, std::span<const SDL_Vertex> shape, const Packing&);
    Ink UprightRow(const SDL_Surface& picture, const InkRun&, const Side& across, const Side& down, int left, int y,
                   std::size_t count);
    void AddTriangle(const Paint&, const std::array<SDL_Vertex, 3>& corners);
    void Lay(const Paint&, int x, int y, Ink);

    void Resize(int width, int height);

    const std::shared_ptr<SDL_Window> window;
    std::shared_ptr<SDL_Surface> screen, layer; // the layer is empty, unless one is being drawn
    SDL_Surface* canvas = nullptr;              // one of them
    int layerTop = 0, layerEnd = 0;             // rows of the layer that were drawn on
    std::vector<Pixel> color;                   // a row of it, for shapes without a picture
    std::vector<Pixel> made, mixed;             // rows of pictures
};

}
