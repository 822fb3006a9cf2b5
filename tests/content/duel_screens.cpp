#include "game/catalogue/level_controller.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/duel/duel_score_board.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/play_activities.h"
#include "game/start/start.h"
#include "tests/content/screens.h"

namespace turnsong {

static void OpenDuels(Stage& stage) {
    OpenHub(stage);
    ModeSelectController::ins->OnClickFreePlayTwoZorbel();
    stage.Run(0.5);
}

static void ShowResultOfDuel(Stage& stage, int hitsOfSecond) {
    LevelController::ins->StartGame(GameMode::TwoZorbel, "slowboat", false);
    const SongPtr song = LevelController::ins->GetCurrentSong();
    const auto board = std::make_shared<DuelScoreBoard>();
    board->firstPlayer.shortName = "P1";
    board->secondPlayer.shortName = "P2";
    board->firstPlayer.icon = song->myCharacterIcon;
    board->secondPlayer.icon = song->opCharacterIcon;
    for (int i = 0; i < 120; ++i) board->firstPlayer.RegisterHit(BonusState(i % 4));
    for (int i = 0; i < hitsOfSecond; ++i) board->secondPlayer.RegisterHit(BonusState(i % 4));
    DataTransaction::Instance().twoZorbelGamePlay = board;
    stage.Load("scenes/TwoZorbelGameResult");
    stage.Run(3);
}

// Clears the week that unlocks duels, with a few misses.
static void ClearFirstWeek(Stage& stage) {
    ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN);
    const int week = UnlockableMode::Of(GameMode::TwoZorbel).UnlockWeek();
    const SongPtr last = TheLevel().GetWeekSong(week).back();
    const auto play = std::make_shared<MatchRecorder>(last->id, week, last->weekId, DifficultMode::normal);
    play->SetGameMode(GameMode::StoryMode);
    play->missCount = 3;
    play->isClearWeek = true;
    GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedGameActivity>(play));
    stage.Run(1.5);
}

static const ModuleScreens screens{
    {"duel opens", ClearFirstWeek},
    {"duel songs", OpenDuels},
    {"duel sides",
     [](Stage& stage) {
         OpenDuels(stage);
         stage.Tap("open/play");
         stage.Run(0.5);
     }},
    {"duel begins", [](Stage& stage) { PlaySong(stage, "slowboat", 1, GameMode::TwoZorbel); }},
    {"duel", [](Stage& stage) { PlaySong(stage, "slowboat", 60, GameMode::TwoZorbel); }},
    {"duel of the upper player",
     [](Stage& stage) {
         LevelController::ins->isSelectPlayer1 = false;
         PlaySong(stage, "slowboat", 9.4, GameMode::TwoZorbel);
     }},
    {"duel won", [](Stage& stage) { ShowResultOfDuel(stage, 90); }},
    {"achievements reached in a duel",
     [](Stage& stage) {
         ShowResultOfDuel(stage, 90);
         TellAchievements(stage, 4);
     }},
    {"duel without a winner", [](Stage& stage) { ShowResultOfDuel(stage, 120); }},
};

}
