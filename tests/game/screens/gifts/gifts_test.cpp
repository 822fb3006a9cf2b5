#include "game/ads/ads_manager.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/screens/gifts/ad_accumulate_reward_controller.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

struct Gifts : testing::Test {
    explicit Gifts(int width = 540, int height = 960) : stage("", {.width = width, .height = height}) {
        GameConfig::Reset();
        stage.app.ads.kinds = {AdKind::Interstitial};
        Object& object = *stage.game.root.AddNew("ads");
        object.Add<AdsManager>();
        object.Add<AdAccumulateRewardController>()->listRewardData =
            stage.app.resources.Find<ListRewardData>("rewards/collections/ad_accumulate_reward");
        stage.Run(10);
    }

    Stage stage;

    void ShowInterstitial() {
        AdsManager::ShowAdsThen(true, nullptr);
        stage.Run(0.1);
    }
    void EndAd() {
        stage.app.ads.SendEvent(AdEvent::Closed);
        stage.Run(10);
    }
    int LitBoxes() {
        int lit = 0;
        for (const CheckBoxAnimation* box : stage.game.FindAll<CheckBoxAnimation>()) lit += box->isEnable;
        return lit;
    }
};

TEST_F(Gifts, ComeAfterFiveInterstitials) {
    for (int i = 0; i < 5; ++i) {
        ShowInterstitial();
        EXPECT_EQ(LitBoxes(), i);
        EXPECT_EQ(int(stage.app.ads.shown.size()), i) << "the card with the progress comes before the ad";
        stage.Tap("close");
        EndAd();
    }
    const int coins = PlayerDataStore::GetCoins();
    ShowInterstitial();
    EXPECT_EQ(LitBoxes(), 4);
    stage.Tap("close");
    EXPECT_EQ(stage.app.ads.shown.size(), 5u) << "the ad waits until the gift was shown";
    stage.Run(2);
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 20);
    EXPECT_EQ(LitBoxes(), 0);
    EXPECT_NE(stage.Find<Label>("today")->text.find("1/7"), std::string::npos);
    stage.Find<AdAccumulateRewardPopup>()->Hide();
    EXPECT_EQ(stage.app.ads.shown.size(), 6u);
    EXPECT_EQ(PlayerDataStore::GetAdAccumulateAdCount(), 1);
}

TEST_F(Gifts, TheNumberOfStepsIsClamped) {
    GameConfig::NUM_AD_ACCUMULATE_PER_REWARD = 99;
    PlayerDataStore::SetAdAccumulateAdCount(1000);
    ShowInterstitial();
    EXPECT_EQ(LitBoxes(), 6);
    GameConfig::NUM_AD_ACCUMULATE_PER_REWARD = 0;
    PlayerDataStore::SetAdAccumulateAdCount(-3);
    EXPECT_EQ(AdAccumulateRewardController::StepsToGift(), 1);
    EXPECT_EQ(AdAccumulateRewardController::StepsDone(), 0);
}

TEST_F(Gifts, ShowNoPopupOnceTheDailyLimitIsReached) {
    PlayerDataStore::SetAdAccumulateRewardsToday(7);
    ShowInterstitial();
    EXPECT_EQ(stage.app.ads.shown.size(), 1u);
    EndAd();
    stage.clock.Advance(24 * 60 * 60);
    ShowInterstitial();
    EXPECT_EQ(stage.app.ads.shown.size(), 1u) << "the next day's card comes first";
}

TEST_F(Gifts, AreCountedFromZeroOnALaterDayOnly) {
    const struct {
        int days; // days since the count last began at zero; negative if the clock was set back
        int left;
    } cases[] = {{0, 3}, {-2, 3}, {1, 0}};
    for (const auto& [days, left] : cases) {
        PlayerDataStore::SetAdAccumulateResetDate(GameClock::Now() - std::chrono::days(days));
        PlayerDataStore::SetAdAccumulateRewardsToday(3);
        stage.game.root.AddNew("next start")->Add<AdAccumulateRewardController>();
        stage.Run(0.1);
        EXPECT_EQ(PlayerDataStore::GetAdAccumulateRewardsToday(), left) << days;
    }
}

TEST_F(Gifts, ComeOnTheNextDayAlsoIfTheClockWasOnceAYearAhead) {
    PlayerDataStore::SetAdAccumulateResetDate(GameClock::Now() + std::chrono::days(365));
    PlayerDataStore::SetAdAccumulateRewardsToday(3);
    for (const int left : {3, 0}) {
        stage.game.root.AddNew("next start")->Add<AdAccumulateRewardController>();
        stage.Run(0.1);
        EXPECT_EQ(PlayerDataStore::GetAdAccumulateRewardsToday(), left);
        stage.clock.Advance(24 * 60 * 60);
    }
}

struct GiftsOnAWideScreen : Gifts {
    GiftsOnAWideScreen() : Gifts(1000, 600) {}
};

TEST_F(GiftsOnAWideScreen, HaveAPopupOfTheirOwn) {
    ShowInterstitial();
    stage.Run(0.5);
    stage.Tap("close");
    EXPECT_EQ(stage.app.ads.shown.size(), 1u);
}

}
