#pragma once
#include "engine/base/signal.h"
#include "engine/draw/drawable.h"
#include <cstdint>
#include <span>

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class Game;

struct Vertex {
    Vec2 place;                                             // within the world of the object that is drawn
    Vec2 texture;                                           // 0 to 1, y down
    Color color;
};

// Takes what is drawn in a frame, batched by texture.
class Painter {
public:
    virtual ~Painter() = default;
    virtual void Quad(const Picture*, const Matrix& world, Box local, Color color) = 0;     // no picture: plain colour
    virtual void Triangles(const Texture*, const Matrix& world, std::span<const Vertex>, std::span<const int> indices) = 0;
    virtual void PushClip(const Matrix& world, Box local) = 0;                              // scroll views
    virtual void PopClip() = 0;
};

// The screen: a window, or memory when there is no display.
class Renderer {
public:
    struct Options {
        int width = 540, height = 960;
        bool hasWindow = true;
        std::string title = "Turnsong";
    };
    explicit Renderer(Options);
    ~Renderer();

    void Draw(Game&);                                       // a frame: all cameras, then shows it
    Image32 TakePicture(Game&);                             // draws first, so nothing is a frame old

    int Width() const;                                      // pixels
    int Height() const;
    void Resize(int width, int height);                     // turning the device is this, too
    Box SafeArea() const;                                   // pixels from the lower left, free of notches and bars
    void SetSafeArea(Box);
    Signal<> onResize;

    SDL_Renderer* Sdl() const;
    SDL_Window* Window() const;

private:
    struct Screen;
    std::unique_ptr<Screen> screen;
};

}
