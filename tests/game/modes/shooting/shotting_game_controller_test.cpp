#include "game/core/player_data_store.h"
#include "tests/game/modes/shooting/shooting_run.h"
#include <gtest/gtest.h>

namespace turnsong {

class Shooting : public testing::Test {
protected:
    explicit Shooting(std::vector<ChartNote> notes = {{3, 2}, {4, 0, 1}, {7, 3}})
        : run({.notes = std::move(notes), .addMode = AddShooting}),
          game(static_cast<ShottingGameController&>(*run.game)) {
        game.mainCamera->size = 5.6f;
        run.RunTo(0.5);
    }

    Object& Sight() { return *game.gun->gunSightTrans; }
    Vec2 At(float share) { return {float(The<Renderer>().Width()) * share, 300}; }

    SongRun run;
    ShottingGameController& game;
};

TEST_F(Shooting, ADragMovesTheSightAndTheBodyLeansAfterIt) {
    run.app.input.Press(1, At(0.3f));
    run.Frames(2);
    EXPECT_EQ(Sight().position.x, 0);
    run.app.input.Move(1, At(0.4f));
    run.Frames(2);
    EXPECT_NEAR(Sight().position.x, 1.12f, 0.001f);
    EXPECT_NEAR(game.gun->gunTrans->rotation.y, -2.8f, 0.01f);

    run.app.input.Press(2, At(0.9f)); // another thumb
    run.Frames(2);
    run.app.input.Release(1);
    run.Frames(2);
    EXPECT_NEAR(Sight().position.x, 1.12f, 0.001f) << "the second thumb takes over from where the sight is";
    run.app.input.Move(2, At(0.1f));
    run.Frames(2);
    EXPECT_NEAR(Sight().position.x, -2.8f, 0.001f);
    EXPECT_NEAR(game.gun->gunTrans->rotation.y, -63, 0.01f);
}

TEST_F(Shooting, TheSightReachesTheOuterLanesInAWideWindow) {
    run.app.renderer.Resize(1280, 720);
    run.Frames(1);
    EXPECT_LT(game.mainCamera->size / 2, 2.37f);
    for (const auto& [key, lane] : {std::pair(Key::Lane6, 2.37f), std::pair(Key::Lane3, -2.37f)}) {
        run.app.input.PressKey(key);
        run.Frames(2);
        EXPECT_NEAR(Sight().position.x, lane, 0.01f);
        run.app.input.ReleaseKey(key);
    }
}

TEST_F(Shooting, AStageCannotReplaceTheLineWithReceptors) {
    const Ref<Object> line = game.rows[0].area;
    ASSERT_TRUE(line);
    Template receptors;
    receptors.object = std::make_unique<Object>("receptors");
    game.ChangeTapArea(receptors);
    EXPECT_TRUE(line);
}

TEST_F(Shooting, ASightThatWaitsHitsEarlyAtAnyFrameRate) {
    for (const double rate : {30, 60, 144}) {
        SongRun slow({.notes = {{3, 2}}, .addMode = AddShooting});
        slow.Frames(int(rate), 1 / rate);
        slow.app.input.PressKey(Key::Lane5);
        while (slow.game->clock.time < 4) slow.Frames(1, 1 / rate);
        EXPECT_EQ(slow.game->coolCount, 1) << rate;
        EXPECT_EQ(slow.game->missCount, 0) << rate;
    }
}

TEST_F(Shooting, MovingTheSightOntoANoteOnTheBeatIsPerfect) {
    run.app.input.PressKey(Key::Lane3);
    while (!run.Note(3) || run.Note(3)->Place().ahead > 0.4f) run.Frames(1);
    run.app.input.PressKey(Key::Lane5); // while the other key is still down
    run.Frames(1);
    EXPECT_EQ(game.perfectCount, 1);
    EXPECT_FALSE(game.gun->IsShootingOn());
}

TEST_F(Shooting, ALongNoteIsHeldUntilTheSightLeavesIt) {
    run.RunTo(3.9);
    run.app.input.PressKey(Key::Lane3);
    run.RunTo(4.7);
    EXPECT_TRUE(run.Note(4)->canTouchLong());
    EXPECT_TRUE(game.gun->IsShootingOn());
    run.app.input.PressKey(Key::Lane6);
    run.Frames(2);
    EXPECT_TRUE(run.Note(4)->isTouchEnded);
    EXPECT_FALSE(game.gun->IsShootingOn());
    EXPECT_EQ(Sight().scale.x, 1);
}

TEST_F(Shooting, ALongNoteEndsWhenTheThumbIsLifted) {
    run.RunTo(3.9);
    run.app.input.PressKey(Key::Lane3);
    run.RunTo(4.3);
    run.app.input.ReleaseKey(Key::Lane3);
    run.Frames(2);
    EXPECT_TRUE(run.Note(4)->isTouchEnded);
    EXPECT_FALSE(game.gun->IsShootingOn());
}

TEST_F(Shooting, StopsWhileASkillPlays) {
    run.RunTo(3.9);
    run.app.input.PressKey(Key::Lane3);
    run.RunTo(4.3);
    EXPECT_TRUE(game.gun->IsShootingOn());
    game.AutoPlay();
    run.Frames(1);
    EXPECT_FALSE(game.gun->IsShootingOn());
    game.StopAutoPlay();
}

TEST_F(Shooting, StopsWhenTheSongIsLost) {
    run.RunTo(3.9);
    run.app.input.PressKey(Key::Lane3);
    run.RunTo(4.3);
    ASSERT_TRUE(game.gun->IsShootingOn());
    game.PreGameOver();
    run.Frames(1);
    EXPECT_FALSE(game.gun->IsShootingOn());
}

TEST_F(Shooting, AnEmptySightCostsNothing) {
    run.app.input.Press(1, At(0.5f));
    run.RunTo(2);
    EXPECT_EQ(game.missCount, 0);
    run.RunTo(9);
    EXPECT_EQ(game.missCount, 2) << "the notes on the outer lanes; the one next to the middle is hit";
    EXPECT_EQ(game.coolCount, 1) << "as early as by a sight that waits on its lane";
}

TEST(ShootingGuns, TheFirstIsChosenIfTheStoredIdIsUnknown) {
    SongRun run({.addMode = AddShooting});
    PlayerDataStore::SetCurrentGunId("gun-2");
    auto& guns = *static_cast<ShottingGameController&>(*run.game).gunsConfig;
    EXPECT_EQ(&guns.Chosen(), guns.listGuns[1].get());
    PlayerDataStore::SetCurrentGunId("../gun-9");
    EXPECT_EQ(&guns.Chosen(), guns.listGuns[0].get());
    EXPECT_TRUE(run.app.log.Has("There is no slingshot ../gun-9"));
}

}
