#pragma once
#include "engine/base/signal.h"
#include "engine/draw/drawable.h"
#include <functional>
#include <span>

struct SDL_Window;

namespace engine {

class Game;

struct Vertex {
    Vec2 place;   // position relative to the object that is drawn
    Vec2 picture; // position in the picture, 0 to 1, y down
};

// The interface through which drawables draw themselves. Shapes are batched by texture.
class Painter {
public:
    virtual ~Painter() = default;

    // Fills a rectangle with a picture, or with a part of it (0 to 1, y down). If the picture is null, fills it with
    // the colour.
    virtual void Quad(const Picture*, const Matrix& world, Box local, Color, Box part = {{0, 0}, {1, 1}}) = 0;
    // Like Quad, but moves the rectangle to whole pixels of the screen if it is neither rotated nor scaled, so that
    // letters stay sharp.
    virtual void SharpQuad(const Picture*, const Matrix& world, Box local, Color, Box part) = 0;
    // Draws triangles, three indices each. The picture is rasterised as on a canvas, where one unit is one design
    // pixel.
    virtual void Triangles(const Picture*, const Matrix& world, std::span<const Vertex>, std::span<const int> indices,
                           Color) = 0;
    // Fades several pictures as a group, so that they don't show through each other.
    virtual void DrawAsOne(float alpha, const std::function<void(float alpha)>& draw) { draw(alpha); }
    // Returns how many screen pixels one unit of the object takes.
    virtual float PixelsPerUnit(const Matrix& world) const = 0;
    // The PixelsPerUnit of most objects on canvases. Pictures and letters are rasterised for this scale, and are
    // sharpest at it.
    virtual float UsualScale() const = 0;
};

// A picture, and the scale at which it will be drawn: screen pixels per design pixel.
struct PictureSize {
    std::shared_ptr<Picture> picture;
    float scale;
};

// Draws the frames, either in a window or, for headless runs, invisibly.
class Renderer {
public:
    struct Options {
        int width = 540, height = 960;
        bool hasWindow = true;
        bool isRoomy = false;     // opens a larger window if the screen is large
        bool isMaximized = false; // opens a maximised window; width and height are its size when restored
        bool usesOpenGl = false;  // draws with the GPU even without a window, instead of in memory
        std::string title = "Turnsong";
    };
    explicit Renderer(Options);
    ~Renderer();

    void Paint(Game&); // draws a frame with all cameras
    void Show();       // presents the frame; waits for the display's refresh if the GPU draws
    void Draw(Game& game) { Paint(game), Show(); }
    Image32 TakePicture(Game&); // draws a new frame, and returns it
    // False if a picture was missing or blurred in the last frame, because it is still being rasterised.
    bool IsComplete() const;
    // A picture that was missing in the last frame, or enlarged to more than twice its size; null if there was none.
    const Texture* MissingTexture() const;

    // Rasterises pictures before they are drawn, as many as a frame has time for. Removes those that fail from the
    // list. Returns true once all others are ready.
    bool Prepare(std::vector<PictureSize>&);
    // True if frames are drawn in memory, without a window. Preparing pictures is pointless then, because no player has
    // to wait while they are rasterised during drawing.
    bool IsUnseen() const;

    int Width() const; // pixels
    int Height() const;
    float UsualScale() const;           // screen pixels per canvas unit, on a canvas that fits the screen
    void Resize(int width, int height); // in units of the desktop, which can be several pixels

    // The window. Its sizes are in units of the desktop.
    void FollowOrientation(); // turns it to match Device::isLandscape, if the desktop allows that; called each frame
    Vec2 WindowSize() const;
    Vec2 PortraitSize() const; // WindowSize(), or the size before FollowOrientation() changed it to landscape
    bool FillsScreen() const;
    bool IsDragged() const; // true while a mouse button is pressed, because the player may be dragging the window

    Box SafeArea() const;  // pixels from the lower left, free of notches and bars
    void SetSafeArea(Box); // lasts until the window is resized
    Signal<> onResize;

    // Seconds that a frame may wait for pictures that are still being rasterised. Without a window it always waits
    // until they are ready, so that every run looks the same.
    double patience;

    // Seconds from the start of a frame until it is visible. What has to match the music is drawn this much ahead of
    // time.
    double displayLatency = 0;

    SDL_Window* Window() const;

private:
    struct Screen;
    std::unique_ptr<Screen> screen;
};

Vec2 ScreenSize(); // in pixels; CANVAS_SIZE if there is no renderer
Vec2 CanvasSize(); // CANVAS_SIZE, with width and height swapped in landscape

}
