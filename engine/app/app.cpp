#include "engine/app/app.h"
#include "engine/base/background.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include <SDL.h>
#include <algorithm>
#include <array>
#include <cstdio>
#include <random>
#include <thread>

namespace engine {

namespace {

constexpr char SETTINGS_FILE[] = "settings.db", EVENTS_FILE[] = "events.log";
constexpr char WIDTH_KEY[] = "window_width", HEIGHT_KEY[] = "window_height", MAXIMIZED_KEY[] = "window_maximized";
constexpr int MIN_SIDE = 100;                  // pixels; a stored window size below this is ignored
constexpr double DISPLAY_LATENCY_SHARE = 0.05; // weight of a new measurement in the running average

std::uint64_t SeedOr(std::uint64_t seed) { return seed ? seed : std::random_device()(); }

Renderer::Options ScreenOf(const App::Options& options, const Settings& settings) {
    Renderer::Options screen{.width = options.width,
                             .height = options.height,
                             .hasWindow = options.hasWindow,
                             .usesOpenGl = options.usesOpenGl};
    if (!options.isSizeKept) return screen;
    const int width = settings.GetInt(WIDTH_KEY), height = settings.GetInt(HEIGHT_KEY);
    screen.isRoomy = std::min(width, height) < MIN_SIDE;
    if (!screen.isRoomy) screen.width = width, screen.height = height;
    screen.isMaximized = settings.GetInt(MAXIMIZED_KEY);
    return screen;
}

}

std::vector<std::filesystem::path> GameContent() {
    char* base = SDL_GetBasePath();
    const std::filesystem::path folder = base ? base : ".";
    SDL_free(base);
    return {folder / "content", folder / "made"};
}

struct App::Services {
    explicit Services(App& app)
        : log(app.log), clock(app.clock), random(app.random), files(app.files), settings(app.settings),
          resources(app.resources), device(app.device), analytics(app.analytics), ads(app.ads), http(app.http),
          input(app.input), renderer(app.renderer), sound(app.sound), game(app.game), scenes(app.scenes),
          tweens(app.tweens), app(app) {}

    Provide<Log> log;
    Provide<Clock> clock;
    Provide<Random> random;
    Provide<Files> files;
    Provide<Settings> settings;
    Provide<Resources> resources;
    Provide<Device> device;
    Provide<Analytics> analytics;
    Provide<AdProvider> ads;
    Provide<Http> http;
    Provide<Input> input;
    Provide<Renderer> renderer;
    Provide<SoundDevice> sound;
    Provide<Game> game;
    Provide<Scenes> scenes;
    Provide<Tweens> tweens;
    Provide<App> app; // so that the game can call Quit
};

App::App(Options options)
    : random(SeedOr(options.seed)), ownFolder(options.data.empty() ? std::make_unique<TemporaryFolder>() : nullptr),
      folderLock(ownFolder ? nullptr : std::make_unique<FolderLock>(options.data)),
      files(ownFolder ? *ownFolder : options.data),
      settings(ownFolder ? Settings() : Settings(options.data / SETTINGS_FILE)), resources(options.content),
      renderer(ScreenOf(options, settings)), sound(options.sound), game(clock), scenes(game), tweens(clock),
      isSizeKept(options.isSizeKept), services(std::make_unique<Services>(*this)) {
    log.onLine = [](const Log::Line& line) {
        if (line.level != Log::Info) std::fprintf(stderr, "%s\n", line.text.c_str());
    };
    device.TakeId(settings);
    if (!ownFolder) analytics.KeepEvents(files.Folder() / EVENTS_FILE);
    if (options.hasWindow) device.language = SystemLanguage();
    else clock.RunByHand(options.date);
    hasWindow = options.hasWindow;
    // ms that each frame waits for answers from servers. Frames without a window are so short that otherwise thousands
    // would pass before an answer.
    const int patience = options.hasWindow ? 0 : 5;
    game.onBegin.Add(ForEver(), [this, patience] {
        input.BeginFrame(clock.frameStart);
        DispatchTouches();
        http.Step(patience);
        scenes.Step();
    });
    game.onMotion.Add(ForEver(), [this] {
        StepAnimators();
        tweens.Step();
    });
}

App::~App() {
    game.Close(); // while all services that it may call still exist
    settings.Save();
}

void App::Frame(double seconds) {
    sound.Step(seconds);
    game.Frame(seconds);
}

// Decides when each frame begins: as late as possible, but in time for the screen's next refresh. This way the frame
// includes the newest touches. App handles events as they come while it waits, so each touch gets its exact time.
class Pace {
public:
    // Call this after each frame, with the times of Clock::Real when it began, was drawn, and was shown.
    void Note(double begin, double painted, double shown) {
        busy[next++ % busy.size()] = painted - begin;
        lastBegin = begin;
        lastShown = shown;
        isWaitedFor = shown - painted > SHORTEST_WAIT;
    }
    double NextBegin(double interval) const {
        if (!isWaitedFor) return lastBegin + interval; // no vsync, so Show returned immediately
        return lastShown + interval - *std::ranges::max_element(busy) - SPARE;
    }

private:
    // Seconds. If Show takes less than SHORTEST_WAIT, it hasn't waited for the refresh. Frames begin SPARE earlier than
    // necessary, in case one takes longer than usual.
    static constexpr double SHORTEST_WAIT = 0.0005, SPARE = 0.002;

    std::array<double, 30> busy{};
    std::size_t next = 0;
    double lastBegin = 0, lastShown = 0;
    bool isWaitedFor = false;
};

void App::Run() {
    SDL_DisplayMode screen;
    const int display = SDL_GetWindowDisplayIndex(renderer.Window());
    if (SDL_GetCurrentDisplayMode(display, &screen) == 0 && screen.refresh_rate > 0)
        device.refreshRate = screen.refresh_rate;
    const bool isFullScreen = SDL_GetWindowFlags(renderer.Window()) & SDL_WINDOW_FULLSCREEN;
    Pace pace;
    double last = clock.Real();
    while (isRunning) {
        const int rate = device.frameRate > 0 ? std::min(device.frameRate, device.refreshRate) : device.refreshRate;
        TakeWindowEvents(pace.NextBegin(1.0 / std::max(rate, 1)));
        const double begin = clock.Real();
        if (isAway) { // only requests to servers continue
            SDL_WaitEventTimeout(nullptr, 100);
            http.Step();
            last = begin;
            continue;
        }
        renderer.FollowOrientation();
        Frame(begin - std::exchange(last, begin));
        renderer.Paint(game);
        const double painted = clock.Real();
        renderer.Show();
        const double shown = clock.Real();
        pace.Note(begin, painted, shown);
        // In a window, the desktop's compositor adds one more refresh.
        const double delay = shown - begin + (isFullScreen ? 0 : 1.0 / device.refreshRate);
        renderer.displayLatency += (delay - renderer.displayLatency) * DISPLAY_LATENCY_SHARE;
    }
    game.onQuit.Invoke();
    if (isSizeKept) SaveWindowSize();
}

void App::SaveWindowSize() {
    const bool isMaximized = renderer.FillsScreen();
    settings.SetInt(MAXIMIZED_KEY, isMaximized);
    if (isMaximized) return; // keep the stored size for a window that isn't maximised
    const Vec2 size = renderer.PortraitSize();
    settings.SetInt(WIDTH_KEY, int(size.x));
    settings.SetInt(HEIGHT_KEY, int(size.y));
}

void App::TakeWindowEvents(double until) {
    SDL_Event event;
    for (double left = until - clock.Real(); isRunning && left > 0; left = until - clock.Real())
        if (SDL_WaitEventTimeout(&event, left > 0.001 ? 1 : 0)) HandleEvent(event);
    while (SDL_PollEvent(&event)) HandleEvent(event);
}

void App::HandleEvent(const SDL_Event& event) {
    const double age = double(SDL_GetTicks() - event.common.timestamp) / 1000;
    input.HandleEvent(event, ScreenSize(), clock.Real() - std::clamp(age, 0.0, 1.0));
    if (event.type == SDL_QUIT) Quit();
    if (event.type != SDL_WINDOWEVENT) return;
    const auto what = event.window.event;
    if (what == SDL_WINDOWEVENT_MINIMIZED) {
        isAway = true;
        input.ReleaseAll();
        sound.PauseAll(true);
        game.onPause.Invoke();
        settings.Save();
    } else if ((what == SDL_WINDOWEVENT_RESTORED || what == SDL_WINDOWEVENT_MAXIMIZED) && std::exchange(isAway, false)) {
        sound.PauseAll(false);
        game.onResume.Invoke();
    }
}

}
