#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "tests/content/screens.h"

namespace turnsong {

static const ModuleScreens screens{
    {"free play",
     [](Stage& stage) {
         GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 3;
         LevelController::ins->PrepareListSong();
         stage.Load("scenes/LevelSelect2");
         stage.Run(1);
     }},
    {"free play with help",
     [](Stage& stage) {
         BoostState::isHealthBoostActive = true;
         stage.Load("scenes/LevelSelect2");
         stage.Run(1);
         BoostState::ClearActiveBoosts();
     }},
    {"free play without options",
     [](Stage& stage) {
         stage.app.analytics.SetValue("CSONGOE", "0");
         GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 3;
         LevelController::ins->PrepareListSong();
         stage.Load("scenes/LevelSelect2");
         stage.Run(1);
     }},
    {"no song was found",
     [](Stage& stage) {
         GameConfig::STORE_URL = "https://store.example";
         stage.Load("scenes/LevelSelect2");
         stage.Run(0.5);
         stage.Find<TextField>("search")->Set("nobody");
         stage.Run(0.5);
     }},
    {"no favourites",
     [](Stage& stage) {
         stage.Load("scenes/LevelSelect2");
         stage.Run(0.5);
         stage.Tap("Tab_2");
         stage.Run(0.5);
     }},
    {"no week was found",
     [](Stage& stage) {
         GameConfig::STORE_URL = "https://store.example";
         OpenHub(stage);
         ModeSelectController::ins->OnClickStoryMode();
         stage.Run(0.5);
         stage.Find<TextField>("StoryMode/screen/column/search")->Set("nobody");
         stage.Run(0.5);
     }},
    {"how a song is played",
     [](Stage& stage) {
         stage.Load("scenes/LevelSelect2");
         stage.Run(1);
         stage.Tap("options");
         stage.Run(0.5);
     }},
    {"practice",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickPracticeFreePlay();
         stage.Run(1);
     }},
    {"story",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickStoryMode();
         stage.Run(1);
     }},
};

}
