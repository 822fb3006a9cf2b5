#include "engine/draw/picture.h"
#include "engine/ui/find_part.h"
#include "game/ads/posters/poster_ads.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/food/food_game_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/start/switches.h"
#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <cstdio>
#include <malloc.h>
#include <pwd.h>
#include <unistd.h>

using namespace turnsong;

namespace {

constexpr int ICON_SIZE = 128;           // pixels
constexpr double frameLength = 1 / 60.0; // seconds of virtual time per frame, without a window
constexpr double longestRun = 600;       // seconds of virtual time after which a song counts as endless
constexpr double resultTime = 5;         // seconds until the result screen is complete
constexpr double sceneTime = 2;          // seconds until a scene's opening animations are over

std::filesystem::path DataFolder() {
    char* folder = SDL_GetPrefPath("turnsong", "turnsong");
    // SDL returns null if it can't create the folder. Then this returns the usual path anyway. Saving fails there, and
    // the game tells the player.
    const passwd* user = folder ? nullptr : getpwuid(getuid());
    const std::filesystem::path home = user ? user->pw_dir : "/";
    const std::filesystem::path path = folder ? std::filesystem::path(folder) : home / ".local/share/turnsong/turnsong";
    SDL_free(folder);
    return path;
}

void ShowIcon(const App& app) {
    const auto file = app.resources.FindFile("art/ui/icon-coin.svg");
    SDL_RWops* stream = file ? SDL_RWFromFile(file->c_str(), "rb") : nullptr;
    SDL_Surface* icon = stream ? IMG_LoadSizedSVG_RW(stream, ICON_SIZE, ICON_SIZE) : nullptr;
    if (stream) SDL_RWclose(stream);
    if (icon) SDL_SetWindowIcon(app.renderer.Window(), icon);
    SDL_FreeSurface(icon);
}

void SavePicture(App& app, const std::string& name) {
    const std::string file = "turnsong-" + name + ".png";
    WritePng(app.renderer.TakePicture(app.game), file);
    std::printf("Wrote %s\n", file.c_str());
}

// Saves a screenshot at each time in `switches.pictures`. These are seconds of the song or, with --scene, seconds since
// the scene was opened.
void TakePictures(App& app, const Switches& switches) {
    const auto now = [&app, isSong = switches.scene.empty()] {
        const GameController* run = GameController::THIS.Get();
        if (isSong) return run && run->hasStarted ? run->clock.time : -1.0;
        return app.clock.unscaled;
    };
    app.game.onEnd.Add(ForEver(), [&app, now, seconds = switches.pictures, next = std::size_t(0)]() mutable {
        while (next < seconds.size() && now() >= seconds[next]) SavePicture(app, ShowNumber(seconds[next++]) + "s");
    });
}

// Touches these parts of the screen as a player would, each at its time.
Routine TapParts(App& app, std::vector<Switches::Tap> taps) {
    for (const auto& [second, part] : taps) {
        co_yield Until{[&app, second] { return app.clock.unscaled >= second; }};
        const auto place = FindOnScreen(app.game, part);
        if (!place) LogError("there is no {} to be touched at {} s", part, second);
        else app.input.Press(1, *place), app.input.Release(1);
    }
}

void OpenScene(App& app, const std::string& name) {
    const auto known = app.resources.List("scenes");
    if (std::ranges::find(known, "scenes/" + name) != known.end()) return app.scenes.Load(name);
    std::string message = "there is no scene " + name + ". There are:";
    for (const std::string& scene : known) message += " " + scene.substr(scene.find('/') + 1);
    throw std::runtime_error(message);
}

void ChooseLanguage(const std::string& code) {
    const auto& codes = GameConfig::LANGUAGES_CODE;
    const auto found = std::ranges::find(codes, code);
    if (found == codes.end()) throw std::runtime_error("there is no language " + code);
    Language::SetCurrent(int(found - codes.begin()));
}

// Runs the frames of a game without a window. If they are drawn, prints at the end how long that took.
class Frames {
public:
    Frames(App& app, bool areDrawn) : app(app), areDrawn(areDrawn) {}
    ~Frames() {
        if (times.empty()) return;
        std::ranges::sort(times);
        std::printf("Drew %zu frames: half of them within %.1f ms, 99 of 100 within %.1f ms, the longest in %.1f ms\n",
                    times.size(), times[times.size() / 2], times[times.size() * 99 / 100], times.back());
    }

    void Next() {
        const auto begin = std::chrono::steady_clock::now();
        app.Frame(frameLength);
        if (!areDrawn) return;
        app.renderer.Draw(app.game);
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }

private:
    App& app;
    const bool areDrawn;
    std::vector<double> times; // milliseconds per frame
};

// Called in each frame of the food mode, but only acts between songs: first opens a dish, which starts a song. When the
// song is won, eats the food on the dish, and then leaves the table.
void Dine(FoodGameController& dinner) {
    if (!dinner.homeButton->IsActive()) return; // a song is playing or loading
    if (DataTransaction::Instance().totalDisk > 0) dinner.LeaveTable();
    else dinner.OnDiskClicked(*dinner.disks.front());
}

// Plays the open song with simulated touches, until its result is on the screen. Returns null if the song doesn't end.
std::shared_ptr<MatchRecorder> PlayToResult(App& app, Frames& frames) {
    SimulatedPlayer player(app.input);
    std::shared_ptr<MatchRecorder> result;
    double untilEnd = resultTime;
    for (double time = 0; time < longestRun && untilEnd > 0; time += frameLength) {
        player.Step(frameLength);
        frames.Next();
        GameController* run = GameController::THIS.Get();
        if (auto* dinner = dynamic_cast<FoodGameController*>(run)) Dine(*dinner);
        if (run && run->hasStarted) result = run->matchRecorder;
        if (!run && result) untilEnd -= frameLength;
    }
    return untilEnd > 0 ? nullptr : result;
}

void Print(const MatchRecorder& result) {
    std::string hits;
    for (const Judgement& judgement : JUDGEMENTS)
        hits += Format(", {} {}", ToLower(NameOf(judgement.state)), result[judgement.state]);
    std::printf("%s, %s: score %d, accuracy %s%%%s, missed %d\n", result.songId.c_str(),
                NameOf(result.difficulty).c_str(), result.score, ShowNumber(result.accuracy, "0.##").c_str(),
                hits.c_str(), result.missCount);
}

void Play(App& app, const Switches& switches) {
    app.device.opensLinks = app.device.usesSystemClipboard = !switches.isHeadless;
    PosterAds ads;
    const Provide<AdProvider> provided(ads);
    StartGame(app);
    PlayerDataStore::IsDebugMode = switches.isDebug;
    if (!switches.language.empty()) ChooseLanguage(switches.language);
    const bool beginsWithSong = switches.isHeadless || !switches.song.empty() || switches.mode;
    if (!switches.scene.empty()) OpenScene(app, switches.scene);
    else if (beginsWithSong)
        OpenSong(app, switches.song, switches.difficulty, switches.mode.value_or(GameMode::StoryMode));
    else OpenScene(app, "Home");
    TakePictures(app, switches);
    app.game.StartRoutine(TapParts(app, switches.taps));
    if (!switches.isHeadless) {
        ShowIcon(app);
        return app.Run();
    }

    Frames frames(app, switches.drawsFrames);
    if (!switches.scene.empty()) {
        const double end = switches.pictures.empty() ? sceneTime : switches.pictures.back();
        SimulatedPlayer player(app.input); // plays if the touches of --tap start a song
        while (app.clock.unscaled < end) player.Step(frameLength), frames.Next();
        if (switches.pictures.empty()) SavePicture(app, "last");
        return;
    }
    const auto result = PlayToResult(app, frames);
    SavePicture(app, "last");
    if (!result) throw std::runtime_error("the song didn't end");
    Print(*result);
}

void Play(const Switches& switches) {
    App::Options options;
    options.hasWindow = !switches.isHeadless;
    options.usesOpenGl = switches.usesOpenGl;
    options.width = switches.width;
    options.height = switches.height;
    options.isSizeKept = options.hasWindow && !switches.isSizeGiven;
    options.data = switches.data.empty() && options.hasWindow ? DataFolder() : switches.data;
    options.content = GameContent();
    options.seed = switches.seed;
    options.date = std::chrono::system_clock::now();
    options.sound.isSilent = switches.isHeadless;
    App app(options);
    Play(app, switches);
}

// By default, malloc keeps much of the memory that songs have freed: about 60 MB after an evening of many songs.
void LimitUnusedMemory() {
    mallopt(M_ARENA_MAX, 2);               // heaps; otherwise nearly every thread keeps free blocks of its own
    mallopt(M_MMAP_THRESHOLD, 256 * 1024); // bytes; larger blocks return to the system as soon as they are freed
}

}

int main(int count, char** words) {
    LimitUnusedMemory();
    bool hasWindow = false;
    try {
        const Switches switches({words + 1, words + count});
        hasWindow = !switches.isHeadless;
        Play(switches);
        return 0;
    } catch (const std::exception& error) {
        const std::string text = Format("Turnsong can't go on: {}", error.what());
        std::fprintf(stderr, "%s\n", text.c_str());
        if (hasWindow) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Turnsong", text.c_str(), nullptr);
        return 1;
    }
}
