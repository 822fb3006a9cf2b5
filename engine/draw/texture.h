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

// The screen for which textures are made, and the results of drawing a frame with them.
struct PaintTarget {
    std::shared_ptr<SDL_Renderer> gpu;               // null if everything is drawn in memory
    int id = 0;                                      // identifies the screen; ids aren't reused
    float usualScale = 1;                            // screen pixels per design pixel for most pictures
    int prepareCall = 0;                             // number of the current call of Renderer::Prepare
    std::chrono::steady_clock::time_point waitUntil; // a frame waits until then for pictures that aren't ready
    // If true, another size is stretched until the right one is ready. The frame only waits for pictures of which no
    // size is ready.
    bool takesOtherSizes = false;

    mutable bool isComplete = true;           // false once a picture was missing or blurred
    mutable const Texture* missing = nullptr; // the last one that was missing, or enlarged to more than twice its size
    mutable std::vector<Texture*> renewed;    // rasterised for a new screen size: call FreeOldScreenSize after drawing
};

// A picture at the size that the screen needs, ready to be drawn.
struct SizedPicture {
    SDL_Texture* texture = nullptr;      // null if it is drawn in memory
    std::shared_ptr<SDL_Surface> pixels; // null if the GPU draws it. ARGB8888 with premultiplied alpha
    Packing packing;
    bool isOpaque = false;
    std::size_t bytes = 0;
};

// Pixels, or an SVG that is rasterised at the sizes that the screen needs. The results are kept until FreeUnused frees
// them, or the texture or the screen is destroyed.
class Texture {
public:
    explicit Texture(Image32 pixels);
    Texture(std::string svg, Vec2 size);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    // Returns the texture at a scale, in screen pixels per design pixel. An SVG is rasterised in the background. Until
    // that is done, returns a result for another scale, or null if there is none.
    const SizedPicture* For(const PaintTarget&, float scale);
    void Prepare(float usualScale);               // starts rasterising a large SVG before it is first drawn
    void Expect(const PaintTarget&, float scale); // starts rasterising for a scale that will be needed
    // Frees the sizes that haven't been requested since this PaintTarget::prepareCall; with 0, those that have never
    // been requested. While drawing, only 0 is allowed, because the frame may use the other sizes.
    void FreeUnused(int since = 0);
    // Frees the result for the screen's previous size. Call it when the new one is ready, but never while drawing.
    void FreeOldScreenSize();

    void Change(const Image32& pixels, int x, int y); // writes over a part of its pixels
    const Image32& Pixels() const { return pixels; }

    // Bytes of all textures, including letters: their pixels, and the results for a screen.
    inline static std::size_t bytesInUse = 0;

private:
    struct Raster {
        int step; // see RasterStep
        std::future<SDL_Surface*> coming;
        int task = 0;   // the background task that makes it; 0 for none
        int asked = -1; // the prepareCall in which it was last requested or drawn; -1 for none
        std::shared_ptr<Packing> packing;
        std::unique_ptr<SizedPicture> made;
    };
    Raster& Wanted(const PaintTarget&, float scale);
    Raster& Begin(int step);
    int StepFor(float scale) const;
    float ScaleAt(int step) const; // screen pixels per design pixel
    bool Finish(Raster&, const PaintTarget&, bool mayWait);
    void DropRasters();
    void KeepForOldScreenSize(int prepareCall);
    std::vector<Raster>::iterator Largest(); // the largest raster that is ready, if any is
    void Free(SizedPicture&);

    Image32 pixels;
    std::string svg;
    Vec2 size;
    std::weak_ptr<SDL_Renderer> gpu; // the GPU that holds the textures
    int screenId = 0;
    float usualScale = 0;
    std::vector<Raster> rasters;
};

// Pictures are rasterised at usualScale * 2^step. Returns the step for a picture that is drawn at `scale`. At the usual
// scale it is sharp to the pixel; for slightly larger ones it is stretched rather than rasterised again.
int RasterStep(float scale, float usualScale);

}
