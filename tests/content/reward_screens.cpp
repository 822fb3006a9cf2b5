#include "engine/ui/scroll.h"
#include "game/ads/ads_manager.h"
#include "game/ads/posters/poster_ads.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"
#include "game/progression/achievements/achievement_collection.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/rewards/reward_system.h"
#include "tests/content/screens.h"

namespace turnsong {

// Opens the hub's page of achievements, some of which are reached.
static void OpenAchievements(Stage& stage) {
    AchievementStorage& storage = StorageRegistry::Instance().GetAchievementStorage();
    for (const char* id : {"first-song", "slowboat", "week-lamp"}) storage.SetCollected(id);
    for (int i = 0; i < 2; ++i) storage.IncreaseCounter("songs-3");
    OpenHub(stage);
    ModeSelectController::ins->ShowPage("Achievements");
    stage.Run(0.5);
}

static const ModuleScreens screens{
    {"daily bonus",
     [](Stage& stage) {
         stage.Load("scenes/ModeSelect5");
         stage.Tap("shelf/gift");
         stage.Run(1);
     }},
    {"wheel",
     [](Stage& stage) {
         PlayerDataStore::SetGachaItemCount("lantern-ticket", 1234);
         stage.Load("scenes/ModeSelect5");
         stage.Run(1.5); // the wheel opens by itself
     }},
    {"something received",
     [](Stage& stage) {
         OpenHub(stage);
         RewardData tickets("lantern-ticket", RewardType::GET_ITEM, 10);
         tickets.icon = The<Resources>().Find<Picture>("art/rewards/ticket");
         tickets.description = "Turn the Lantern Wheel with them.";
         RewardSystem::ins->HandleReceivedReward(tickets);
         stage.Run(0.5);
     }},
    {"a week received",
     [](Stage& stage) {
         OpenHub(stage);
         RewardData week("week", RewardType::UNLOCK_WEEK, 1);
         week.specialRewardId = "lamp";
         RewardSystem::ins->HandleReceivedReward(week);
         stage.Run(0.5);
     }},
    {"music received",
     [](Stage& stage) {
         OpenHub(stage);
         RewardSystem::ins->HandleReceivedReward(RewardData("music", RewardType::UNLOCK_MUSIC_SONG, 1));
         stage.Run(0.5);
     }},
    {"event",
     [](Stage& stage) {
         LevelController::ins->eventService.SelectEvent("masquerade");
         stage.Load("scenes/EventRegular");
         stage.Run(2.5);
     }},
    {"help before a song",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickStoryMode();
         stage.Run(0.5);
         stage.Tap("help");
         stage.Run(0.5);
     }},
    {"poster",
     [](Stage& stage) {
         OpenHub(stage);
         PosterAds().Show(AdKind::Rewarded, nullptr);
         stage.Run(0.5);
     }},
    {"gift before a break",
     [](Stage& stage) {
         OpenHub(stage);
         stage.app.ads.kinds = {AdKind::Interstitial};
         stage.Run(5);
         AdsManager::ShowAdsThen(true, nullptr);
         stage.Run(0.5);
     }},
    {"help after a lost song",
     [](Stage& stage) {
         stage.app.ads.kinds = {AdKind::RewardedInterstitial};
         ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::LOSE);
         stage.Find<GameResultSceneController>()->ShowBoostItemAutoUse(BoostState::GhostTap);
         stage.Run(0.5);
     }},
    {"achievements", OpenAchievements},
    {"more achievements",
     [](Stage& stage) {
         OpenAchievements(stage);
         stage.Find<ScrollView>("Achievements/screen/column/list")->SetPosition({0, 0.55f});
         stage.Run(0.2);
     }},
    {"achievements reached",
     [](Stage& stage) {
         ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN);
         TellAchievements(stage, 5);
     }},
};

}
