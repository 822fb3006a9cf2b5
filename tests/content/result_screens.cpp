#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "tests/content/screens.h"

namespace turnsong {

static const ScreensOfRoom screens{
    {"won", [](Stage& stage) { ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN); }},
    {"lost", [](Stage& stage) { ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::LOSE); }},
    {"next song for sale",
     [](Stage& stage) {
         PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, "slowboat", 1);
         GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
         const auto song = LevelController::ins->GetSong("quarter");
         song->unlock = false;
         song->unlockType = SongUnlockType::ALL;
         song->numCoinUnlock = 50;
         LevelController::ins->isSwapCharacter = true; // somebody else has sung
         ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
     }},
    {"week clear",
     [](Stage& stage) {
         ShowResult(stage, GameMode::StoryMode, "tutorial", GameResultType::WIN);
         stage.Tap("next");
         stage.Run(4);
     }},
};

}
