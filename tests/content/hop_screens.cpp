#include "game/core/game_config.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/start.h"
#include "tests/content/screens.h"

namespace turnsong {

static void Hop(Stage& stage, const char* song) {
    OpenSong(stage.app, song, DifficultMode::normal, GameMode::PlinkaroFreePlay);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->hasStarted; });
}

static const ModuleScreens screens{
    {"songs to hop through",
     [](Stage& stage) {
         stage.Load("scenes/LevelSelectPlinkaro");
         stage.Run(1);
     }},
    {"stars of all songs",
     [](Stage& stage) {
         stage.Load("scenes/LevelSelectPlinkaro");
         stage.Run(1);
         stage.Tap("your stars");
         stage.Run(0.5);
     }},
    {"before the first hop",
     [](Stage& stage) {
         Hop(stage, "slowboat");
         stage.Run(0.8);
     }},
    {"hopping",
     [](Stage& stage) {
         Hop(stage, "blowitout");
         PlayTo(stage, 20);
     }},
    {"hopping in a wide window",
     [](Stage& stage) {
         stage.app.renderer.Resize(960, 540);
         Hop(stage, "nightshift");
         PlayTo(stage, 20);
     }},
    {"pause of a hop",
     [](Stage& stage) {
         Hop(stage, "slowboat");
         PlayTo(stage, 12);
         stage.Tap("pause");
         stage.Run(0.5);
     }},
};

}
