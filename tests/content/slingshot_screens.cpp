#include "game/catalogue/level_controller.h"
#include "game/flow/mode_select_controller.h"
#include "game/modes/shooting/shotting_game_controller.h"
#include "game/start/start.h"
#include "tests/content/screens.h"

namespace turnsong {

// Plays until this second of the song, and always aims at the next note.
static void ShootTo(Stage& stage, double second) {
    static constexpr Key keys[] = {Key::Lane3, Key::Lane4, Key::Lane5, Key::Lane6};
    int lane = -1;
    while (TheRun().clock.time < second) {
        for (const auto& note : TheRun().boxes) {
            if (!note || note->isOpponent || note->isTouchEnded || note->isTriggerMissed) continue;
            if (lane >= 0 && lane != note->lane) stage.app.input.ReleaseKey(keys[lane]);
            if (std::exchange(lane, note->lane) != note->lane) stage.app.input.PressKey(keys[lane]);
            break;
        }
        stage.Frame();
    }
}

static void OpenList(Stage& stage) {
    OpenHub(stage);
    stage.Find<ModeSelectController>()->OnClickFreePlayShottingGame();
    stage.Run(1);
}

static const ModuleScreens screens{
    {"before the first shot",
     [](Stage& stage) {
         OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlayShottingGame);
         stage.RunUntil([] { return GameController::THIS && GameController::THIS->hasStarted; });
         stage.Run(0.8);
     }},
    {"slingshot",
     [](Stage& stage) {
         OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlayShottingGame);
         stage.Frame();
         ShootTo(stage, 24.4);
     }},
    {"songs for the slingshot", [](Stage& stage) { OpenList(stage); }},
    {"slingshots",
     [](Stage& stage) {
         OpenList(stage);
         stage.Tap("slingshots");
         stage.Run(0.5);
         stage.Tap("next");
         stage.Run(0.5);
     }},
    {"things to hold",
     [](Stage& stage) {
         OpenList(stage);
         stage.Tap("column/hand");
         stage.Run(0.5);
         stage.Tap("umbrella cell");
         stage.Run(0.5);
     }},
};

}
