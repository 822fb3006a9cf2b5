#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"
#include "game/ui/widgets/rate_popup.h"
#include "tests/content/screens.h"

namespace turnsong {

static const ModuleScreens screens{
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
         DataTransaction::Instance().singer = song->opCharacterIcon; // a singer other than the song's own
         ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
     }},
    {"practised", [](Stage& stage) { ShowResult(stage, GameMode::PracticeFreePlay, "slowboat", GameResultType::WIN); }},
    {"played by itself",
     [](Stage& stage) {
         TheLevel().isBotPlay = true;
         ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
     }},
    {"asks for a rating",
     [](Stage& stage) {
         GameConfig::STORE_URL = "https://store.example";
         ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN);
         while (!stage.Has<Button>("question/shade/dialog/yes")) stage.Find<RatePopup>()->RandomShow(), stage.Frame();
         stage.Run(0.5);
     }},
    {"week clear in winter",
     [](Stage& stage) {
         GameConfig::EVENT_XMAS = 1;
         TheLevel().currentWeek = 1;
         ShowResult(stage, GameMode::StoryMode, "blowitout", GameResultType::WIN);
         stage.Tap("next");
         stage.Run(8);
     }},
    {"end of the story",
     [](Stage& stage) {
         ShowResult(stage, GameMode::StoryMode, "fiveminutes", GameResultType::WIN);
         stage.Tap("next");
         stage.Run(4);
     }},
    {"hub by day",
     [](Stage& stage) {
         LevelController::ins->SetWeekCompleteStatus(GameMode::StoryMode, 3, true);
         OpenHub(stage);
     }},
    {"lesson won",
     [](Stage& stage) {
         PlayerDataStore::IsFirstTutorialPlay = true;
         OpenStory(stage, "tutorial");
         stage.RunUntil([] { return GameController::THIS && GameController::THIS->hasStarted; });
         PlayerDataStore::IsFirstTutorialPlay = true;
         GameController::THIS->EndSong();
         stage.RunUntil([&] { return stage.Has<Label>("victory"); });
         stage.Run(2);
     }},
    {"week clear",
     [](Stage& stage) {
         ShowResult(stage, GameMode::StoryMode, "tutorial", GameResultType::WIN);
         stage.Tap("next");
         stage.Run(4);
     }},
};

}
