// Records a video of the game: a scene that plays by itself, or a song that a simulated player plays.
//
//     film scene NAME SECONDS FILE.mp4
//     film SONG DIFFICULTY SECONDS FILE.mp4
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include <cstdio>
#include <cstdlib>

using namespace turnsong;
namespace fs = std::filesystem;

namespace {

constexpr float scatter = 0.02f;    // standard deviation of a good player's touches, in seconds
constexpr int tallestScreen = 1200; // height of a filmed scene in pixels; shorter screens show only its middle

struct Take {
    std::string scene, song; // only one of them is set
    DifficultMode difficulty = DifficultMode::normal;
    double seconds = 0;
    int framesPerSecond = 60;
    int height = 960; // pixels; the width is 540
};

// Streams frames to ffmpeg, so that uncompressed ones never fill the disk.
class FilmWriter {
public:
    FilmWriter(const fs::path& file, const Renderer& screen, int framesPerSecond) {
        ::setenv("FILM", file.c_str(), 1); // in a variable, the shell doesn't interpret special characters
        const std::string command =
            Format("ffmpeg -v error -y -f rawvideo -pix_fmt rgba -video_size {}x{} -framerate {} "
                   "-i - -c:v libx264 -preset fast -pix_fmt yuv420p \"$FILM\"",
                   screen.Width(), screen.Height(), framesPerSecond);
        pipe = ::popen(command.c_str(), "w");
        if (!pipe) throw std::runtime_error("ffmpeg can't be started");
    }
    ~FilmWriter() { ::pclose(pipe); }

    void Add(const Image32& picture) {
        if (std::fwrite(picture.pixels.data(), 1, picture.pixels.size(), pipe) != picture.pixels.size())
            throw std::runtime_error("ffmpeg takes no more pictures");
    }

private:
    std::FILE* pipe;
};

void Record(const Take& take, const fs::path& pictures, const fs::path& sound) {
    App::Options options;
    options.hasWindow = false;
    options.height = take.height;
    options.content = GameContent();
    options.seed = 1;
    options.sound = {.isSilent = true, .recordTo = sound.string()};
    App app(options);
    StartGame(app);
    if (take.song.empty()) app.scenes.Load(take.scene);
    else OpenSong(app, take.song, take.difficulty);

    SimulatedPlayer player(app.input, scatter);
    FilmWriter film(pictures, app.renderer, take.framesPerSecond);
    const double length = 1.0 / take.framesPerSecond;
    for (double time = 0; time < take.seconds; time += length) {
        player.Step(length);
        app.Frame(length);
        film.Add(app.renderer.TakePicture(app.game));
    }
}

std::optional<Take> ReadTake(char** words) {
    const auto seconds = ReadNumber(words[3]);
    if (!seconds || *seconds <= 0) return std::nullopt;
    if (std::string_view(words[1]) == "scene")
        return Take{.scene = words[2], .seconds = *seconds, .framesPerSecond = 30, .height = tallestScreen};
    const auto difficulty = ValueNamed<DifficultMode>(words[2]);
    if (!difficulty) return std::nullopt;
    return Take{.song = words[1], .difficulty = *difficulty, .seconds = *seconds};
}

}

int main(int count, char** words) {
    const auto take = count == 5 ? ReadTake(words) : std::nullopt;
    if (!take) {
        std::fprintf(stderr, "film scene NAME SECONDS FILE.mp4\nfilm SONG DIFFICULTY SECONDS FILE.mp4\n");
        return 2;
    }
    try {
        const TemporaryFolder folder;
        const fs::path pictures = folder / "pictures.mp4", sound = folder / "sound.wav";
        Record(*take, pictures, sound);
        RunFfmpeg({"-i", pictures, "-i", sound, "-c:v", "copy", "-c:a", "aac", "-shortest"}, words[4]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
