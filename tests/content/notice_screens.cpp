#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/banner_ads.h"
#include "game/flow/banners/cloud_ads_banner_controller.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/notices/notice_new_version_controller.h"
#include "game/flow/notices/version_notices.h"
#include "tests/content/screens.h"

namespace turnsong {

namespace {

void OpenHome(Stage& stage) {
    StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
    stage.Load("scenes/Home");
    stage.Run(1.2);
}

std::shared_ptr<Picture> Face() { return TheLevel().GetSong("blowitout")->opCharacterIcon; }

// Shows a banner as if its picture had been downloaded.
void ShowBanner(Stage& stage, CloudAdsBannerItemController& place, CloudAdsBanner banner, int count = 1) {
    banner.Id = "a";
    place.Show(std::vector(std::size_t(count), banner));
    place.iconLoader->object->SetActive(true);
    Switch(place.iconLoader->standIn, false);
    place.iconLoader->image->picture = Face();
    place.iconLoader->image->isVisible = true;
    stage.Run(0.5);
}

void ShowOlder(const char* place, const char* week = "") {
    BannerMemory::Instance().listBanner = {{{.gameId = "Android",
                                             .adsId = place,
                                             .url = "http://a",
                                             .text = "Marl's boat is slow. Drizzle pushes.",
                                             .week = week}}};
}

}

static const ModuleScreens screens{
    {"first screen with banners",
     [](Stage& stage) {
         OpenHome(stage);
         const auto& places = *stage.Find<CloudAdsBannerController>();
         ShowBanner(stage, *places.homeAdsBanner, {.Content = "Drizzle is here!\nSing Rough Crossing"}, 2);
         ShowBanner(stage, *places.supportAdsBanner, {.Content = "Marl's boat is slow. Drizzle pushes."}, 2);
     }},
    {"large banner",
     [](Stage& stage) {
         OpenHome(stage);
         ShowBanner(stage, *stage.Find<CloudAdsBannerController>()->fullScreenAdsBanner,
                    {.Content = "Drizzle is here!\nSing Rough Crossing"});
     }},
    {"banner for an update",
     [](Stage& stage) {
         OpenHome(stage);
         ShowBanner(stage, *stage.Find<CloudAdsBannerController>()->forceUpdateBanner,
                    {.Content = "There is a new version", .GameVersion = "6", .PackageId = "turnsong"});
     }},
    {"older banner on the first screen",
     [](Stage& stage) {
         ShowOlder("home-fullscreen");
         OpenHome(stage);
     }},
    {"older banner after a song",
     [](Stage& stage) {
         ShowOlder("week", "Marl");
         ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN);
     }},
    {"older banner behind the last week",
     [](Stage& stage) {
         ShowOlder("week", "Drizzle");
         OpenFromHub(stage, "story");
         stage.Tap("before");
         stage.Run(1);
     }},
    {"notice of an event",
     [](Stage& stage) {
         OpenHub(stage);
         stage.Tap("board/before");
         stage.Run(0.2);
     }},
    {"notice of a new version",
     [](Stage& stage) {
         OpenHub(stage);
         GameConfig::WEEK_ID_HAS_NEW_VERSION = "lamp";
         NoticeNewVersionController::CheckAndShowNewGameVersionPopup(TheLevel().GetSong("quarter"), "http://a", {});
         stage.Run(0.5);
     }},
    {"word to the makers",
     [](Stage& stage) {
         OpenHub(stage);
         stage.Find<NoticeContactAdmin>()->bg->SetActive(true);
         stage.Run(0.2);
     }},
    {"update that must be made",
     [](Stage& stage) {
         GameConfig::IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK = 1;
         GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = -2;
         OpenHub(stage);
     }},
};

}
