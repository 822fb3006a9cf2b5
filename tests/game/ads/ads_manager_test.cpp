#include "game/ads/ads_manager.h"
#include "game/ads/banner_area.h"
#include "game/ads/reward_full_auto_show.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/ui/loading/alpha_loading.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

// A game with nothing but an AdsManager. What its callbacks report is collected in `heard`.
struct Ads : testing::Test {
    Ads() { GameConfig::Reset(); }
    ~Ads() override { BannerArea::heightDevideWidth = 0; }

    Stage stage;
    ScriptedAds& network = stage.app.ads;
    std::string heard;

    void Begin(std::set<AdKind> kinds) {
        network.kinds = std::move(kinds);
        stage.game.root.AddNew("ads")->Add<AdsManager>();
        stage.Run(100);
    }
    Callback<> Hear(const char* word) {
        return {ForEver(), [this, word] { heard += word; }};
    }
    void ShowRewardedAd() { AdsManager::ShowRewardedAd(Hear("earned "), Hear("none "), Hear("left ")); }
    void ShowInterstitial(bool isMain) {
        AdsManager::ShowAdsAndLoading(
            isMain, [this](bool isShown) { heard += isShown ? "shown " : "none "; }, [this] { heard += "over "; });
    }
    std::string Heard() { return std::exchange(heard, ""); }
};

TEST_F(Ads, CallExactlyOneCallbackWhateverTheNetworkReports) {
    using enum AdEvent;
    const struct {
        std::vector<AdEvent> events;
        std::string answer;
    } cases[] = {
        {{Opened, Earned, Closed}, "earned "},
        {{Opened, Closed, Earned}, "earned "}, // the network reports the reward late
        {{Opened, Closed}, "left "},
        {{Failed}, "none "},
        {{Opened, Failed, Closed}, "none "},
        {{Opened, Earned, Failed}, "earned "},
        {{}, "none "}, // the ad never opens
    };
    Begin({AdKind::Rewarded});
    for (const auto& c : cases) {
        ShowRewardedAd();
        for (const AdEvent event : c.events) network.SendEvent(event);
        EXPECT_TRUE(stage.RunUntil([&] { return !heard.empty(); }, 10.1));
        for (const AdEvent event : {Opened, Earned, Closed}) network.SendEvent(event); // too late: this ad is over
        stage.Run(1);
        EXPECT_EQ(Heard(), c.answer);
        EXPECT_EQ(stage.clock.scale, 1);
    }
}

TEST_F(Ads, PauseTheGameWhileOneIsOpen) {
    Begin({AdKind::Rewarded});
    stage.clock.scale = 0.5f;
    ShowRewardedAd();
    network.SendEvent(AdEvent::Opened);
    const double before = stage.clock.game;
    stage.Run(20);
    EXPECT_EQ(stage.clock.game, before);
    EXPECT_EQ(heard, "");
    network.SendEvent(AdEvent::Closed);
    stage.Run(1);
    EXPECT_EQ(stage.clock.scale, 0.5f);
}

TEST_F(Ads, RequestedWhileOneIsOpenAreRefusedWhenItCloses) {
    Begin({AdKind::Rewarded, AdKind::Interstitial});
    ShowRewardedAd();
    ShowRewardedAd();
    ShowInterstitial(true);
    EXPECT_EQ(heard, "");
    network.SendEvent(AdEvent::Earned);
    network.SendEvent(AdEvent::Closed);
    EXPECT_EQ(Heard(), "earned none none ");
    EXPECT_EQ(network.shown.size(), 1u);
    stage.Run(30);
    ShowInterstitial(false);
    EXPECT_EQ(Heard(), "none ") << "the player has just watched an ad";
}

TEST_F(Ads, KeepAMinimumTimeBetweenInterstitials) {
    const struct {
        bool isMain;
        double pause; // seconds since the last ad was closed
        std::string answer;
    } cases[] = {{true, 4.9, "none "}, {true, 5, "shown "}, {false, 59.9, "none "}, {false, 60, "shown "}};
    Begin({AdKind::Interstitial});
    for (const auto& c : cases) {
        stage.Run(100);
        ShowInterstitial(true);
        network.SendEvent(AdEvent::Opened);
        stage.Run(10);
        network.SendEvent(AdEvent::Closed);
        EXPECT_EQ(Heard(), "shown over ");
        stage.Run(c.pause);
        ShowInterstitial(c.isMain);
        EXPECT_EQ(Heard(), c.answer) << c.pause;
        network.SendEvent(AdEvent::Closed);
        heard.clear();
    }
}

TEST_F(Ads, EarnTheRewardWithAnInterstitialIfNoRewardedOneIsLoaded) {
    Begin({AdKind::Interstitial});
    for (const auto& [event, answer] : {std::pair{AdEvent::Closed, "earned "}, {AdEvent::Failed, "none "}}) {
        network.loadedUnitIds.clear();
        ShowRewardedAd(); // the minimum time between interstitials doesn't apply
        EXPECT_EQ(network.loadedUnitIds, (std::vector<std::string>{"offer", "revival"})) << "for the next time";
        network.SendEvent(event);
        EXPECT_EQ(Heard(), answer);
        stage.Run(1);
    }
}

TEST_F(Ads, AreOnlyRewardedOnesAfterThePlayerRemovedAds) {
    network.bannerSize = {320, 50};
    Begin({AdKind::Banner, AdKind::Interstitial, AdKind::Rewarded});
    EXPECT_TRUE(AdsManager::IsBannerDisplayed());
    AdsManager::ins->RemoveAdsSuccess();
    AdsManager::showBannerView(false);
    EXPECT_FALSE(AdsManager::IsBannerDisplayed());
    ShowInterstitial(true);
    EXPECT_EQ(Heard(), "none ");
    ShowRewardedAd();
    EXPECT_EQ(network.shown.back(), AdKind::Rewarded);
    EXPECT_TRUE(GameStatic::isRemoveAds());

    AdsManager::ins->object->DestroyNow();
    network.loadedUnitIds.clear();
    Begin({AdKind::Banner}); // as after a restart
    EXPECT_FALSE(AdsManager::IsBannerDisplayed());
    EXPECT_EQ(network.loadedUnitIds, std::vector<std::string>{"offer"});
}

TEST_F(Ads, CanComeFromAnotherNetwork) {
    GameConfig::IS_FORCE_SHOW_MEDIATION_ADS = 1;
    GameConfig::MEDIATION_ADS_ID = "another";
    Begin({AdKind::Rewarded});
    EXPECT_TRUE(dynamic_cast<SelfMediationAdsManager*>(AdsManager::ins.Get()));
    EXPECT_EQ(stage.game.FindAll<AdsManager>().size(), 1u);
    EXPECT_EQ(network.loadedUnitIds.back(), "another");
    stage.clock.Advance(3600); // this network replaces old ads itself
    ShowRewardedAd();
    EXPECT_EQ(stage.app.analytics.events.back().name, "Ads:Show:rewardBasedVideo:offer");
    network.SendEvent(AdEvent::Earned);
    network.SendEvent(AdEvent::Closed);
    EXPECT_EQ(Heard(), "earned ");

    EXPECT_TRUE(AdsManager::IsRewardedInterstitialAdReady()) << "a rewarded video takes its place";
    AdsManager::ShowRewardedInterstitialAd(Hear("revived "), Hear("none "), Hear("left "));
    network.SendEvent(AdEvent::Earned);
    network.SendEvent(AdEvent::Closed);
    EXPECT_EQ(Heard(), "revived ");
}

TEST_F(Ads, AtTheStartOfTheGameEndBeforeAnotherNetworkTakesOver) {
    GameConfig::IS_FORCE_SHOW_MEDIATION_ADS = 1;
    stage.game.root.AddNew("ads")->Add<AdsManager>()->ShowOpenAd([this](AdEnd) { heard += "over "; });
    stage.Run(1);
    network.SendEvent(AdEvent::Opened);
    network.SendEvent(AdEvent::Closed);
    EXPECT_EQ(heard, "over ");
    EXPECT_FALSE(AlphaLoading::IsShown());
    stage.Run(1);
    EXPECT_TRUE(dynamic_cast<SelfMediationAdsManager*>(AdsManager::ins.Get()));
}

TEST_F(Ads, AnOfferClosesBeforeItsAdAndReportsHowItEnded) {
    using enum AdEvent;
    const struct {
        std::vector<AdEvent> events;
        std::string answer;
    } cases[] = {{{Opened, Earned, Closed}, "earned "}, {{Opened, Closed}, "none "}, {{Failed}, "none "}};
    Begin({AdKind::RewardedInterstitial});
    Object& panel = *stage.game.root.AddNew("offer");
    panel.SetActive(false);
    panel.Add<Label>();
    auto& offer = *panel.Add<RewardFullAutoShow>();
    offer.txtCountDown = panel.Add<TimeCountDown>();
    offer.onAutoRun.Add(&offer, [this] { heard += "earned "; });
    offer.onSkip.Add(&offer, [this] { heard += "none "; });
    for (const auto& c : cases) {
        panel.SetActive(true);
        stage.Run(2.9);
        EXPECT_TRUE(panel.IsActive());
        stage.Run(0.3);
        EXPECT_FALSE(panel.IsActive());
        offer.Skip(); // too late
        EXPECT_EQ(heard, "");
        for (const AdEvent event : c.events) network.SendEvent(event);
        stage.Run(1);
        EXPECT_EQ(Heard(), c.answer);
        EXPECT_FALSE(panel.IsActive());
    }
}

TEST_F(Ads, BannersOfImpossibleSizeTakeNoSpace) {
    const struct {
        Vec2 size;
        float ratio;
    } cases[] = {{{320, 50}, 0.15625f}, {{0, 50}, 0}, {{320, -5}, 0}, {{50, 320}, 0}};
    Begin({AdKind::Banner});
    for (const auto& c : cases) {
        AdsManager::hideBannerView(true);
        network.bannerSize = c.size;
        AdsManager::showBannerView(false);
        EXPECT_EQ(BannerArea::heightDevideWidth, c.ratio);
    }
}

TEST_F(Ads, ShowTheBannerAsSoonAsItIsLoaded) {
    struct SlowNetwork : ScriptedAds {
        Callback<bool> onStrip;
        int requests = 0;

        void Load(AdKind kind, const std::string&, Callback<bool> onLoaded) override {
            if (kind != AdKind::Banner) return;
            onStrip = std::move(onLoaded);
            ++requests;
        }
    } slow;
    slow.bannerSize = {320, 50};
    const Provide<AdProvider> provided(slow);
    Begin({});
    AdsManager::showBannerView(false);
    EXPECT_FALSE(AdsManager::IsBannerDisplayed());
    EXPECT_EQ(slow.requests, 1) << "another request would load it from the beginning";
    slow.kinds = {AdKind::Banner};
    Callback<bool>(slow.onStrip)(true);
    EXPECT_TRUE(AdsManager::IsBannerDisplayed());
}

TEST_F(Ads, BannersPushUpTheControlsAboveThem) {
    Object& canvas = *stage.game.root.AddNew("screen");
    canvas.Add<Canvas>();
    Object& buttons = *canvas.AddNew("buttons");
    auto* edge = buttons.Add<RectArea>();
    edge->anchorMin = {0, 0};
    edge->anchorMax = {1, 0};
    edge->anchoredPosition = {0, 100};
    edge->sizeDelta = {0, 100};
    auto* area = canvas.AddNew("strip")->Add<BannerArea>();
    area->object->Add<RectArea>();
    area->listReposition = {edge, nullptr};
    int changes = 0;
    area->onSizeChanged.Add(ForEver(), [&] { ++changes; });
    stage.Run(0.1);
    BannerArea::heightDevideWidth = 0.15625f;
    stage.Run(0.1);
    EXPECT_EQ(changes, 2) << "once at the start, and once for the banner";
    EXPECT_EQ(area->object->Get<RectArea>()->Size().y, 110);
    canvas.Get<Canvas>()->Place();
    EXPECT_EQ(edge->Local().min.y + buttons.position.y, canvas.Get<Canvas>()->Local().min.y + 110);
    EXPECT_EQ(edge->Size().y, 40) << "its upper edge stays";
}

}
