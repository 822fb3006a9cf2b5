#include "engine/draw/camera.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/stage_triggers.h"
#include "game/ui/loading/scene_loading.h"
#include "tests/support/song/song_run.h"
#include <gmock/gmock.h>

namespace turnsong {

using testing::HasSubstr;

TEST(AllModLoader, ChangesFromStageToStageAndSkipsMissingOnes) {
    for (bool isSwapped : {false, true}) {
        SongRun run({.notes = {{1, 0}, {4, 1}, {5, 2, 0, false}}});
        run.level->isSwapCharacter = isSwapped;
        for (const char* id : {"first", "second"}) {
            MapData& stage = run.AddSong(id, {});
            stage.myPlayer = stage.object->AddNew("player")->Add<Character>();
            stage.opPlayer = stage.object->AddNew("opponent")->Add<Character>();
            stage.myPlayer->object->SetActive(false); // main singers are shown, even if their template hides them
        }
        auto* stages = run.app.resources.Find<Template>("maps/s1")->object->Add<AllModLoader>();
        stages->listMapId = {{0, "first"}, {1, "missing"}, {2, "second"}};
        stages->mapPoolSize = 1; // the next stage is prepared all the same

        const auto own = [&] { return run.game->mapData->myPlayer->object->name; };
        const auto stage = [&] { return run.game->mapData->myPlayer->object->parent->name; };
        run.RunTo(1.9);
        EXPECT_EQ(stage(), "first(Clone)");
        const std::string singer = own();
        EXPECT_EQ(singer, isSwapped ? "opponent" : "player");
        const Ref<Character> chosen = run.game->mapData->opPlayer;
        chosen->characterResource = std::make_shared<CharacterResource>();
        run.RunTo(2.3);
        EXPECT_EQ(stage(), "second(Clone)");
        EXPECT_EQ(own(), singer);
        EXPECT_EQ(run.game->mapData->opPlayer, chosen) << "a singer that the player has chosen comes along";
        EXPECT_EQ(std::ranges::count(run.game->musicController->listTick, Ref(chosen->object)), 1)
            << "and still dances to the beat";
        EXPECT_TRUE(run.game->mapData->myPlayer->object->IsActive());
        EXPECT_FALSE(run.app.game.Find("first(Clone)"));
        EXPECT_TRUE(run.app.log.Has("All mod load map second"));
    }
}

TEST(AllModLoader, PartsOfEachStageAreAtTheirEdge) {
    SongRun run({.notes = {{1, 0}}});
    Camera& camera = *run.app.game.root.AddNew("MapCamera")->Add<Camera>();
    run.game->mapCamera = &camera;
    for (const char* id : {"first", "second", "third"}) {
        Object* part = run.AddSong(id, {}).object->AddNew("part");
        part->Add<WorldObjectPositionController>()->anchor = ScreenAnchor::TOP_CENTER;
    }
    auto* stages = run.app.resources.Find<Template>("maps/s1")->object->Add<AllModLoader>();
    stages->listMapId = {{0, "first"}, {2, "second"}, {4, "third"}};
    stages->mapPoolSize = 2; // so the third stage is created during the song
    for (const auto& [time, stage] : {std::pair(1.0, "first(Clone)"), {2.5, "second(Clone)"}, {4.5, "third(Clone)"}}) {
        run.RunTo(time);
        const float edge = camera.object->position.y + run.game->mapCameraSize;
        EXPECT_NEAR(run.app.game.Find(stage)->Child("part")->WorldPosition().y, edge, 1e-4f) << stage;
        run.game->SetCameraZoom(2, 0);
    }
}

TEST(AllModLoader, ShowsOnTheLoadingScreenWhichStageIsPrepared) {
    SongRun run({.notes = {{1, 0}}, .content = GameContent()});
    for (const char* id : {"pier", "reef"}) run.AddSong(id, {});
    run.app.resources.Find<Template>("maps/s1")->object->Add<AllModLoader>()->listMapId = {{0, "pier"}, {9, "reef"}};
    SceneLoading& overlay = SceneLoading::Instance();
    overlay.StartLoading();
    std::string told;
    while (!run.game->isLevelLoaded) {
        run.Frames(1);
        if (!told.ends_with(overlay.loadingText->text)) told += "\n" + overlay.loadingText->text;
    }
    EXPECT_THAT(told, HasSubstr("Loading stage pier: 100%\nLoading stage reef: 100%\n"));
    EXPECT_TRUE(told.ends_with("%")) << "then the progress of everything else that the song needs";
}

}
