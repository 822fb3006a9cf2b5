#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/modes/challenge/challenge_game_controller.h"
#include "game/modes/challenge/challenge_game_live_update.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

template<class Controller> static GameController* AddChallenge(Object& scene) {
    scene.Add<ChallengeEventHandler>();
    scene.AddNew("goals")->Add<ChallengeGameLiveUpdate>()->txtChallengeGameInformation =
        scene.AddNew("text")->Add<Label>();
    return scene.Add<Controller>();
}

// A song with six notes, and a task with two goals: fewer than 3 misses, and more than 2 PERFECT.
class AChallenge : public testing::Test {
protected:
    AChallenge()
        : run({.notes = {{2, 0}, {3, 0}, {4, 0}, {5, 0}, {6, 0}, {7, 0}},
               .seconds = 9,
               .addMode = AddChallenge<ChallengeGameController>}) {
        const auto missed = std::make_shared<MissFilter>();
        missed->totalMiss = 3;
        const auto perfect = std::make_shared<PerfectFilter>();
        perfect->perfect = 2;
        perfect->compareModes = CompareMode::MORE_THAN;
        const auto task = std::make_shared<ChallengeAchievement>();
        task->id = "task";
        task->songFilter = std::make_shared<SongFilter>();
        task->filters = {missed, perfect};
        const auto challenge = std::make_shared<BaseChallenge>();
        challenge->id = "stop";
        challenge->challengeAchievements = {task};
        PlayingChallenge::Instance().Set(challenge, task);
        run.level->gameMode = GameMode::Challenge;
        const auto result = std::make_shared<Template>();
        result->object = std::make_unique<Object>("result");
        run.app.resources.Add("scenes/ChallengeGameResult", result);
        run.RunTo(0.2);
    }

    // Plays until the song is over. Touches the notes that begin at the time `first` or later.
    void Sing(float first, float late = 0) {
        for (float note = 2; note <= 7; ++note) {
            run.RunTo(note + late + run.game->GetBoxTimeOffset());
            if (note < first) continue;
            run.Press(0);
            run.Frames(3);
            run.Release(0);
        }
        ASSERT_TRUE(FramesUntilEnd(300));
    }
    bool FramesUntilEnd(int most) {
        while (most-- > 0 && !run.game->IsLeaving()) run.Frames(1);
        return run.game->IsLeaving();
    }
    std::string Goals() { return run.app.game.Find<Label>()->text; }
    bool IsSolved() { return StorageRegistry::Instance().GetChallengeStorage().IsGotOver("stop", "task"); }
    static DataTransaction& Result() { return DataTransaction::Instance(); }

    SongRun run;
};

TEST_F(AChallenge, EndsWithTheMissThatBreaksAGoal) {
    EXPECT_EQ(Goals(), "<color=#00FF00>Miss < 3: 0</color>\n<color=#FF0000>Perfect > 2: 0</color>");
    run.RunTo(3.9);
    EXPECT_EQ(Goals(), "<color=#00FF00>Miss < 3: 2</color>\n<color=#FF0000>Perfect > 2: 0</color>");
    EXPECT_FALSE(run.game->IsLeaving());
    ASSERT_TRUE(FramesUntilEnd(120));
    EXPECT_EQ(Result().gameResult, GameResultType::CHALLENGE_BROKEN);
    EXPECT_EQ(Goals(), "<color=#FF0000>Miss < 3: 3</color>\n<color=#FF0000>Perfect > 2: 0</color>");
    EXPECT_EQ(Result().onBrokeChallengeContext->Recorder->missCount, 3);

    run.game->WinGame(); // too late: the run has ended already
    run.game->gameOver();
    run.Frames(2);
    EXPECT_EQ(Result().gameResult, GameResultType::CHALLENGE_BROKEN);
    EXPECT_EQ(Result().coinBonus, 0);
    EXPECT_EQ(run.level->currentScore, 0);
    EXPECT_FALSE(IsSolved());
}

TEST_F(AChallenge, EndsAlsoWhenThePlayerPausesAtOnce) {
    while (run.game->missCount < 3) run.Frames(1);
    run.game->PauseGame();
    The<Clock>().scale = 0;
    run.Frames(60);
    EXPECT_EQ(run.app.scenes.ActiveName(), "ChallengeGameResult");
}

TEST_F(AChallenge, PaysByDifficultyWhenItIsSolved) {
    run.level->gameDifficultMode = DifficultMode::hard;
    Sing(4);
    EXPECT_EQ(Result().gameResult, GameResultType::WIN);
    EXPECT_TRUE(Result().onFinishedSongActivity->Recorder->isWin);
    EXPECT_EQ(Result().coinBonus, 15);
    EXPECT_TRUE(IsSolved());
    EXPECT_EQ(PlinkaroChallengeGameController().GetDefaultCoinReward(DifficultMode::hard), 10);
}

TEST_F(AChallenge, IsSolvedAndPaidBeforeTheClosingAnimation) {
    run.game->mapData->listEndAnimation = {run.game->object->AddNew("farewell")};
    run.game->perfectCount = 3;
    const int coins = PlayerDataStore::GetCoins();
    run.game->EndSong();
    EXPECT_TRUE(IsSolved()) << "saved at once, in case the game is closed during the animation";
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 10);
    EXPECT_FALSE(run.game->IsLeaving());
    run.game->FinishSongAndWin();
    ASSERT_TRUE(FramesUntilEnd(9));
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 10) << "paid only once";
}

TEST_F(AChallenge, PaysNothingForAWholeSongWithAGoalMissed) {
    Sing(4, 0.1f);
    EXPECT_EQ(Result().gameResult, GameResultType::WIN) << "the song is won, and the result scene judges the goals";
    EXPECT_EQ(run.game->perfectCount, 0);
    EXPECT_EQ(Result().coinBonus, 0);
    EXPECT_FALSE(IsSolved());
}

TEST_F(AChallenge, IgnoresActivitiesOfOtherRuns) {
    const auto other = std::make_shared<MatchRecorder>();
    other->missCount = 9;
    GameActivityCenter& bus = GameActivityCenter::Instance();
    bus.PushActivity(std::make_shared<FinishedGameActivity>(other));
    bus.PushActivity(std::make_shared<ChallengeActivity>(PlayingChallenge::Instance().challenge, other));
    bus.PushActivity(std::make_shared<MatchProgressActivity>(other));
    run.Frames(4);
    EXPECT_FALSE(run.game->IsLeaving());
    EXPECT_TRUE(Goals().starts_with("<color=#00FF00>Miss < 3: 0")) << Goals();
}

TEST_F(AChallenge, DoesNotShowTheSingerOfAnEarlierSong) {
    Result().singer = std::make_shared<Picture>();
    Result().singerName = "Volute";
    run.game->gameOver();
    EXPECT_EQ(Result().singer, nullptr);
    EXPECT_EQ(Result().singerName, "");
}

TEST_F(AChallenge, IsNotSolvedIfTheRunIsLost) {
    run.game->gameOver();
    EXPECT_EQ(Result().gameResult, GameResultType::LOSE);
    EXPECT_FALSE(Result().onFinishedSongActivity->Recorder->isWin);
    EXPECT_EQ(Result().coinBonus, 0);
    run.Frames(3);
    EXPECT_FALSE(IsSolved());
}

}
