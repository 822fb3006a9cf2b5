// Films a song as a simulated player plays it, from the game's own pictures and sound:
//
//     film SONG DIFFICULTY SECONDS FILE.mp4
#include "engine/draw/picture.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include <cstdio>

using namespace turnsong;
namespace fs = std::filesystem;

namespace {

constexpr int framesPerSecond = 60;
constexpr float scatter = 0.02f; // seconds, of a good player's touches

struct Take {
    std::string song;
    DifficultMode difficulty;
    double seconds;
};

// Leaves sound.wav and a picture of each frame in the folder.
void Record(const Take& take, const fs::path& folder) {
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
        WritePng(app.renderer.TakePicture(app.game), folder / Format("{:000000}.png", i));
    }
}

void Join(const fs::path& folder, const fs::path& film) {
    RunFfmpeg({"-framerate", std::to_string(framesPerSecond), "-i", folder / "%06d.png", "-i", folder / "sound.wav",
               "-c:v", "libx264", "-pix_fmt", "yuv420p", "-c:a", "aac", "-shortest"},
              film);
}

}

int main(int count, char** words) {
    const auto difficulty = count == 5 ? ValueNamed<DifficultMode>(words[2]) : std::nullopt;
    const auto seconds = count == 5 ? ReadNumber(words[3]) : std::nullopt;
    if (!difficulty || !seconds) {
        std::fprintf(stderr, "film SONG DIFFICULTY SECONDS FILE.mp4\n");
        return 2;
    }
    try {
        const TemporaryFolder folder;
        Record({words[1], *difficulty, *seconds}, folder);
        Join(folder, words[4]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
