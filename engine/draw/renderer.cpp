#include "engine/draw/renderer.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "engine/draw/card_drawing.h"
#include "engine/draw/memory_drawing.h"
#include "engine/draw/screen_painter.h"
#include "engine/scene/game.h"
#include <stdexcept>

namespace engine {

constexpr double PICTURE_TIME = 0.004, UNTIL_READY = 3600; // seconds of a frame, for pictures that aren't ready

struct Renderer::Screen {
    bool hasVideo = false;
    SDL_Window* window = nullptr;
    SDL_Window* hidden = nullptr; // that a graphics card needs, although there is no window
    std::shared_ptr<SDL_Renderer> card;
    SDL_Surface* memory = nullptr; // what is drawn, without a graphics card
    std::unique_ptr<Drawing> drawing;
    int id = 0;
    int width = 0, height = 0;
    Box safeArea;

    // Of this frame
    std::vector<PaintItem> items; // as in the tree
    std::vector<DrawPlace> order; // their `turn` is the place in `items`
    std::vector<std::array<Vec3, 4>> masks;
    std::deque<ClipArea> clips; // to which the items point
    std::chrono::steady_clock::time_point waitUntil;
    bool isWhole = true;

    ~Screen() {
        SDL_DelEventWatch(&Screen::MindReset, this);
        Close();
        if (window) SDL_DestroyWindow(window);
        if (hasVideo) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void Close() {
        drawing = nullptr;
        card = nullptr;
        if (hidden) SDL_DestroyWindow(hidden);
        hidden = nullptr;
        SDL_FreeSurface(memory);
        memory = nullptr;
    }

    void OpenVideo() {
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        hasVideo = hasVideo || SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    }

    void OpenWindow(const Options& options) {
        OpenVideo();
        if (hasVideo)
            window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                      options.width, options.height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!window) throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
        SDL_AddEventWatch(&Screen::MindReset, this);
        UseCard(SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC));
    }

    void OpenHidden(int newWidth, int newHeight) {
        Close();
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // nobody takes events, by which it would tell that it was ended
        OpenVideo();
        if (hasVideo) hidden = SDL_CreateWindow("", 0, 0, newWidth, newHeight, SDL_WINDOW_HIDDEN);
        if (hidden) UseCard(SDL_CreateRenderer(hidden, -1, SDL_RENDERER_ACCELERATED));
        if (!card)
            throw std::runtime_error(std::string("this machine has no OpenGL for a run without a window: ") +
                                     SDL_GetError());
    }

    void OpenMemory(int newWidth, int newHeight) {
        Close();
        memory = SDL_CreateRGBSurfaceWithFormat(0, newWidth, newHeight, 32, SDL_PIXELFORMAT_ARGB8888);
        if (!memory) throw std::runtime_error(std::string("no picture can be drawn: ") + SDL_GetError());
        drawing = std::make_unique<MemoryDrawing>(*memory);
        BecomeAnother();
    }

    void UseCard(SDL_Renderer* made) {
        if (!made) return;
        card.reset(made, SDL_DestroyRenderer);
        drawing = std::make_unique<CardDrawing>(*made);
        BecomeAnother();
    }

    void BecomeAnother() {
        static int lastId = 0;
        id = ++lastId;
    }

    // A graphics device that was reset has lost all pictures.
    static int MindReset(void* self, SDL_Event* event) {
        if (event->type == SDL_RENDER_DEVICE_RESET) static_cast<Screen*>(self)->BecomeAnother();
        return 0;
    }

    bool Measure() { // true if the size is another one
        int newWidth = 0, newHeight = 0;
        if (card) {
            SDL_GetRendererOutputSize(card.get(), &newWidth, &newHeight);
        } else {
            if (window) FollowWindow();
            newWidth = memory->w;
            newHeight = memory->h;
        }
        if (newWidth == width && newHeight == height) return false;
        width = newWidth;
        height = newHeight;
        safeArea = {{0, 0}, {float(width), float(height)}};
        return true;
    }

    void FollowWindow() {
        const SDL_Surface* shown = SDL_GetWindowSurface(window);
        if (!shown) throw std::runtime_error(std::string("nothing can be shown in the window: ") + SDL_GetError());
        if (!memory || memory->w != shown->w || memory->h != shown->h) OpenMemory(shown->w, shown->h);
    }

    void Show() {
        if (card) SDL_RenderPresent(card.get());
        if (hidden) { // nobody else waits until it is drawn
            const SDL_Rect corner{0, 0, 1, 1};
            std::uint32_t pixel;
            SDL_RenderReadPixels(card.get(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
        }
        if (!window || card) return;
        SDL_BlitSurface(memory, nullptr, SDL_GetWindowSurface(window), nullptr);
        SDL_UpdateWindowSurface(window);
    }

    // Finds all that is drawn, and its order.
    void Collect(Object& root) {
        items.clear();
        order.clear();
        masks.clear();
        const Type &drawables = Drawable::ItsType(), &spriteMasks = SpriteMask::ItsType();
        clips = WalkScopes(root, [&](Object& object, const Matrix& world, const Scope& scope) {
            for (const auto& component : object.components) {
                if (!component->IsOn()) continue;
                if (component->type->Is(drawables)) {
                    auto* drawable = static_cast<Drawable*>(component.get());
                    if (!drawable->isVisible) continue;
                    order.emplace_back(scope, drawable->sortingOrder, int(items.size()));
                    items.push_back({drawable, world, scope.tint, scope.clip, object.layer, scope.isOnCanvas});
                } else if (component->type->Is(spriteMasks)) {
                    const Vec2 half = static_cast<SpriteMask*>(component.get())->size / 2;
                    masks.push_back(world.Corners({-half, half}));
                }
            }
        });
        std::ranges::sort(order);
    }

    void Paint(Game& game, const Camera& camera, float usualScale) {
        const PaintTarget target{card, id, usualScale, waitUntil};
        ScreenPainter painter(*drawing, target, {float(width), float(height)}, camera, masks);
        std::vector<signed char> isSeen; // by layer; -1: not asked yet
        for (const DrawPlace& place : camera.isPerspective ? ByDistance(painter) : order) {
            const PaintItem& item = items[std::size_t(place.turn)];
            const auto layer = std::size_t(item.layer);
            if (layer >= isSeen.size()) isSeen.resize(layer + 1, -1);
            if (isSeen[layer] < 0) isSeen[layer] = camera.Sees(item.layer);
            if (isSeen[layer]) game.Guard(*item.drawable, [&] { painter.Draw(item); });
        }
        drawing->Finish();
        isWhole &= painter.IsWhole();
    }

    // In a perspective view, what stands in the world at the same sorting order hides what is farther away.
    std::vector<DrawPlace> ByDistance(const ScreenPainter& painter) const {
        std::vector<DrawPlace> places = order;
        for (DrawPlace& place : places) {
            const PaintItem& item = items[std::size_t(place.turn)];
            if (!item.isOnCanvas) place.orderOnCanvas = -int(std::clamp(painter.Distance(item), 0.0f, 1e6f) * 1000);
        }
        std::ranges::sort(places);
        return places;
    }
};

Renderer::Renderer(Options options)
    : patience(options.hasWindow ? PICTURE_TIME : UNTIL_READY), screen(std::make_unique<Screen>()) {
    if (options.hasWindow) screen->OpenWindow(options);
    else if (options.usesOpenGl) screen->OpenHidden(options.width, options.height);
    else screen->OpenMemory(options.width, options.height);
    screen->Measure();
}

Renderer::~Renderer() = default;

void Renderer::Show() { screen->Show(); }

void Renderer::Paint(Game& game) {
    if (screen->Measure()) onResize.Invoke();
    screen->Collect(game.root);
    screen->waitUntil = std::chrono::steady_clock::now() + std::chrono::microseconds(std::int64_t(patience * 1e6));
    screen->isWhole = true;
    const auto cameras = Camera::All();
    if (!cameras[0]->isClearing || cameras[0]->background.a < 1) screen->drawing->Clear({0, 0, 0, 1});
    for (const Camera* camera : cameras) {
        if (camera->isClearing) screen->drawing->Clear(camera->background);
        screen->Paint(game, *camera, UsualScale());
    }
}

Image32 Renderer::TakePicture(Game& game) {
    Paint(game);
    Image32 image{screen->width, screen->height,
                  std::vector<std::uint8_t>(std::size_t(screen->width) * screen->height * 4)};
    const int error = screen->card ? SDL_RenderReadPixels(screen->card.get(), nullptr, SDL_PIXELFORMAT_RGBA32,
                                                          image.pixels.data(), image.width * 4)
                                   : SDL_ConvertPixels(image.width, image.height, SDL_PIXELFORMAT_ARGB8888,
                                                       screen->memory->pixels, screen->memory->pitch,
                                                       SDL_PIXELFORMAT_RGBA32, image.pixels.data(), image.width * 4);
    if (error) throw std::runtime_error(std::string("no picture can be taken: ") + SDL_GetError());
    return image;
}

bool Renderer::IsWhole() const { return screen->isWhole; }
int Renderer::Width() const { return screen->width; }
int Renderer::Height() const { return screen->height; }
float Renderer::UsualScale() const {
    const Vec2 canvas = CanvasMeasure();
    return std::min(float(Width()) / canvas.x, float(Height()) / canvas.y);
}
Box Renderer::SafeArea() const { return screen->safeArea; }
void Renderer::SetSafeArea(Box area) { screen->safeArea = area; }
SDL_Window* Renderer::Window() const { return screen->window; }

void Renderer::Resize(int width, int height) {
    if (screen->window) SDL_SetWindowSize(screen->window, width, height);
    else if (screen->hidden) screen->OpenHidden(width, height);
    else screen->OpenMemory(width, height);
    if (screen->Measure()) onResize.Invoke(); // or with the next frame, when the window has followed
}

Vec2 CanvasMeasure() {
    const bool isAcross = IsProvided<Device>() && The<Device>().isLandscape;
    return isAcross ? Vec2{CANVAS_SIZE.y, CANVAS_SIZE.x} : CANVAS_SIZE;
}

Vec2 ScreenSize() {
    if (!IsProvided<Renderer>()) return CANVAS_SIZE;
    return {float(The<Renderer>().Width()), float(The<Renderer>().Height())};
}

}
