#include "game/modes/challenge/challenge_game_result.h"
#include "engine/base/register.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/objects/parts.h"
#include "game/flow/banners/banner_ads.h"
#include "game/flow/watch_ad.h"
#include "game/modes/challenge/challenge_controller.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

static ChallengeGameResultController& Scene() {
    return GameResultSceneController::ins->object->Need<ChallengeGameResultController>();
}

// ---- the scene

// A song that was played to its end counts as lost if a goal was missed.
void ChallengeGameResultController::PresentResult() {
    DataTransaction& data = DataTransaction::Instance();
    const auto& task = PlayingChallenge::Instance().achievement;
    const auto& song = data.onFinishedSongActivity;
    std::string goals;
    if (task && data.gameResult == GameResultType::CHALLENGE_BROKEN) {
        goals = task->DescribeBreak(*data.onBrokeChallengeContext->Recorder);
    } else if (task && song) {
        TellAchievements();
        if (!task->Check(*song)) data.gameResult = GameResultType::LOSE;
        goals = task->DescribeFiltersForContext(MatchRecordContext(song->Recorder));
    } else {
        data.gameResult = GameResultType::LOSE; // the scene was opened without playing a challenge
    }
    challengeGameResult->Show(goals);
}

// Reports the run to AchievementEventHandler. That has no effect if the achievements were already checked when the song
// ended.
void ChallengeGameResultController::TellAchievements() const {
    const DataTransaction& data = DataTransaction::Instance();
    const auto& play = data.onFinishedSongActivity->Recorder;
    if (data.IsWin()) GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedGameActivity>(play));
    else GameActivityCenter::Instance().PushActivity(std::make_shared<LostGameActivity>(play));
}

void ChallengeGameResultController::ShowRoadMap() {
    if (!IsLeaving()) challengeController->Show();
}

// ---- the result panel

void ChallengeGameResult::Show(std::string shownGoals) {
    goals = std::move(shownGoals);
    const bool isPassed = DataTransaction::Instance().IsWin();
    Switch(groupWin, isPassed);
    Switch(groupLose, !isPassed);
    const bool isBroken = DataTransaction::Instance().gameResult == GameResultType::CHALLENGE_BROKEN;
    Switch(brokenSign, isBroken);
    Switch(txtScore->object, !isBroken);
    SetupButtons();
    const auto& task = PlayingChallenge::Instance().achievement;
    UiObjectUtils::ShowPicture(*rival, task ? task->songFilter->Icon() : nullptr);
    if (!isPassed) AudioManager2::Instance().StopBGM(); // the game-over panel's music
    object->SetActive(true);
}

Routine ChallengeGameResult::ShowResultRoutine() {
    // By then, the labels have the font of the player's language. ShowAtOnce measures the song's name with it.
    co_yield NextFixedStep();
    ShowAtOnce();
    txtResult->text = goals;
    isResultShown = true;
    Switch(gReading, false);
}

void ChallengeGameResult::SetupButtons() {
    const bool isPassed = DataTransaction::Instance().IsWin();
    const ChallengePtr& played = PlayingChallenge::Instance().challenge;
    for (const auto& other : {btnLeave, btnReplayPractice, btnUnlockAndReplay, btnUnlockByCoinAndNext})
        Switch(other, false);
    Switch(btnNext, isPassed);
    if (isPassed && played && !played->HasNextChallenge()) btnNext->NeedBelow<Label>().text = "Go on";
    Switch(btnReplay, !isPassed && played);
    Switch(btnUnlockAndNext, played && played->HasNextChallenge() && !played->IsGotOver());
}

// ---- buttons

void ChallengeGameResult::OnClickBtnNext() { Scene().ShowRoadMap(); }
void ChallengeGameResult::OnClickBtnReplay() { Scene().OnBtnReplayClick(); }

void ChallengeGameResult::OnClickBtnUnlockAndNext() {
    if (!Scene().IsLeaving()) WatchAdFor({this, [this] { UnlockAndShowRoadMap(); }});
}

void ChallengeGameResult::UnlockAndShowRoadMap() {
    const PlayingChallenge& played = PlayingChallenge::Instance();
    played.achievement->RecordInStorage(played.challenge->id);
    AnalyticsEventHub::ChallengeEvents.OnWatchAdsToGetOver(played.challenge->id, played.achievement->id);
    SetupButtons();
    Scene().ShowRoadMap();
}

REGISTER(ChallengeGameResult)
REGISTER(ChallengeGameResultController)

}
