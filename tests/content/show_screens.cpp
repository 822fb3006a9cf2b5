#include "engine/store/files.h"
#include "engine/video/video.h"
#include "game/gameplay/run/game_controller.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include "tests/content/screens.h"

namespace turnsong {

// The game's films aren't built for tests, so this one takes their place.
static void AddFilm(Stage& stage) {
    static const TemporaryFolder folder;
    const auto file = std::make_shared<std::filesystem::path>(folder / "film.mp4");
    if (!std::filesystem::exists(*file))
        RunFfmpeg({"-f", "lavfi", "-i", "testsrc=duration=5:size=270x600:rate=10"}, *file);
    auto film = std::make_shared<FilmFile>();
    film->file = file;
    stage.app.resources.Add("films/opening", film);
}

static void OpenShow(Stage& stage, double second) {
    AddFilm(stage);
    PlaySong(stage, "wideawake", second);
}

static const ModuleScreens screens{
    {"lantern show", [](Stage& stage) { OpenShow(stage, 12); }},
    {"letters in a song", [](Stage& stage) { OpenShow(stage, 31.5); }},
    {"coffee in a song", [](Stage& stage) { OpenShow(stage, 43); }},
    {"workbench",
     [](Stage& stage) {
         stage.Load("scenes/Workbench");
         stage.Run(0.5);
     }},
};

}
