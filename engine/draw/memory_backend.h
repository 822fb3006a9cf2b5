#pragma once
#include "engine/draw/draw_backend.h"
#include "engine/draw/pixel_rows.h"

namespace engine {

// Software renderer, for runs without a window and machines without a GPU. Upright rectangles are moved to whole
// pixels, so that most pictures only have to be copied.
class MemoryBackend : public DrawBackend {
public:
    MemoryBackend(int width, int height); // without a window
    explicit MemoryBackend(std::shared_ptr<SDL_Window>);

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
    ConstRow UprightRow(const SDL_Surface& picture, const InkRun&, const Side& across, const Side& down, int left,
                        int y, std::size_t count);
    void AddTriangle(const Paint&, const std::array<SDL_Vertex, 3>& corners);
    void Lay(const Paint&, int x, int y, ConstRow);

    void Resize(int width, int height);

    const std::shared_ptr<SDL_Window> window;
    std::shared_ptr<SDL_Surface> screen, layer; // `layer` is transparent, except between BeginLayer and EndLayer
    SDL_Surface* canvas = nullptr;              // where shapes are drawn now: `screen` or `layer`
    int layerTop = 0, layerEnd = 0;             // rows of the layer that were drawn on
    std::vector<Pixel> color;                   // a row in the current colour, for shapes without a picture
    std::vector<Pixel> made, mixed;             // buffers for rows of scaled and tinted pictures
};

}
