#include "game/core/player_data_store.h"
#include "game/modes/food/food_game_controller.h"
#include "game/progression/record/data_transaction.h"
#include "tests/content/screens.h"

namespace turnsong {

static void SitDown(Stage& stage) {
    TheLevel().gameMode = GameMode::Food;
    stage.Load("scenes/GameFood");
    stage.Run(3);
}

static void WinFood(Stage& stage) {
    SitDown(stage);
    stage.Tap("third");
    stage.RunUntil([] { return TheRun().isPlaying(); });
    stage.Run(4);
    TheRun().EndSong();
    stage.Run(0.1);
}

static const ModuleScreens screens{
    {"dinner", SitDown},
    {"dinner with a song",
     [](Stage& stage) {
         SitDown(stage);
         stage.Tap("second");
         stage.RunUntil([] { return TheRun().isPlaying(); });
         PlayTo(stage, TheRun().musicController->currentSong->startTime + 10);
     }},
    {"a food",
     [](Stage& stage) {
         WinFood(stage);
         stage.Run(0.3);
     }},
    {"dinner from the start",
     [](Stage& stage) {
         WinFood(stage);
         stage.Tap("second");
         stage.RunUntil([] { return TheRun().isPlaying(); });
         stage.Tap("hud/pause");
         stage.Run(0.5);
         stage.Tap("dialog/again");
         stage.Run(0.5);
     }},
    {"a bite",
     [](Stage& stage) {
         WinFood(stage);
         stage.Tap("third");
         stage.Run(0.75);
     }},
    {"had enough",
     [](Stage& stage) {
         SitDown(stage);
         stage.Tap("third");
         stage.RunUntil([] { return TheRun().isPlaying(); });
         stage.Run(4);
         TheRun().healthBar->Decrease(999);
         stage.Run(1);
     }},
    {"after dinner",
     [](Stage& stage) {
         DataTransaction::Instance().totalDisk = 3;
         PlayerDataStore::SetHighScoreIfHigher(GameMode::Food, "disk", 5);
         TheLevel().currentScore = 12'345;
         DataTransaction::Instance().matchRecorder = std::make_shared<MatchRecorder>();
         stage.Load("scenes/GameResultFood");
         stage.Run(4);
     }},
};

}
