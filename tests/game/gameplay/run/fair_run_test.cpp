// Nothing is won by accident, and nothing lost.
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/progression/record/data_transaction.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(FairRun, APartOfASongEarnsNothing) {
    SongRun run({.notes = {{4, 0}}});
    run.RunTo(1);
    const auto earn = [&] {
        run.game->WriteMatchResult(GameResultType::WIN);
        return DataTransaction::Instance().coinBonus;
    };
    EXPECT_EQ(earn(), 5);
    run.level->startTimeCustom = 1;
    EXPECT_EQ(earn(), 0);
}

TEST(FairRun, OtherMusicSetsNoRecord) {
    SongRun run({.notes = {{4, 0}}});
    run.AddSong("s2", {{1, 0}});
    run.app.settings.SetText("SONG-InUseCharacter", "s2");
    run.level->ReplaySong();
    EXPECT_FALSE(run.level->isOtherMusic);
    run.level->isOtherMusic = true;
    run.level->AddScore(100, true);
    EXPECT_EQ(run.level->currentScore, 100);
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::FreePlay, "s1"), 0);
    run.level->isOtherMusic = false;
    run.level->AddScore(100, true);
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::FreePlay, "s1"), 100);
}

TEST(FairRun, WhoTouchesAlongWhileNotesPlayThemselvesDoesNoHarm) {
    SongRun run({.notes = {{4, 0}, {5, 1, 1}, {7, 2}}});
    run.RunTo(3);
    run.game->AutoPlay();
    for (int i = 0; run.game->clock.time < 8; ++i) {
        run.Press(i % 4);
        run.Frames(5);
        run.Release(i % 4);
        run.Frames(5);
    }
    run.game->StopAutoPlay();
    EXPECT_EQ(run.game->missCount, 0);
    EXPECT_EQ(run.game->perfectCount, 3);
}

TEST(FairRun, NotesFollowTheLineAndTheDelayWhileTheSongIsPaused) {
    SongRun run({.notes = {{4, 0}}});
    run.RunTo(3.6);
    run.game->PauseGame();
    const float ahead = run.Note(4)->Place().ahead;
    SettingController::SetTapAreaPositionSetting(2);
    run.game->LoadTapAreaPositionConfig();
    run.game->UpdateTapAreaPosition(0.5f);
    EXPECT_NEAR(run.Note(4)->Place().ahead, ahead, 0.001f);
    SettingController::SetTimeNoteDelay(100, "");
    run.game->LoadNoteTimeDelayConfig();
    EXPECT_NEAR(run.Note(4)->Place().ahead, ahead + 0.1f * run.game->boxSpeed, 0.01f);
}

}
