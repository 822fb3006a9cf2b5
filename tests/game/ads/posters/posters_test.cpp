#include "engine/ui/rect_area.h"
#include "game/ads/posters/ad_poster.h"
#include "game/ads/posters/poster_ads.h"
#include "game/core/player_data_store.h"
#include "game/ui/widgets/random_enable.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

struct Posters : testing::Test {
    Posters() { PlayerDataStore::IsDebugMode = false; }
    ~Posters() override { PlayerDataStore::IsDebugMode = false; }

    Stage stage;
    PosterAds ads;
    std::vector<AdEvent> events;

    void Show(AdKind kind) {
        events.clear();
        ads.Show(kind, {ForEver(), [this](AdEvent event) { events.push_back(event); }});
        stage.Run(0.5);
    }
};

TEST_F(Posters, GiveTheRewardWhenTheyAreWatchedToTheEnd) {
    using enum AdEvent;
    stage.clock.scale = 0; // the game is paused while an ad is open
    Show(AdKind::Rewarded);
    stage.Run(4);
    EXPECT_EQ(events, std::vector{Opened});
    stage.Run(1);
    EXPECT_EQ(events, (std::vector{Opened, Earned, Closed}));
    EXPECT_FALSE(stage.Has<AdPoster>());

    Show(AdKind::Rewarded);
    stage.Tap("leave");
    EXPECT_EQ(events, (std::vector{Opened, Closed}));
}

TEST_F(Posters, CoverTheWholeWidthOfAWideWindow) {
    stage.app.renderer.Resize(2100, 900);
    Show(AdKind::Rewarded);
    const Box window = stage.Find<RectArea>("picture/around")->World();
    for (const Ref<Object>& poster : stage.Find<RadomParticles>()->gos) {
        poster->SetActive(true);
        stage.Frame();
        for (const char* part : {"behind", "ground"}) {
            float from = 0, to = 0;
            for (RectArea* area : poster->Child(part)->GetAllBelow<RectArea>()) {
                from = std::min(from, area->World().min.x);
                to = std::max(to, area->World().max.x);
            }
            EXPECT_TRUE(from <= window.min.x && to >= window.max.x) << part << " of " << poster->name;
        }
    }
}

TEST_F(Posters, EndAsATesterChooses) {
    using enum AdEvent;
    const struct {
        const char* button;
        std::vector<AdEvent> events;
    } cases[] = {{"refused", {Failed}},
                 {"earned", {Opened, Earned, Closed}},
                 {"skipped", {Opened, Closed}},
                 {"failed", {Opened, Failed}},
                 {"noanswer", {}},
                 {"shown", {Opened}}};
    EXPECT_FALSE(ads.IsReady(AdKind::Interstitial));
    PlayerDataStore::IsDebugMode = true;
    EXPECT_TRUE(ads.IsReady(AdKind::Interstitial));
    for (const auto& c : cases) {
        Show(AdKind::Interstitial);
        EXPECT_EQ(events, std::vector<AdEvent>());
        stage.Tap(c.button);
        EXPECT_EQ(events, c.events) << c.button;
    }
}

TEST_F(Posters, ATapOnTheBannerPausesTheGameUntilThePlayerReturns) {
    int pauses = 0, returns = 0;
    stage.game.onPause.Add(ForEver(), [&] { ++pauses; });
    stage.game.onResume.Add(ForEver(), [&] { ++returns; });
    Show(AdKind::Banner);
    EXPECT_EQ(ads.BannerSize(), Vec2(540, 85));
    stage.Tap("strip");
    EXPECT_EQ(events, std::vector{AdEvent::Tapped});
    stage.Run(3);
    EXPECT_EQ(pauses, 1);
    EXPECT_EQ(returns, 0);
    EXPECT_EQ(stage.clock.scale, 0);
    stage.Tap("back");
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(stage.clock.scale, 1);
}

}
