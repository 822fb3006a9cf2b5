#pragma once
#include "engine/draw/ink.h"
#include "engine/draw/picture.h"
#include <chrono>
#include <future>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;

namespace engine {

class Texture;

// What textures are made for.
struct PaintTarget {
    std::shared_ptr<SDL_Renderer> card;              // none: everything is drawn in memory
    int id = 0;                                      // of the screen; no other one ever has the same
    float usualScale = 1;                            // pixels of the screen for one of most pictures' designs
    int turn = 0;                                    // grows each time that pictures are made ahead
    std::chrono::steady_clock::time_point waitUntil; // for pictures that are being made
    bool takesOtherSizes = false;             // until the right one is made, and only one that has none is waited for
    mutable bool isWhole = true;              // none was missing or blurred
    mutable const Texture* lacking = nullptr; // the last one that was missing, or there at less than half its size
    mutable std::vector<Texture*> renewed;    // fit the screen's new size now: what stood in for them can go
};

// A picture at the size that the screen needs, ready to be drawn.
struct SizedPicture {
    SDL_Texture* texture = nullptr;      // of the graphics card
    std::shared_ptr<SDL_Surface> pixels; // without one: ARGB8888, and colours are multiplied with their alpha
    Packing packing;
    bool isOpaque = false; // wholly
    std::size_t bytes = 0;
};

// Pixels, or shapes that are rasterised at the size that the screen needs. What it made for a screen is kept, and
// goes with the screen or with the texture, whichever ends first.
class Texture {
public:
    explicit Texture(Image32 pixels);
    Texture(std::string svg, Vec2 size);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    // `scale` is how many pixels of the screen a pixel of the design takes. Shapes are made beside the running game: until
    // they are there, what was made for another scale is stretched, or else there is none.
    const SizedPicture* For(const PaintTarget&, float scale);
    void Prepare(float usualScale);               // begins with large shapes before they are first drawn
    void Expect(const PaintTarget&, float scale); // begins with what will be asked for
    void DropUnasked(int since = 0); // sizes that nobody asked for since a turn, or ever; not while drawing
    void DropOutgrown();             // what stands in since the screen took another size; not while drawing

    void Change(const Image32& pixels, int x, int y); // writes over a part of its pixels
    const Image32& Pixels() const { return pixels; }

    inline static std::size_t held = 0; // bytes of all there are: pixels, letters too, and what was made for a screen

private:
    struct Raster {
        int step;
        std::future<SDL_Surface*> coming;
        int task = 0;   // that makes it beside the game; 0: none
        int asked = -1; // the last turn in which it was, or stood in for another; -1: it was begun too early
        std::shared_ptr<Packing> packing;
        std::unique_ptr<SizedPicture> made;
    };
    Raster& Wanted(const PaintTarget&, float scale);
    Raster& Begin(int step);
    int StepFor(float scale) const;
    float ScaleAt(int step) const; // pixels for one of the design
    bool Finish(Raster&, const PaintTarget&, bool mayWait);
    void DropRasters();
    void Outgrow(int turn);
    std::vector<Raster>::iterator Largest(); // that is made, if there is one
    void Free(SizedPicture&);

    Image32 pixels;
    std::string svg;
    Vec2 size;
    std::weak_ptr<SDL_Renderer> card; // that holds the textures
    int screenId = 0;
    float usualScale = 0;
    std::vector<Raster> rasters;
};

// The power of two, times the usual scale, at which something is rasterised that is seen at a scale. At the usual one it
// is sharp to the pixel; a little more than that is stretched rather than made anew.
int RasterStep(float scale, float usualScale);

}
