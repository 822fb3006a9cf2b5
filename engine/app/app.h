#pragma once
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/service.h"
#include "engine/device/ads.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "engine/net/http.h"
#include "engine/scene/game.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound.h"
#include "engine/store/resources.h"
#include "engine/store/settings.h"
#include <filesystem>

union SDL_Event;

namespace engine {

// The folders with the game's resources, next to the program: written by hand ("content"), and generated ("made").
std::vector<std::filesystem::path> GameContent();

// Creates and registers all services, and runs the frames, with or without a window.
class App {
public:
    struct Options {
        bool hasWindow = true;
        bool usesOpenGl = false; // draws with OpenGL even without a window, instead of in memory
        int width = 540, height = 960;
        bool isSizeKept = false;                    // if true, the window opens with the size that it had last time
        std::filesystem::path data;                 // the player's data folder; if empty, a temporary one
        std::vector<std::filesystem::path> content; // folders with resources
        std::uint64_t seed = 0;                     // 0 for a random one
        Date date = {};                             // the date on which a headless run begins
        SoundDevice::Options sound;
    };
    explicit App(Options);
    ~App();

    void Run();                 // returns when the player quits
    void Frame(double seconds); // runs one frame, `seconds` after the last one; for headless runs
    void Quit() { isRunning = false; }

    // Constructed in this order, because later services need earlier ones.
    Log log;
    Clock clock;
    Random random;
    const std::unique_ptr<TemporaryFolder> ownFolder; // used if Options::data is empty; deleted at the end
    const std::unique_ptr<FolderLock> folderLock;     // stops a second game from overwriting the player's progress
    Files files;                                      // the player's data folder
    Settings settings;
    Resources resources;
    Device device;
    Analytics analytics;
    ScriptedAds ads; // no ads, unless a test adds some or the game provides its own
    Http http;
    Input input;
    Renderer renderer;
    SoundDevice sound;
    Game game;
    Scenes scenes;
    Tweens tweens;

private:
    void TakeWindowEvents(double until); // handles window events until Clock::Real() reaches `until`
    void HandleEvent(const SDL_Event&);
    void SaveWindowSize();

    const bool isSizeKept;
    bool isRunning = true, isAway = false; // isAway: the window is minimised
    struct Services;
    std::unique_ptr<Services> services; // registers all of the above for The<...>()
};

}
