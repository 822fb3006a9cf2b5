#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(TutorialPause, HoldsTheNotesAlsoBeforeTheMusicBegins) {
    SongRun run({.notes = {{0, 0}, {2, 1}}});
    while (!run.game->isPlaying()) run.Frames(1);
    run.Frames(30);
    const double before = run.game->clock.time;
    EXPECT_LT(before, -0.5);
    run.game->PauseTutorial();
    run.Frames(60);
    run.game->ResumeTutorial();
    run.Frames(15);
    EXPECT_NEAR(run.game->clock.time, before + 0.25, 0.02) << "the clock continues without a jump";
    EXPECT_FALSE(run.game->musicController->IsPlaying());
    run.RunTo(0.1);
    EXPECT_TRUE(run.game->musicController->IsPlaying());
}

TEST(TutorialPause, EndsWhenTheSongSkipsTheNoteThatItWaitsFor) {
    void (GameController::* const ways[])(float) = {&GameController::SkipTime, &GameController::SeekToTime};
    for (const auto way : ways) {
        SongRun run({.notes = {{2, 0}, {20, 0}}});
        run.RunTo(2);
        run.game->PauseTutorial();
        (*run.game.*way)(10);
        run.Frames(60);
        EXPECT_GT(run.game->clock.time, 10.9);
    }
}

TEST(TutorialPause, AWrongPressInItCanEndTheRun) {
    SongRun run({.notes = {{2, 0}}});
    run.RunTo(1.5);
    run.game->healthBar->SetPlayerHealth(1);
    run.game->PauseTutorial();
    run.Press(3);
    run.Frames(1);
    EXPECT_EQ(run.game->gameState, GameState::GAME_OVER);
}

}
