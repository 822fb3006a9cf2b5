#include "game/gameplay/stage/all_mod_loader.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(AllModLoader, WandersFromStageToStageAndPassesOverWhatIsMissing) {
    for (bool isSwapped : {false, true}) {
        SongRun run({.notes = {{1, 0}, {4, 1}}});
        run.level->isSwapCharacter = isSwapped;
        for (const char* id : {"first", "second"}) {
            MapData& stage = run.AddSong(id, {});
            stage.myPlayer = stage.object->AddNew("player")->Add<Character>();
            stage.opPlayer = stage.object->AddNew("opponent")->Add<Character>();
        }
        auto* stages = run.app.resources.Find<Template>("maps/s1")->object->Add<AllModLoader>();
        stages->listMapId = {{0, "first"}, {1, "missing"}, {2, "second"}};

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
        EXPECT_EQ(run.game->mapData->opPlayer, chosen) << "whom the player has chosen wanders along";
        EXPECT_EQ(std::ranges::count(run.game->musicController->listTick, Ref(chosen->object)), 1) << "and dances";
        EXPECT_FALSE(run.app.game.Find("first(Clone)"));
    }
}

}
