#pragma once
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/flow/sub_screen.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/achievement_event_handler.h"
#include "game/progression/achievements/challenge.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"

namespace turnsong {

// Name of the scene from which challenges are opened: the current week event's own scene if it has one, otherwise the
// hub.
std::string SceneAboveChallenges();

// Adds a challenge to `Run`, the controller of any game mode. The run reports its progress to the activity bus, and
// receives a ChallengeActivity from ChallengeEventHandler when a goal is missed. The run ends with whichever comes
// first: a missed goal, the end of the song, or a loss without revival. Anything after that is ignored.
template<class Run> class ChallengeRun : public Run, public IGameActivityHandler {
public:
    // Ignores activities of other runs, which may still be pending.
    bool Accepts(const GameActivity& news) const override {
        const auto* play = dynamic_cast<const PlayActivity*>(&news);
        const bool isEnd =
            dynamic_cast<const ChallengeActivity*>(play) || dynamic_cast<const FinishedGameActivity*>(play);
        return isEnd && play->Recorder == this->matchRecorder;
    }

    void Handle(const GameActivity& news) override {
        if (this->IsLeaving()) return;
        if (const auto* broken = dynamic_cast<const ChallengeActivity*>(&news)) {
            DebugLog::Log("Broke Challenge!!!");
            this->PauseGame();
            DataTransaction::Instance().onBrokeChallengeContext =
                std::make_shared<MatchActivityData>(broken->Recorder, broken->Challenge);
            return GoToResultScreen(GameResultType::CHALLENGE_BROKEN);
        }
        GoToResultScreen(GameResultType::WIN);
    }

    void KeepWin() override {
        this->FillMatchRecord();
        KeepFinishedSong();
        WriteMatchResult(GameResultType::WIN);
        const PlayingChallenge& playing = PlayingChallenge::Instance();
        if (playing.challenge && playing.achievement->Check(FinishedGameActivity(this->matchRecorder)))
            playing.achievement->RecordPassedByPlayIn(playing.challenge->id);
        AchievementMemory::Instance().CheckBeforeResult(this->matchRecorder);
    }

    // Only reports the end, as a FinishedGameActivity. The result screen opens when Handle receives it.
    void WinGame() override {
        if (!this->IsLeaving()) this->RecordAndPushFinishedMatch();
    }

    void ShowGameOverScreen() override {
        if (!this->IsLeaving()) Run::ShowGameOverScreen();
    }

    void gameOver() override {
        if (this->IsLeaving()) return;
        this->PushLostMatchActivity();
        KeepFinishedSong();
        this->GameController::gameOver();
    }

    void GoToResultScreen(GameResultType result) override {
        The<Clock>().scale = 1;                                      // it is 0 if the player has paused in the meantime
        if (result != GameResultType::WIN) WriteMatchResult(result); // KeepWin has already written a win
        this->LoadScene(Run::SCENE_CHALLENGE_GAME_RESULT);
    }

    void WriteMatchResult(GameResultType result) override {
        DataTransaction& data = DataTransaction::Instance();
        data.gameResult = result;
        data.singer = nullptr; // may be left from an earlier song
        data.singerName.clear();
        this->GrantCoinBonus(result);
    }

    // Coin skills of singers don't count in challenges.
    int ComputeCoinBonus(GameResultType result) override {
        DataTransaction& data = DataTransaction::Instance();
        data.xCoinTimes = 1;
        const auto& task = PlayingChallenge::Instance().achievement;
        if (result != GameResultType::WIN || !task || !task->Check(*data.onFinishedSongActivity)) return 0;
        const DifficultMode difficulty = TheLevel().gameDifficultMode;
        const int own = TheLevel().GetCurrentSong()->GetCoinBonus(difficulty);
        return own == -1 ? this->GetDefaultCoinReward(difficulty) : own;
    }

    int GetDefaultCoinReward(DifficultMode difficulty) const override {
        switch (difficulty) {
        case DifficultMode::easy: return GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY;
        case DifficultMode::hard: return GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD;
        case DifficultMode::hell: return GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL;
        default: return GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE;
        }
    }

    // ---- leaving: GoToHome leads to the road map, GoToModeSelect to SceneAboveChallenges()

    void GoToModeSelect() {
        if (this->IsLeaving()) return;
        SubScreen.Delete(Run::SCENE_MODE_SELECT()); // otherwise the hub would open the map again
        The<Clock>().scale = 1;                     // it is 0 during a pause
        leadsAboveMap = true;
        this->GoToHome();
    }

protected:
    std::string GetReturnSceneName() const override {
        return leadsAboveMap ? SceneAboveChallenges() : this->SongSceneController::GetReturnSceneName();
    }

    void Start() override {
        Run::Start();
        GameActivityCenter::Instance().Register(*this);
    }

    void Gone() override {
        GameActivityCenter::Instance().Unregister(*this);
        Run::Gone();
    }

    // The game modes count hits and misses in different functions, so this watches the totals.
    void LateStep() override {
        Run::LateStep();
        const bool isSame = this->TotalNote() == reportedNotes && this->score == reportedScore;
        if (isSame || this->IsLeaving()) return;
        reportedNotes = this->TotalNote();
        reportedScore = this->score;
        this->FillMatchRecord();
        GameActivityCenter::Instance().PushActivity(std::make_shared<MatchProgressActivity>(this->matchRecorder));
    }

private:
    void KeepFinishedSong() {
        DataTransaction::Instance().onFinishedSongActivity = std::make_shared<FinishedGameActivity>(this->matchRecorder);
    }

    int reportedNotes = 0, reportedScore = 0;
    bool leadsAboveMap = false;
};

}
