#include "engine/ui/scroll.h"
#include "game/core/storage_registry.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/challenge/challenge_achievement_detail.h"
#include "game/progression/record/play_activities.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/start/start.h"
#include "tests/content/screens.h"

namespace turnsong {

static ChallengePtr ChallengeNamed(const std::string& id) {
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    road->StartChallenge(); // links the challenges to each other
    return *std::ranges::find(road->challenges, id, &BaseChallenge::id);
}

static void Choose(const char* id) {
    const ChallengePtr challenge = ChallengeNamed(id);
    PlayingChallenge::Instance().Set(challenge, challenge->challengeAchievements.front());
}

static void OpenMap(Stage& stage) {
    ChallengeStorage& storage = StorageRegistry::Instance().GetChallengeStorage();
    storage.SetGotOver("cast-off", "slowboat-easy");
    storage.SetGotOver("low-tide", "quarter-easy");
    storage.SetGotOverByAds("low-tide", "quarter-easy");
    OpenHub(stage);
    ModeSelectController::ins->OnChallengeMenuClicked();
    stage.Run(0.5);
}

static void ShowTask(Stage& stage, const char* id) {
    OpenHub(stage);
    Object* panel = Instantiate("templates/challenge/Detail", ModeSelectController::ins->object);
    const ChallengePtr challenge = ChallengeNamed(id);
    panel->Get<ChallengeAchievementDetail>()->Show(challenge, challenge->challengeAchievements.front());
    stage.Run(1);
}

static void Play(Stage& stage, const char* id, GameMode way, double until) {
    Choose(id);
    TheLevel().gameModeChallenge = way;
    OpenSong(stage.app, PlayingChallenge::Instance().achievement->GetSong()->id, DifficultMode::normal,
             GameMode::Challenge);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->hasStarted; });
    PlayTo(stage, until);
}

static void ShowResultOf(Stage& stage, const char* id, GameResultType result) {
    Choose(id);
    const auto& task = PlayingChallenge::Instance().achievement;
    if (result == GameResultType::WIN) task->RecordPassedByPlayIn(id);
    const SongPtr song = task->GetSong();
    TheLevel().StartGame(GameMode::Challenge, song->id, false);
    TheLevel().AddScore(12'345, false);
    const auto play = std::make_shared<MatchRecorder>(song->id, song->week, song->weekId, DifficultMode::normal);
    play->accuracy = result == GameResultType::WIN ? 93.75f : 87.25f;
    play->perfectCount = 92;
    play->missCount = result == GameResultType::WIN ? 4 : 15;
    DataTransaction& data = DataTransaction::Instance();
    data.gameResult = result;
    data.coinBonus = result == GameResultType::WIN ? 10 : 0;
    data.onFinishedSongActivity = std::make_shared<FinishedGameActivity>(play);
    data.onBrokeChallengeContext = std::make_shared<MatchActivityData>(play, PlayingChallenge::Instance().challenge);
    stage.Load("scenes/ChallengeGameResult");
    stage.Run(8);
    while (stage.Has<RewardReceivedPopup>()) stage.Find<RewardReceivedPopup>()->Hide(); // rewards of achievements
    stage.Frame();
}

static const ModuleScreens screens{
    {"challenges", OpenMap},
    {"last challenges",
     [](Stage& stage) {
         OpenMap(stage);
         stage.Find<ScrollView>("Challenge/screen/column/map")->SetPosition({0, 1});
         stage.Run(0.2);
     }},
    {"challenges without the hub",
     [](Stage& stage) {
         stage.Load("scenes/Challenge");
         stage.Run(1);
     }},
    {"a task of a challenge", [](Stage& stage) { ShowTask(stage, "storm"); }},
    {"a task with a choice", [](Stage& stage) { ShowTask(stage, "diving-bell"); }},
    {"a challenge", [](Stage& stage) { Play(stage, "clockwork", GameMode::FreePlay, 12); }},
    {"a challenge with rising notes", [](Stage& stage) { Play(stage, "storm", GameMode::FreePlayNoteUp, 12); }},
    {"a challenge to hop", [](Stage& stage) { Play(stage, "storm", GameMode::PlinkaroFreePlay, 12); }},
    {"a challenge with the slingshot", [](Stage& stage) { Play(stage, "sunrise", GameMode::FreePlayShottingGame, 12); }},
    {"pause of a challenge",
     [](Stage& stage) {
         Play(stage, "clockwork", GameMode::FreePlay, 12);
         stage.Tap("pause");
         stage.Run(0.5);
     }},
    {"a challenge with a choice", [](Stage& stage) { Play(stage, "diving-bell", GameMode::FreePlay, 12); }},
    {"challenge solved", [](Stage& stage) { ShowResultOf(stage, "clockwork", GameResultType::WIN); }},
    {"last challenge solved", [](Stage& stage) { ShowResultOf(stage, "sunrise", GameResultType::WIN); }},
    {"challenge lost", [](Stage& stage) { ShowResultOf(stage, "storm", GameResultType::LOSE); }},
    {"challenge with a choice lost", [](Stage& stage) { ShowResultOf(stage, "diving-bell", GameResultType::LOSE); }},
    {"goal broken", [](Stage& stage) { ShowResultOf(stage, "clockwork", GameResultType::CHALLENGE_BROKEN); }},
};

}
