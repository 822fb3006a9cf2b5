#include "engine/draw/picture.h"
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <span>

using namespace turnsong;

namespace {

constexpr double frameLength = 1 / 60.0; // seconds, of a run without a window
constexpr double longestRun = 600;       // seconds of virtual time

struct Wishes {
    std::string song;
    DifficultMode difficulty = DifficultMode::normal;
    std::filesystem::path data;
    std::uint64_t seed = 0;
    bool isHeadless = false;
    std::vector<double> pictures; // seconds of the song
};

Wishes ReadSwitches(std::span<char*> words) {
    Wishes wishes;
    for (std::size_t i = 1; i < words.size(); ++i) {
        const std::string name = words[i];
        if (name == "--headless") {
            wishes.isHeadless = true;
            continue;
        }
        if (i + 1 == words.size()) throw std::runtime_error("is there a value missing after " + name + "?");
        const std::string value = words[++i];
        const auto number = [&] {
            if (const auto read = ReadNumber(value); read && *read >= 0) return *read;
            throw std::runtime_error(name + " takes a number, not " + value);
        };
        if (name == "--song") wishes.song = value;
        else if (name == "--data") wishes.data = value;
        else if (name == "--seed") wishes.seed = std::uint64_t(number());
        else if (name == "--picture") wishes.pictures.push_back(number());
        else if (name == "--difficulty") {
            const auto names = NamesOf(DifficultMode());
            const auto found = std::ranges::find(names, value);
            if (found == names.end()) throw std::runtime_error("the difficulties are easy, normal, hard and hell");
            wishes.difficulty = DifficultMode(found - names.begin());
        } else throw std::runtime_error("there is no switch " + name + "; see ./play --help");
    }
    std::ranges::sort(wishes.pictures);
    return wishes;
}

std::filesystem::path DataFolder() {
    char* folder = SDL_GetPrefPath("turnsong", "turnsong");
    const std::filesystem::path path = folder ? folder : "";
    SDL_free(folder);
    return path;
}

// Plays a song to its end with simulated touches. False if it never ended.
bool PlayHeadless(App& app, const Wishes& wishes) {
    SimulatedPlayer player(app.input);
    std::size_t nextPicture = 0;
    std::shared_ptr<MatchRecorder> result;
    bool isOver = false;
    for (double time = 0; time < longestRun && !isOver; time += frameLength) {
        player.Step(frameLength);
        app.Frame(frameLength);
        const GameController* game = GameController::THIS.Get();
        if (!game) {
            isOver = result != nullptr;
            continue;
        }
        if (game->hasStarted) result = game->matchRecorder;
        if (nextPicture < wishes.pictures.size() && game->hasStarted &&
            game->clock.time >= wishes.pictures[nextPicture]) {
            const std::string file = "turnsong-" + ShowNumber(wishes.pictures[nextPicture++]) + "s.png";
            WritePng(app.renderer.TakePicture(app.game), file);
            std::printf("Wrote %s\n", file.c_str());
        }
    }
    WritePng(app.renderer.TakePicture(app.game), "turnsong-last.png");
    if (!isOver) {
        std::fprintf(stderr, "The song didn't end.\n");
        return false;
    }
    std::printf("%s, %s: score %d, accuracy %s%%, perfect %d, good %d, cool %d, missed %d\n", result->songId.c_str(),
                NameOf(result->difficulty).c_str(), result->score, ShowNumber(result->accuracy, "0.##").c_str(),
                result->perfectCount, result->goodCount, result->coolCount, result->missCount);
    std::printf("The last frame is in turnsong-last.png\n");
    return true;
}

}

int main(int count, char** words) {
    try {
        const Wishes wishes = ReadSwitches({words, std::size_t(count)});
        App::Options options;
        options.hasWindow = !wishes.isHeadless;
        options.data = !wishes.data.empty() || wishes.isHeadless ? wishes.data : DataFolder();
        options.content = GameContent();
        options.seed = wishes.seed;
        options.date = std::chrono::system_clock::now();
        options.sound.isSilent = wishes.isHeadless;
        App app(options);
        StartGame(app);
        OpenSong(app, wishes.song, wishes.difficulty);
        if (wishes.isHeadless) return PlayHeadless(app, wishes) ? 0 : 1;
        app.Run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Turnsong can't go on: %s\n", error.what());
        return 1;
    }
}
