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

// Folders with the game's resources, found from where the program lies: what was written, and what was made of it.
std::vector<std::filesystem::path> GameContent();

// The whole machine: makes every service, puts it in place, and runs frames in a window or without one.
class App {
public:
    struct Options {
        bool hasWindow = true;
        bool usesOpenGl = false; // without a window: drawn as in one, instead of in memory
        int width = 540, height = 960;
        bool isSizeKept = false;                    // a window opens as the player left it
        std::filesystem::path data;                 // the player's files; none: forgotten at the end
        std::vector<std::filesystem::path> content; // where resources are found
        std::uint64_t seed = 0;                     // 0: another one each time
        Date date = {};                             // where the virtual clock of a headless run begins
        SoundDevice::Options sound;
    };
    explicit App(Options);
    ~App();

    void Run();                 // until the player leaves
    void Frame(double seconds); // one frame, in a headless run on the virtual clock
    void Quit() { isRunning = false; }

    // In the order in which they need each other.
    Log log;
    Clock clock;
    Random random;
    const std::unique_ptr<TemporaryFolder> ownFolder; // without a data folder: forgotten at the end
    const std::unique_ptr<FolderLock> folderLock;     // two games would overwrite each other's progress
    Files files;                                      // the player's data folder
    Settings settings;
    Resources resources;
    Device device;
    Analytics analytics;
    ScriptedAds ads; // none, unless a test or the game provides some
    Http http;
    Input input;
    Renderer renderer;
    SoundDevice sound;
    Game game;
    Scenes scenes;
    Tweens tweens;

private:
    void TakeWindowEvents(double until); // of Clock::Real
    void Take(const SDL_Event&);
    void KeepWindow();

    const bool isSizeKept;
    bool isRunning = true, isAway = false; // away: the player turned to something else
    struct Services;
    std::unique_ptr<Services> services; // all of the above, in place for The<...>()
};

}
