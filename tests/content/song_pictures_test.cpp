// All pictures of a song are rendered while it loads, so that none is missing or delays a frame later. A picture that
// pops up or comes near may at first be drawn from the next smaller size.
#include "engine/ui/picture_preloader.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gmock/gmock.h>
#include <set>

namespace turnsong {

struct Played {
    const char* song;
    GameMode mode;
};

class SongPictures : public testing::TestWithParam<Played> {};

static std::string NameOf(const Stage& stage, const Texture& texture) {
    PicturePreloader ahead;
    ahead.Find(stage.game.root);
    for (const PictureSize& one : ahead.pictures)
        if (one.picture->texture.get() == &texture) return one.picture->name;
    return "one that no field leads to";
}

TEST_P(SongPictures, AllPicturesAreReadyWhenTheSongBegins) {
    constexpr int framesPerSecond = 30;
    Stage stage("", {.width = 270, .height = 600, .framesPerSecond = framesPerSecond, .usesOpenGl = true});
    StartGame(stage.app);
    OpenSong(stage.app, GetParam().song, DifficultMode::hard, GetParam().mode);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isLevelLoaded; }));

    Renderer& renderer = stage.app.renderer;
    renderer.patience = 0;
    SimulatedPlayer player(stage.app.input);
    std::set<std::string> late;
    while (GameController::THIS && GameController::THIS->clock.time < 25) {
        player.Step(1.0 / framesPerSecond);
        stage.Frame();
        renderer.Draw(stage.game);
        if (const Texture* missing = renderer.MissingTexture()) late.insert(NameOf(stage, *missing));
    }
    EXPECT_THAT(late, testing::IsEmpty());
}

TEST(HealthBarOfAStage, IsPreparedAtItsSizeOnTheScreen) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "sinking", DifficultMode::normal, GameMode::FreePlay);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isLevelLoaded; }));
    PicturePreloader ahead;
    ahead.Find(stage.game.root);
    for (const Image* image : GameController::THIS->healthBar->object->GetAllBelow<Image>(true))
        for (const PictureSize& one : ahead.pictures)
            if (one.picture == image->picture) EXPECT_LT(one.scale, 3 * stage.app.renderer.UsualScale());
}

// Hopping isn't listed, because objects that pass right below its camera can have any size.
INSTANTIATE_TEST_SUITE_P(All, SongPictures,
                         testing::Values(Played{"blowitout", GameMode::FreePlay}, Played{"slowboat", GameMode::StoryMode},
                                         Played{"wideawake", GameMode::FreePlay}, Played{"quarter", GameMode::TwoZorbel},
                                         Played{"quarter", GameMode::FreePlayShottingGame},
                                         Played{"quarter", GameMode::FreePlayLandscape}),
                         [](const auto& played) { return played.param.song + NameOf(played.param.mode); });

}
