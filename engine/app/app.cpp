#include "engine/app/app.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <random>
#include <thread>

namespace engine {

namespace {

constexpr char SETTINGS_FILE[] = "settings.db", EVENTS_FILE[] = "events.log";
constexpr double SHORTEST_FRAME = 1 / 240.0; // seconds; a screen that doesn't wait by itself

std::uint64_t SeedOr(std::uint64_t seed) { return seed ? seed : std::random_device()(); }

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
          resources(app.resources), device(app.device), analytics(app.analytics),
          ads(app.renderer.Window() ? static_cast<AdProvider&>(app.visibleAds) : app.ads), http(app.http),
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
    Provide<App> app; // for who ends it
};

App::App(Options options)
    : random(SeedOr(options.seed)), ownFolder(options.data.empty() ? std::make_unique<TemporaryFolder>() : nullptr),
      folderLock(ownFolder ? nullptr : std::make_unique<FolderLock>(options.data)),
      files(ownFolder ? *ownFolder : options.data),
      settings(ownFolder ? Settings() : Settings(options.data / SETTINGS_FILE)), resources(options.content),
      renderer({.width = options.width, .height = options.height, .hasWindow = options.hasWindow}),
      sound(options.sound), game(clock), scenes(game), tweens(clock), services(std::make_unique<Services>(*this)) {
    log.onLine = [](const Log::Line& line) {
        if (line.level != Log::Info) std::fprintf(stderr, "%s\n", line.text.c_str());
    };
    device.TakeId(settings);
    if (!ownFolder) analytics.KeepEvents(files.Folder() / EVENTS_FILE);
    if (!options.hasWindow) clock.RunByHand(options.date);
    const int patience = options.hasWindow ? 0 : 5; // a virtual second is too short for a server
    game.onBegin.Add(nullptr, [this, patience] {
        HandOutTouches();
        http.Step(patience);
        ads.Step();
        scenes.Step();
    });
    game.onMotion.Add(nullptr, [this] {
        StepAnimators();
        tweens.Step();
    });
}

App::~App() {
    game.Close(); // while all it may call is still there
    settings.Save();
}

void App::Frame(double seconds) {
    sound.Step(seconds);
    input.BeginFrame();
    game.Frame(seconds);
}

void App::Run() {
    using Time = std::chrono::steady_clock;
    SDL_DisplayMode screen;
    if (SDL_GetWindowDisplayMode(renderer.Window(), &screen) == 0 && screen.refresh_rate > 0)
        device.refreshRate = screen.refresh_rate;
    for (Time::time_point last = Time::now(); isRunning;) {
        TakeWindowEvents();
        if (isAway) { // nothing goes on in the meantime
            SDL_WaitEventTimeout(nullptr, 100);
            last = Time::now();
            continue;
        }
        const Time::time_point now = Time::now();
        Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        renderer.Draw(game);
        // The screen waits by itself, unless the game shall be slower than it is.
        const bool isSlower = device.frameRate > 0 && device.frameRate < device.refreshRate;
        const std::chrono::duration<double> shortest(isSlower ? 1.0 / device.frameRate : SHORTEST_FRAME);
        std::this_thread::sleep_until(now + std::chrono::duration_cast<Time::duration>(shortest));
    }
    game.onQuit.Invoke();
}

void App::TakeWindowEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        input.Take(event, ScreenSize());
        if (event.type == SDL_QUIT) Quit();
        if (event.type != SDL_WINDOWEVENT) continue;
        const auto what = event.window.event;
        if (what == SDL_WINDOWEVENT_MINIMIZED) {
            isAway = true;
            input.ReleaseAll();
            sound.PauseAll(true);
            game.onPause.Invoke();
            settings.Save();
        } else if ((what == SDL_WINDOWEVENT_RESTORED || what == SDL_WINDOWEVENT_MAXIMIZED) &&
                   std::exchange(isAway, false)) {
            sound.PauseAll(false);
            game.onResume.Invoke();
        }
    }
}

}
