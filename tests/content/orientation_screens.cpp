#include "engine/ui/controls.h"
#include "game/ads/ads_manager.h"
#include "game/ads/posters/poster_ads.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/songs/select_tap_area_control_mode.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/rewards/reward_system.h"
#include "game/start/start.h"
#include "tests/content/screens.h"

namespace turnsong {

// ---- rising notes

static void OpenRising(Stage& stage, const char* song) {
    OpenSong(stage.app, song, DifficultMode::normal, GameMode::StoryModeNoteUp);
    stage.Frame();
}

static const ModuleScreens rising{
    {"count-down with rising notes",
     [](Stage& stage) {
         OpenRising(stage, "slowboat");
         stage.RunUntil([&] { return stage.Has<Image>("count-down/go"); });
         stage.Run(0.2);
     }},
    {"song with rising notes",
     [](Stage& stage) {
         OpenRising(stage, "slowboat");
         PlayTo(stage, 20);
     }},
    {"lesson of rising notes",
     [](Stage& stage) {
         OpenRising(stage, "tutorial");
         stage.RunUntil([] { return GameController::THIS->gameState == GameState::PAUSE_TUTORIAL; }, 60);
         stage.Run(0.4);
     }},
};

// ---- songs on a wide screen

static void OpenWide(Stage& stage, int way, double second) {
    TheLevel().tapAreaControlMode = way;
    PlaySong(stage, "slowboat", second, GameMode::FreePlayLandscape);
}

static void PauseWide(Stage& stage) {
    OpenWide(stage, 1, 12);
    stage.Tap("hud/pause");
    stage.Run(0.5);
}

static void LoseWide(Stage& stage) {
    OpenWide(stage, 3, 5);
    stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 120);
    stage.Run(3);
}

static void OfferWideRevival(Stage& stage, bool isFree) {
    LoseWide(stage);
    PlayerDataStore::IsFreeRevivalUsed = !isFree;
    stage.Tap("next");
    stage.Run(0.5);
}

static const ModuleScreens wide{
    {"songs for a wide screen",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickFreePlayLandscape();
         stage.Run(1);
     }},
    {"ways to touch a wide song",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickFreePlayLandscape();
         stage.Run(1);
         stage.Tap("open/play");
         stage.Run(1.3);
     }},
    {"wide song", [](Stage& stage) { OpenWide(stage, 1, 20); }},
    {"wide song at both edges", [](Stage& stage) { OpenWide(stage, 2, 20); }},
    {"wide song in quarters", [](Stage& stage) { OpenWide(stage, 3, 20); }},
    {"count-down of a wide song",
     [](Stage& stage) {
         OpenWide(stage, 2, -100);
         stage.RunUntil([&] { return stage.Has<Image>("count-down/set"); });
         stage.Run(0.2);
     }},
    {"pause of a wide song", PauseWide},
    {"settings of a wide song",
     [](Stage& stage) {
         PauseWide(stage);
         stage.Tap("options");
         stage.Run(0.5);
     }},
    {"testers tools in a wide song",
     [](Stage& stage) {
         PlayerDataStore::IsDebugMode = true;
         OpenWide(stage, 1, 5);
         stage.Tap("handle");
         stage.Run(0.5);
     }},
    {"lost wide song", LoseWide},
    {"free revival in a wide song", [](Stage& stage) { OfferWideRevival(stage, true); }},
    {"revival for an ad in a wide song", [](Stage& stage) { OfferWideRevival(stage, false); }},
    {"poster in a wide song",
     [](Stage& stage) {
         OpenWide(stage, 1, 5);
         PosterAds().Show(AdKind::Rewarded, nullptr);
         stage.Run(0.5);
     }},
    {"advertiser in a wide song",
     [](Stage& stage) {
         OpenWide(stage, 1, 5);
         Instantiate("templates/ads/Away", &stage.game.root);
         stage.Run(0.5);
     }},
    {"gift in a wide song",
     [](Stage& stage) {
         OpenWide(stage, 1, 5);
         stage.app.ads.kinds = {AdKind::Interstitial};
         stage.Run(5);
         AdsManager::ShowAdsThen(true, nullptr);
         stage.Run(0.5);
     }},
    {"reward in a wide song",
     [](Stage& stage) {
         OpenWide(stage, 1, 5);
         RewardData tickets("lantern-ticket", RewardType::GET_ITEM, 10);
         tickets.icon = The<Resources>().Find<Picture>("art/rewards/ticket");
         tickets.description = "Turn the Lantern Wheel with them.";
         RewardSystem::ins->HandleReceivedReward(tickets);
         stage.Run(0.5);
     }},
    {"result of a wide song",
     [](Stage& stage) { ShowResult(stage, GameMode::FreePlayLandscape, "slowboat", GameResultType::WIN); }},
};

}
