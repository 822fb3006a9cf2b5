#pragma once
#include "engine/base/signal.h"
#include "engine/draw/drawable.h"
#include <functional>
#include <span>

struct SDL_Window;

namespace engine {

class Game;

struct Vertex {
    Vec2 place;   // within the object that is drawn
    Vec2 picture; // 0 to 1, y down
};

// Takes what is drawn in a frame, batched by texture.
class Painter {
public:
    virtual ~Painter() = default;

    // A picture, or a part of it (0 to 1, y down), over a rectangle; plain colour without one.
    virtual void Quad(const Picture*, const Matrix& world, Box local, Color, Box part = {{0, 0}, {1, 1}}) = 0;
    // A picture on whole pixels of the screen, where it is neither turned nor scaled: letters stay sharp.
    virtual void SharpQuad(const Picture*, const Matrix& world, Box local, Color, Box part) = 0;
    // Other shapes, three indices each. A unit of the object counts as a pixel of the picture, as on a canvas.
    virtual void Triangles(const Picture*, const Matrix& world, std::span<const Vertex>, std::span<const int> indices,
                           Color) = 0;
    // Fades what consists of many pictures as if it were a single one: none shines through another.
    virtual void DrawAsOne(float alpha, const std::function<void(float alpha)>& draw) { draw(alpha); }
    // How many pixels of the screen a unit of the object takes.
    virtual float PixelsPerUnit(const Matrix& world) const = 0;
    // How many a unit takes of most of what lies on canvases. Made at this size, things are sharp to the pixel.
    virtual float UsualScale() const = 0;
};

// How large a picture will be drawn: pixels of the screen for one of its design.
struct PictureSize {
    std::shared_ptr<Picture> picture;
    float scale;
};

// The screen: a window, or memory when there is no display.
class Renderer {
public:
    struct Options {
        int width = 540, height = 960;
        bool hasWindow = true;
        bool isRoomy = false;     // a window that is larger on a large screen
        bool isMaximized = false; // a window; its size is the one that it can go back to
        bool usesOpenGl = false;  // without a window: drawn as in one, instead of in memory
        std::string title = "Turnsong";
    };
    explicit Renderer(Options);
    ~Renderer();

    void Paint(Game&); // a frame: all cameras
    void Show();       // waits for the screen, where there is one
    void Draw(Game& game) { Paint(game), Show(); }
    Image32 TakePicture(Game&); // draws first, so nothing is a frame old
    bool IsWhole() const;       // no picture was missing or blurred in the last frame because it is still being made
    const Texture* Lacking() const; // then: one that was missing, or there at less than half its size; or none

    // Makes pictures before they are drawn, as many as a frame has time for. True: all that can be made are there.
    bool Prepare(std::vector<PictureSize>&);
    bool IsUnseen() const; // in memory, without a window: pictures are made when they are drawn, and nobody is kept waiting

    int Width() const; // pixels
    int Height() const;
    float UsualScale() const;           // pixels for a canvas unit, on a canvas that fits the screen
    void Resize(int width, int height); // in units of the desktop, which can be several pixels

    // Its window, in the same units. Its desktop decides whether it can turn.
    void Turn(); // to how the device is held; with each frame
    Vec2 WindowSize() const;
    Vec2 UprightSize() const; // when it isn't turned
    bool FillsScreen() const;
    bool IsDragged() const; // perhaps: a mouse button is held

    Box SafeArea() const;  // pixels from the lower left, free of notches and bars
    void SetSafeArea(Box); // until the next resizing
    Signal<> onResize;

    // Seconds of a frame in which pictures that aren't ready are waited for. Without a window each run shall look the same,
    // so there they are waited for until they are there.
    double patience;

    // Seconds from the start of a frame until it is visible. What has to match the music is drawn that much ahead.
    double pictureDelay = 0;

    SDL_Window* Window() const;

private:
    struct Screen;
    std::unique_ptr<Screen> screen;
};

Vec2 ScreenSize();    // in pixels; without a renderer there is one for each canvas unit
Vec2 CanvasMeasure(); // CANVAS_SIZE, turned while the device is held across

}
