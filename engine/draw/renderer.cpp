#include "engine/draw/renderer.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "engine/draw/gpu_backend.h"
#include "engine/draw/memory_backend.h"
#include "engine/draw/screen_painter.h"
#include "engine/draw/window_orientation.h"
#include "engine/scene/game.h"
#include <stdexcept>

namespace engine {

constexpr int TITLE_BAR = 36;                              // pixels; room for a title bar above the window's position
constexpr double ROOMY_SHARE = 0.75;                       // size of a roomy window, relative to the largest that fits
constexpr int REFUSAL_TIME = 100;                          // ms that SDL waits for a window to take a new size
constexpr double PICTURE_TIME = 0.004, UNTIL_READY = 3600; // seconds; `patience` with a window, and without

namespace {

// If no display answers, SDL opens an invisible window instead. That is fine only if a hint asked for it.
bool IsUnseenByMistake() {
    return !SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen");
}

// Returns the factor by which a window of this size can grow and still fit into `room`.
double ShareFor(const SDL_Rect& room, double width, double height) {
    return std::min(room.w / width, (room.h - 2 * TITLE_BAR) / height);
}

// Centres the window in the area that panels leave free, and shrinks it if necessary. Otherwise its lower buttons and
// its title bar could be out of reach.
SDL_Rect PlaceOnScreen(const Renderer::Options& options) {
    SDL_Rect room;
    if (!options.hasWindow || SDL_GetDisplayUsableBounds(0, &room) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height};
    const double most = ShareFor(room, options.width, options.height);
    const double share = std::min(most, options.isRoomy ? std::max(1.0, ROOMY_SHARE * most) : 1);
    const int width = int(options.width * share), height = int(options.height * share);
    return {room.x + (room.w - width) / 2, room.y + (room.h - height) / 2, width, height};
}

std::shared_ptr<SDL_Window> MakeWindow(const Renderer::Options& options, Uint32 flags) {
    const bool isReady = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (isReady && IsUnseenByMistake())
        throw std::runtime_error("no window can be opened: no display answers. Does DISPLAY name the right one?");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the game also gets the click that brings it to the front
    // Wayland may disconnect the game if a maximised window's first frame doesn't fill it. Open() maximises it later.
    if (isReady && SDL_GetCurrentVideoDriver() == std::string_view("wayland")) flags &= ~Uint32(SDL_WINDOW_MAXIMIZED);
    const SDL_Rect place = PlaceOnScreen(options);
    SDL_Window* window =
        isReady ? SDL_CreateWindow(options.title.c_str(), place.x, place.y, place.w, place.h, flags) : nullptr;
    if (!window) throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
    return {window, [](SDL_Window* closed) {
                SDL_DestroyWindow(closed);
                SDL_QuitSubSystem(SDL_INIT_VIDEO);
            }};
}

// Moves a window that has grown beyond the screen's edge. Many desktops do this by themselves.
void MoveOntoScreen(SDL_Window* window, const SDL_Rect& room) {
    SDL_PumpEvents(); // updates the position that SDL knows
    SDL_Point place, size;
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    SDL_GetWindowSize(window, &size.x, &size.y);
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    const int x = std::min(place.x, room.x + std::max(left, room.w - size.x - right));
    const int y = std::min(place.y, room.y + std::max(top, room.h - size.y - bottom));
    if (x != place.x || y != place.y) SDL_SetWindowPosition(window, x, y);
}

// Resizes the window, at most to the screen's size. SDL waits until the desktop has done that. If the desktop refuses,
// because the window is tiled, SDL still assumes the new size and would draw wrongly, so it gets the old one again.
void AskForSize(SDL_Window* window, double width, double height) {
    SDL_Rect room;
    const bool isKnown = SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) == 0;
    const double share = isKnown ? std::min(1.0, ShareFor(room, width, height)) : 1;
    SDL_Point before;
    SDL_GetWindowSize(window, &before.x, &before.y);
    const Uint64 asked = SDL_GetTicks64();
    SDL_SetWindowSize(window, int(width * share), int(height * share));
    if (SDL_GetTicks64() - asked >= REFUSAL_TIME) SDL_SetWindowSize(window, before.x, before.y);
    else if (isKnown) MoveOntoScreen(window, room);
}

// Draws with the GPU in a headless run. SDL needs a window for that, but it can be hidden.
std::unique_ptr<DrawBackend> DrawHidden(const Renderer::Options& options) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // otherwise Ctrl+C becomes an event, which headless runs don't read
    auto backend = GpuBackend::In(MakeWindow(options, SDL_WINDOW_HIDDEN));
    if (!backend)
        throw std::runtime_error(std::string("this machine has no OpenGL for a run without a window: ") + SDL_GetError());
    return backend;
}

}

struct Renderer::Screen {
    std::shared_ptr<SDL_Window> window; // null if there is no visible window
    std::unique_ptr<DrawBackend> backend;
    int id = 0;
    int width = 0, height = 0;
    WindowOrientation windowOrientation;
    Box safeArea;

    // The current frame
    std::vector<PaintItem> items; // in the order of the object tree
    std::vector<DrawOrder> order; // sorted; each `index` is a position in `items`
    std::vector<MaskArea> masks;
    std::deque<ClipArea> clips; // the items point to these
    bool isComplete = true;
    const Texture* missing = nullptr;
    int prepareCall = 1; // number of the current call of Prepare

    ~Screen() { SDL_DelEventWatch(&Screen::OnDeviceReset, this); }

    void Open(const Options& options) {
        if (options.hasWindow) {
            const Uint32 state = options.isMaximized ? SDL_WINDOW_MAXIMIZED : 0;
            window = MakeWindow(options, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | state);
            SDL_AddEventWatch(&Screen::OnDeviceReset, this);
            backend = GpuBackend::In(window);
            if (!backend) backend = std::make_unique<MemoryBackend>(window);
            if (options.isMaximized) SDL_MaximizeWindow(window.get()); // MakeWindow doesn't on Wayland
        } else if (options.usesOpenGl) {
            backend = DrawHidden(options);
        } else {
            backend = std::make_unique<MemoryBackend>(options.width, options.height);
        }
        TakeNewId();
    }

    void TakeNewId() {
        static int lastId = 0;
        id = ++lastId;
    }

    // A graphics device that was reset has lost all textures. Because of the new id, they are created again.
    static int OnDeviceReset(void* self, SDL_Event* event) {
        if (event->type == SDL_RENDER_DEVICE_RESET) static_cast<Screen*>(self)->TakeNewId();
        return 0;
    }

    bool Measure() { // true if the size has changed
        const SDL_Point size = backend->Size();
        if (size.x == width && size.y == height) return false;
        width = size.x;
        height = size.y;
        safeArea = {{0, 0}, {float(width), float(height)}};
        return true;
    }

    // Finds all drawables, masks and clip areas, and sorts the drawables.
    void Collect(Object& root) {
        items.clear();
        order.clear();
        masks.clear();
        const Type &drawables = Drawable::ItsType(), &spriteMasks = SpriteMask::ItsType();
        clips = WalkDrawStates(root, [&](Object& object, const Matrix& world, const DrawState& state) {
            for (const auto& component : object.components) {
                if (!component->IsOn()) continue;
                if (component->type->Is(drawables)) {
                    auto* drawable = static_cast<Drawable*>(component.get());
                    if (!drawable->isVisible) continue;
                    order.emplace_back(state, drawable->sortingOrder, int(items.size()));
                    items.push_back({drawable, world, state.tint, state.clip, object.layer, state.isOnCanvas});
                } else if (component->type->Is(spriteMasks)) {
                    const Vec2 half = static_cast<SpriteMask*>(component.get())->size / 2;
                    masks.push_back({object.parent, world.Corners({-half, half})});
                }
            }
        });
        std::ranges::sort(order);
    }

    PaintTarget Target(float usualScale, double patience) const {
        const auto wait = std::chrono::microseconds(std::int64_t(patience * 1e6));
        return {.gpu = backend->Gpu(),
                .id = id,
                .usualScale = usualScale,
                .prepareCall = prepareCall,
                .waitUntil = std::chrono::steady_clock::now() + wait,
                .takesOtherSizes = patience < UNTIL_READY};
    }

    void Paint(Game& game, const Camera& camera, const PaintTarget& target) {
        ScreenPainter painter(*backend, target, {float(width), float(height)}, camera, masks);
        std::vector<signed char> isSeen; // whether the camera shows each layer; -1 if not checked yet
        for (const DrawOrder& place : camera.isPerspective ? ByDistance(painter) : order) {
            const PaintItem& item = items[std::size_t(place.index)];
            const auto layer = std::size_t(item.layer);
            if (layer >= isSeen.size()) isSeen.resize(layer + 1, -1);
            if (isSeen[layer] < 0) isSeen[layer] = camera.Sees(item.layer);
            if (isSeen[layer]) game.Guard(*item.drawable, [&] { painter.Draw(item); });
        }
        backend->Finish();
    }

    // In a perspective view, objects in the world hide objects that are farther away, if their sorting order is the
    // same.
    std::vector<DrawOrder> ByDistance(const ScreenPainter& painter) const {
        std::vector<DrawOrder> places = order;
        for (DrawOrder& place : places) {
            const PaintItem& item = items[std::size_t(place.index)];
            if (!item.isOnCanvas) place.orderOnCanvas = -int(std::clamp(painter.Distance(item), 0.0f, 1e6f) * 1000);
        }
        std::ranges::sort(places);
        return places;
    }
};

Renderer::Renderer(Options options)
    : patience(options.hasWindow ? PICTURE_TIME : UNTIL_READY), screen(std::make_unique<Screen>()) {
    screen->Open(options);
    screen->Measure();
}

Renderer::~Renderer() = default;

void Renderer::Show() { screen->backend->Show(); }

void Renderer::Paint(Game& game) {
    if (screen->Measure()) onResize.Invoke();
    screen->Collect(game.root);
    const PaintTarget target = screen->Target(UsualScale(), patience);
    const auto cameras = Camera::All();
    if (!cameras[0]->isClearing || cameras[0]->background.a < 1) screen->backend->Clear({0, 0, 0, 1});
    for (const Camera* camera : cameras) {
        if (camera->isClearing) screen->backend->Clear(camera->background);
        screen->Paint(game, *camera, target);
    }
    for (Texture* texture : target.renewed) texture->FreeOldScreenSize();
    screen->isComplete = target.isComplete;
    screen->missing = target.missing;
}

// Also frees old sizes of these pictures: those that haven't been requested since the previous call were for the
// previous song.
bool Renderer::Prepare(std::vector<PictureSize>& pictures) {
    ++screen->prepareCall;
    PaintTarget target = screen->Target(UsualScale(), patience < UNTIL_READY ? 0 : patience);
    target.takesOtherSizes = false; // no frame is drawn now, so another size is of no use
    for (const auto& [picture, scale] : pictures) picture->texture->Expect(target, scale);
    for (const auto& [picture, scale] : pictures) picture->texture->FreeUnused(target.prepareCall - 1);
    const auto end = target.waitUntil + std::chrono::microseconds(std::int64_t(PICTURE_TIME * 1e6));
    for (auto next = pictures.begin(); next != pictures.end();) {
        try {
            next->picture->texture->For(target, next->scale);
            ++next;
        } catch (const std::exception& error) {
            LogError("{}: {}", next->picture->name, error.what());
            next = pictures.erase(next);
        }
        if (std::chrono::steady_clock::now() > end) return false;
    }
    return target.isComplete;
}

Image32 Renderer::TakePicture(Game& game) {
    Paint(game);
    Image32 image{screen->width, screen->height,
                  std::vector<std::uint8_t>(std::size_t(screen->width) * screen->height * 4)};
    if (!screen->backend->CopyTo(image))
        throw std::runtime_error(std::string("no picture can be taken: ") + SDL_GetError());
    return image;
}

bool Renderer::IsComplete() const { return screen->isComplete; }
const Texture* Renderer::MissingTexture() const { return screen->missing; }
bool Renderer::IsUnseen() const { return !screen->window && !screen->backend->Gpu(); }
int Renderer::Width() const { return screen->width; }
int Renderer::Height() const { return screen->height; }
float Renderer::UsualScale() const {
    const Vec2 canvas = CanvasSize();
    return std::min(float(Width()) / canvas.x, float(Height()) / canvas.y);
}
Box Renderer::SafeArea() const { return screen->safeArea; }
void Renderer::SetSafeArea(Box area) { screen->safeArea = area; }
SDL_Window* Renderer::Window() const { return screen->window.get(); }

void Renderer::Resize(int width, int height) {
    const bool usesOpenGl = screen->backend->Gpu() != nullptr;
    if (screen->window) AskForSize(Window(), width, height);
    else screen->Open({.width = width, .height = height, .hasWindow = false, .usesOpenGl = usesOpenGl});
    if (screen->Measure()) onResize.Invoke(); // otherwise Paint does this, once the window has changed its size
}

void Renderer::FollowOrientation() { screen->windowOrientation.Follow(*this, The<Device>().isLandscape); }

Vec2 Renderer::WindowSize() const {
    SDL_Point size{screen->width, screen->height};
    if (screen->window) SDL_GetWindowSize(Window(), &size.x, &size.y);
    return {float(size.x), float(size.y)};
}

Vec2 Renderer::PortraitSize() const {
    const Vec2 portrait = screen->windowOrientation.PortraitSize();
    return portrait == Vec2() ? WindowSize() : portrait;
}

bool Renderer::FillsScreen() const {
    if (!screen->window) return false;
    SDL_Rect bounds{};
    SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(Window()), &bounds);
    const Vec2 size = WindowSize();
    return SDL_GetWindowFlags(Window()) & SDL_WINDOW_MAXIMIZED ||
           (size.x >= float(bounds.w) && size.y >= float(bounds.h));
}

// The player may be dragging the window. Some desktops then ignore requests for another size.
bool Renderer::IsDragged() const { return screen->window && SDL_GetGlobalMouseState(nullptr, nullptr); }

Vec2 CanvasSize() {
    const bool isLandscape = IsProvided<Device>() && The<Device>().isLandscape;
    return isLandscape ? Vec2{CANVAS_SIZE.y, CANVAS_SIZE.x} : CANVAS_SIZE;
}

Vec2 ScreenSize() {
    if (!IsProvided<Renderer>()) return CANVAS_SIZE;
    return {float(The<Renderer>().Width()), float(The<Renderer>().Height())};
}

}
