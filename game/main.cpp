#include "engine/draw/picture.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include <SDL.h>
#include <algorithm>
#include <cstdio>

using namespace turnsong;

namespace {

constexpr double frameLength = 1 / 60.0; // seconds, of a run without a window
constexpr double longestRun = 600;       // seconds of virtual time
constexpr double resultTime = 5;         // seconds in which the result screen tells everything

struct Wishes {
    std::string song;
    DifficultMode difficulty = DifficultMode::normal;
    std::filesystem::path data;
    std::uint64_t seed = 0;
    bool isHeadless = false;
    std::vector<double> pictures; // seconds of the song
};

// What the switches mean: ./play --help
Wishes ReadSwitches(const std::vector<std::string>& words) {
    Wishes wishes;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        const auto next = [&] {
            if (++i == words.size()) throw std::runtime_error(word + " needs a value");
            return words[i];
        };
        if (word == "--headless") wishes.isHeadless = true;
        else if (word == "--song") wishes.song = next();
        else if (word == "--data") wishes.data = next();
        else if (word == "--difficulty") {
            const auto difficulty = ValueNamed<DifficultMode>(next());
            if (!difficulty) throw std::runtime_error("the difficulties are easy, normal, hard and hell");
            wishes.difficulty = *difficulty;
        } else if (word == "--seed") {
            const auto seed = ReadWhole(next());
            if (!seed || *seed < 1) throw std::runtime_error("--seed needs a whole number from 1 on");
            wishes.seed = std::uint64_t(*seed);
        } else if (word == "--picture") {
            const auto second = ReadNumber(next());
            if (!second) throw std::runtime_error("--picture needs a number of seconds");
            wishes.pictures.push_back(*second);
        } else throw std::runtime_error("there is no switch " + word + "; see ./play --help");
    }
    return wishes;
}

std::filesystem::path DataFolder() {
    char* folder = SDL_GetPrefPath("turnsong", "turnsong");
    const std::filesystem::path path = folder ? folder : "";
    SDL_free(folder);
    return path;
}

void SavePicture(App& app, const std::string& name) {
    const std::string file = "turnsong-" + name + ".png";
    WritePng(app.renderer.TakePicture(app.game), file);
    std::printf("Wrote %s\n", file.c_str());
}

// One each when the song comes to these seconds.
void TakePictures(App& app, std::vector<double> seconds) {
    std::ranges::sort(seconds);
    app.game.onEnd.Add(nullptr, [&app, seconds, next = std::size_t(0)]() mutable {
        const GameController* run = GameController::THIS.Get();
        if (!run || !run->hasStarted || next == seconds.size() || run->clock.time < seconds[next]) return;
        SavePicture(app, ShowNumber(seconds[next++]) + "s");
    });
}

// Plays the open song with simulated touches, until its result is on the screen. None if it never ends.
std::shared_ptr<MatchRecorder> PlayToResult(App& app) {
    SimulatedPlayer player(app.input);
    std::shared_ptr<MatchRecorder> result;
    double untilEnd = resultTime;
    for (double time = 0; time < longestRun && untilEnd > 0; time += frameLength) {
        player.Step(frameLength);
        app.Frame(frameLength);
        const GameController* run = GameController::THIS.Get();
        if (run && run->hasStarted) result = run->matchRecorder;
        if (!run && result) untilEnd -= frameLength;
    }
    return untilEnd > 0 ? nullptr : result;
}

void Print(const MatchRecorder& result) {
    std::printf("%s, %s: score %d, accuracy %s%%, perfect %d, good %d, cool %d, missed %d\n", result.songId.c_str(),
                NameOf(result.difficulty).c_str(), result.score, ShowNumber(result.accuracy, "0.##").c_str(),
                result.perfectCount, result.goodCount, result.coolCount, result.missCount);
}

void Play(const Wishes& wishes) {
    App::Options options;
    options.hasWindow = !wishes.isHeadless;
    options.data = wishes.data.empty() && options.hasWindow ? DataFolder() : wishes.data;
    options.content = GameContent();
    options.seed = wishes.seed;
    options.date = std::chrono::system_clock::now();
    options.sound.isSilent = wishes.isHeadless;
    App app(options);
    StartGame(app);
    OpenSong(app, wishes.song, wishes.difficulty);
    TakePictures(app, wishes.pictures);
    if (options.hasWindow) return app.Run();

    const auto result = PlayToResult(app);
    SavePicture(app, "last");
    if (!result) throw std::runtime_error("the song didn't end");
    Print(*result);
}

}

int main(int count, char** words) {
    try {
        Play(ReadSwitches({words + 1, words + count}));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Turnsong can't go on: %s\n", error.what());
        return 1;
    }
}
