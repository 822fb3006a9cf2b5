// Films a song as a simulated player plays it, from the game's own pictures and sound:
//
//     film SONG DIFFICULTY SECONDS FILE.mp4
//
// The program `ffmpeg` puts pictures and sound together.
#include "engine/draw/picture.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include <algorithm>
#include <cstdio>
#include <spawn.h>
#include <sys/wait.h>

using namespace turnsong;
namespace fs = std::filesystem;

extern char** environ;

namespace {

constexpr int framesPerSecond = 60;
constexpr float scatter = 0.02f; // seconds, of a good player's touches

struct Take {
    std::string song;
    DifficultMode difficulty;
    double seconds;
};

void Film(const Take& take, const fs::path& folder) {
    App::Options options;
    options.hasWindow = false;
    options.content = GameContent();
    options.seed = 1;
    options.sound = {.isSilent = true, .recordTo = (folder / "sound.wav").string()};
    App app(options);
    StartGame(app);
    OpenSong(app, take.song, take.difficulty);
    SimulatedPlayer player(app.input, scatter);
    const int count = int(take.seconds * framesPerSecond);
    for (int i = 0; i < count; ++i) {
        player.Step(1.0 / framesPerSecond);
        app.Frame(1.0 / framesPerSecond);
        char name[32];
        std::snprintf(name, sizeof name, "%06d.png", i);
        WritePng(app.renderer.TakePicture(app.game), folder / name);
    }
}

bool Join(const fs::path& folder, const std::string& film) {
    std::vector<std::string> words{"ffmpeg",     "-y",
                                   "-loglevel",  "error",
                                   "-framerate", std::to_string(framesPerSecond),
                                   "-i",         folder / "%06d.png",
                                   "-i",         folder / "sound.wav",
                                   "-c:v",       "libx264",
                                   "-pix_fmt",   "yuv420p",
                                   "-c:a",       "aac",
                                   "-shortest",  film};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    int status = 1;
    if (posix_spawnp(&process, "ffmpeg", nullptr, nullptr, arguments.data(), environ) != 0) return false;
    return waitpid(process, &status, 0) == process && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

}

int main(int count, char** words) {
    const auto names = NamesOf(DifficultMode());
    const auto difficulty = count == 5 ? std::ranges::find(names, words[2]) : names.end();
    const auto seconds = count == 5 ? ReadNumber(words[3]) : std::nullopt;
    if (difficulty == names.end() || !seconds) {
        std::fprintf(stderr, "film SONG DIFFICULTY SECONDS FILE.mp4\n");
        return 2;
    }
    std::string name = (fs::temp_directory_path() / "film-XXXXXX").string();
    if (!mkdtemp(name.data())) return 1;
    bool isMade = false;
    try {
        Film({words[1], DifficultMode(difficulty - names.begin()), *seconds}, name);
        isMade = Join(name, words[4]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    fs::remove_all(name);
    return isMade ? 0 : 1;
}
