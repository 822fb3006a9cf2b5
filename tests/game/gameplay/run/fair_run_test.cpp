// Rules that keep players from winning or losing anything by accident.
#include "engine/base/register.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/setting_controller.h"
#include "game/core/storage_registry.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/rules/lucky_item_manager.h"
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

// Players can use music of their own. If its length didn't matter, a few seconds of any sound would win a song.
TEST(FairRun, MusicThatEndsBeforeTheLastNoteEarnsNothing) {
    for (const auto& [seconds, coins] : {std::pair(3, 0), std::pair(12, 5)}) {
        SongRun run({.notes = {{2, 0}, {10, 1}}});
        const auto mine = std::make_shared<Sound>();
        mine->Samples().resize(std::size_t(seconds * mine->rate * mine->channels));
        run.level->customAudioClip = mine;
        run.RunTo(1);
        run.game->WriteMatchResult(GameResultType::WIN);
        EXPECT_EQ(DataTransaction::Instance().coinBonus, coins);
        run.level->AddScore(100, false);
        EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::FreePlay, "s1"), coins ? 100 : 0);
    }
}

// Performance points depend on the length of the song, and players are ranked by them.
TEST(FairRun, LongerMusicEarnsNoMorePerformancePoints) {
    std::vector<int> points;
    for (const int seconds : {12, 600}) {
        SongRun run({.notes = {{2, 0}, {4, 1}}});
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Mo");
        constexpr int rate = 1000;
        run.level->customAudioClip =
            std::make_shared<Sound>(Recording{rate, 1, std::vector<std::int16_t>(std::size_t(seconds * rate))});
        run.RunTo(1);
        run.game->AutoPlay();
        run.RunTo(5);
        run.game->WriteMatchResult(GameResultType::WIN);
        points.push_back(DataTransaction::Instance().playerPP);
    }
    EXPECT_GT(points[0], 0);
    EXPECT_EQ(points[0], points[1]);
}

TEST(FairRun, ASideWithoutNotesIsNotPlayed) {
    SongRun run({.notes = {{1, 0}}, .seconds = 3});
    run.level->isSwapCharacter = true;
    run.Frames(600);
    EXPECT_TRUE(run.app.log.Has("There are no notes for this side"));
    EXPECT_EQ(run.game->musicController->GetCurrentTimePlay(), 0) << "it could be won by waiting";
}

// Counts the lucky stars that are generated.
class StarsOnly : public LuckyItemManager {
public:
    int count = 0;

    bool HandleTouch(Vec2, bool) override { return false; }
    float GetScoreBoost() const override { return 1; }
    bool IsNotLoseHpWhenTouchWrong() const override { return false; }
    bool IsNotLoseHpWhenMissNote() const override { return false; }
    void GenerateLuckyItem(LuckyItemType type) override { count += type == LuckyItemType::LuckyStarItemBoost; }

    FIELDS(StarsOnly, Component)
};
REGISTER(StarsOnly)

TEST(FairRun, BoostsAreUsedUpOnlyByASongThatIsPlayedAndInWhichTheyWork) {
    const struct {
        GameMode mode;
        double leftAt;
        const char* stays; // for each BoostType in turn: 1 if it is kept for another song
        bool isListening = false;
    } cases[] = {{GameMode::FreePlay, 3, "11111"},       {GameMode::FreePlay, 5, "00000"},
                 {GameMode::FreePlay, 5, "11111", true}, {GameMode::CharacterTest, 5, "10010"},
                 {GameMode::TwoZorbel, 5, "10010"},      {GameMode::FreePlayShottingGame, 5, "00010"}};
    for (const auto& [mode, leftAt, stays, isListening] : cases) {
        SongRun run({.notes = {{4, 0}, {7, 0}}});
        const auto* stars = run.game->object->Add<StarsOnly>();
        run.level->gameMode = mode;
        run.level->isBotPlay = isListening;
        for (int i = 0; i < 5; ++i) BoostState::Flag(BoostState::BoostType(i)) = true;
        run.RunTo(leftAt);
        EXPECT_EQ(stars->count, isListening ? 0 : 1);
        EXPECT_FLOAT_EQ(run.game->GetSpeedRate(), 1.6f) << "both speed boosts together";
        run.game->object->DestroyNow();
        std::string left;
        for (int i = 0; i < 5; ++i) left += BoostState::Flag(BoostState::BoostType(i)) ? '1' : '0';
        EXPECT_EQ(left, stays) << NameOf(mode) << " at " << leftAt;
    }
    BoostState::ClearActiveBoosts();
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

TEST(FairRun, TouchesDuringAutoPlayDoNoHarm) {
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

// Wireless headphones delay the sound, and the notes with it. Once they are off, notes that the player was about to
// hear would have passed already, so the song goes back a little.
TEST(FairRun, TakingOffWirelessHeadphonesInAPauseMissesNoNotes) {
    SongRun run({.notes = {{4, 0}, {4.2f, 1}, {4.4f, 2}}});
    SettingController::HasWirelessHeadphones.Set(true);
    SettingController::ApplyToDevice();
    run.game->LoadNoteTimeDelayConfig();
    run.RunTo(4.6);
    run.game->PauseGame();
    const float ahead = run.Note(4)->Place().ahead;
    SettingController::HasWirelessHeadphones.Set(false);
    SettingController::ApplyToDevice();
    run.game->LoadNoteTimeDelayConfig();
    run.Frames(5);
    EXPECT_NEAR(run.Note(4)->Place().ahead, ahead, 0.01f);
    EXPECT_NEAR(run.game->musicController->GetCurrentTimePlay(), 4.2, 0.05);
    EXPECT_EQ(run.game->missCount, 0);
}

}
