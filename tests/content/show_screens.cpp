#include "game/core/player_data_store.h"
#include "game/gameplay/cues/text_game_controller.h"
#include "game/start/simulated_player.h"
#include "tests/content/screens.h"

namespace turnsong {

static void OpenShow(Stage& stage, double second) {
    OpenSong(stage.app, "wideawake", DifficultMode::normal, GameMode::FreePlay);
    PlayTo(stage, second);
}

static const ScreensOfRoom screens{
    {"lantern show", [](Stage& stage) { OpenShow(stage, 12); }},
    {"letters in a song", [](Stage& stage) { OpenShow(stage, 31.5); }},
    {"coffee in a song", [](Stage& stage) { OpenShow(stage, 43); }},
    {"workbench",
     [](Stage& stage) {
         stage.Load("scenes/Workbench");
         stage.Run(0.5);
     }},
    {"testers in a song",
     [](Stage& stage) {
         PlayerDataStore::IsDebugMode = true;
         OpenShow(stage, 5);
         stage.Tap("handle");
         stage.Run(0.5);
     }},
};

}
