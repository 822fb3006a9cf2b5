// Adverts as a player meets them: for a revival after a lost song, as a break in the hub, as a banner at the lower
// edge, and on coming back to the game.
#include "game/ads/ads_manager.h"
#include "game/ads/app_open_ads_manager.h"
#include "game/ads/posters/poster_ads.h"
#include "game/ads/reward_full_auto_show.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/powerups/lucky_item.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

struct LostSong {
    explicit LostSong(AdProvider& ads) : provided(ads) {
        StartGame(stage.app);
        PlayerDataStore::SetPlayGameCount(1);
        OpenSong(stage.app, "slowboat", DifficultMode::hard);
        Lose();
    }

    Stage stage;
    const Provide<AdProvider> provided;

    bool IsPlaying() const { return GameController::THIS && GameController::THIS->isPlaying(); }
    bool IsShown(const char* panel) {
        const Object* found = stage.game.Find("GameUI")->Child(std::string("panels/") + panel);
        return found && found->IsActiveInTree();
    }
    // Loses the song by touching nothing, and continues to the offer of a revival.
    void Lose() {
        EXPECT_TRUE(stage.RunUntil([this] { return IsPlaying(); }, 60));
        EXPECT_TRUE(stage.RunUntil([this] { return IsShown("game over"); }, 120));
        stage.Run(3);
        stage.Tap("game over/ways/buttons/next");
        EXPECT_TRUE(stage.RunUntil([this] { return IsShown("revival") || IsShown("revival by itself"); }, 10));
        stage.Run(1);
    }
};

TEST(LostSong, IsRevivedForFreeOnceAndThenForAnAdvert) {
    PosterAds ads;
    LostSong song(ads);
    song.stage.Tap("free");
    song.Lose();
    EXPECT_TRUE(song.IsShown("revival by itself"));
    EXPECT_TRUE(song.stage.RunUntil([&] { return song.IsPlaying(); }, 15)) << "the advert should start by itself";
}

TEST(LostSong, OffersTheRevivalAgainIfTheAdvertNeverStarts) {
    ScriptedAds ads;
    ads.kinds = {AdKind::RewardedInterstitial};
    LostSong song(ads);
    song.stage.Tap("free");
    song.Lose();
    song.stage.Tap("watch");
    EXPECT_TRUE(song.stage.RunUntil([] { return CommonPopup::ins->container->IsActive(); }, 10.1));
    song.stage.Run(0.3);
    song.stage.Tap("button 1");
    song.stage.Run(1);
    song.stage.Tap("revival by itself/dialog/no");
    EXPECT_TRUE(song.stage.RunUntil([&] { return song.stage.app.scenes.ActiveName() == "GameResult"; }, 20));
    EXPECT_EQ(PlayerDataStore::GetGachaItemCount("lantern-ticket"), 0) << "a lost song gives no tickets";
}

TEST(LostSong, OffersHelpOnARetry) {
    PosterAds ads;
    LostSong song(ads);
    song.stage.Tap("free");
    EXPECT_TRUE(song.stage.RunUntil([&] { return song.IsPlaying(); }, 60));
    EXPECT_TRUE(song.stage.RunUntil([&] { return song.IsShown("game over"); }, 120));
    song.stage.Run(3);
    song.stage.Tap("game over/ways/buttons/others/again");
    EXPECT_TRUE(song.stage.RunUntil([&] { return song.stage.Has<RewardFullAutoShow>(); }, 20));
    EXPECT_TRUE(song.stage.RunUntil([&] { return song.IsPlaying(); }, 60)) << "after an advert that starts by itself";
    using enum BoostState::BoostType;
    EXPECT_TRUE(BoostState::Flag(Health) || BoostState::Flag(GhostTap) || BoostState::Flag(LuckyStar));
}

TEST(LostSong, OffersHelpBeforePracticeToo) {
    ScriptedAds ads;
    ads.kinds = {AdKind::RewardedInterstitial};
    Stage stage;
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    for (const auto& [mode, button] :
         {std::pair(GameMode::FreePlay, "practice"), {GameMode::PracticeFreePlay, "again"}}) {
        ShowResult(stage, mode, "slowboat", GameResultType::LOSE);
        stage.Tap(button);
        EXPECT_TRUE(stage.RunUntil([&] { return stage.Has<RewardFullAutoShow>(); }, 10)) << button;
    }
}

// The hub, after enough time for an advert break to be due.
struct HubBeforeBreak {
    HubBeforeBreak() {
        ads.kinds = {AdKind::Interstitial};
        StartGame(stage.app);
        PlayerDataStore::SetPlayGameCount(10);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        stage.Load("scenes/ModeSelect5");
        stage.Run(61);
    }

    ScriptedAds ads;
    Stage stage;
    const Provide<AdProvider> provided{ads};
};

TEST(InterstitialAd, FollowsAVisitToTheWardrobe) {
    HubBeforeBreak hub;
    hub.stage.Tap("wardrobe");
    hub.stage.Run(1);
    EXPECT_FALSE(hub.stage.Has<Button>("card/close"));
    hub.stage.Tap("character/screen/column/back");
    EXPECT_TRUE(hub.stage.RunUntil([&] { return hub.stage.Has<Button>("card/close"); }, 5));
}

TEST(InterstitialAd, OpensTheRequestedSceneAfterwards) {
    HubBeforeBreak hub;
    hub.stage.Find<SceneController>()->LoadScene("Home");
    ASSERT_TRUE(hub.stage.RunUntil([&] { return hub.stage.Has<Button>("card/close"); }, 10))
        << "before the break a card should show the next gift";
    hub.stage.Run(1);
    hub.stage.Tap("card/close");
    ASSERT_FALSE(hub.ads.shown.empty());
    hub.ads.SendEvent(AdEvent::Opened);
    hub.stage.Run(5);
    EXPECT_EQ(hub.stage.app.scenes.ActiveName(), "ModeSelect5");
    hub.ads.SendEvent(AdEvent::Closed);
    EXPECT_TRUE(hub.stage.RunUntil([&] { return hub.stage.app.scenes.ActiveName() == "Home"; }, 10));
}

TEST(AdBanner, LiftsTheLowerEdgeOfAPage) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Banner};
    ads.bannerSize = {540, 84.375f};
    Stage stage;
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    stage.Load("scenes/ModeSelect5");
    stage.Find<ModeSelectController>()->ShowPage("StoryMode");
    stage.Run(1);
    const auto* column = stage.Find<RectArea>("StoryMode/screen/column");
    const float besideStrip = column->Size().y;
    AdsManager::hideBannerView(true);
    stage.Run(0.1);
    EXPECT_NEAR(column->Size().y - besideStrip, 100, 1) << "in units of a canvas of 640 by 1138";
}

TEST(AdBanner, LeavesRoomForAWholeResultOnAShortDevice) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Banner};
    ads.bannerSize = {540, 84.375f};
    Stage stage("", {.width = 540, .height = 960});
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
    ASSERT_TRUE(AdsManager::IsBannerDisplayed());
    stage.app.renderer.TakePicture(stage.game);
    const auto lies = [&](const char* name) { return stage.Find<RectArea>(name)->World(); };
    EXPECT_LT(lies("lower edge/buttons").max.y, lies("next songs").min.y)
        << "the buttons must not cover the next songs";
    EXPECT_GT(lies("lower edge/buttons").min.y, lies("ad strip").max.y);
    stage.app.renderer.Resize(540, 1200);
    stage.Run(0.1);
    EXPECT_EQ(stage.Find<RectArea>("screen/result")->object->scale.x, 1)
        << "a long device has room for it at full size";
}

TEST(AdBanner, LeavesRoomForThePauseMenuOfAWideSong) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Banner};
    ads.bannerSize = {960, 85};
    Stage stage;
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlayLandscape);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }, 60));
    stage.Tap("hud/pause");
    stage.Run(1);
    ASSERT_TRUE(AdsManager::IsBannerDisplayed());
    stage.app.renderer.TakePicture(stage.game);
    EXPECT_GT(stage.Find<RectArea>("pause panel/dialog")->World().min.y,
              stage.Find<RectArea>("ad strip")->World().max.y);
}

TEST(AdBanner, LeavesRoomForTheOfferOfHelpOnAShortDevice) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Banner};
    ads.bannerSize = {540, 84.375f};
    Stage stage;
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    OpenHub(stage);
    ModeSelectController::ins->OnClickStoryMode();
    stage.Run(0.5);
    stage.Tap("help");
    stage.Run(0.5);
    ASSERT_TRUE(AdsManager::IsBannerDisplayed());
    stage.app.renderer.TakePicture(stage.game);
    const Box strip = stage.Find<RectArea>("StoryMode/screen/ad strip")->World();
    EXPECT_GT(stage.Find<RectArea>("Boosts(Clone)/shade/dialog/close")->World().min.y, strip.max.y);
}

// Songs have no banner by default, and the advert is shown while the song's scene is still there.
TEST(AdBanner, ComesBackAfterAnAdvertThatFollowsASong) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Banner, AdKind::Interstitial};
    ads.bannerSize = {540, 84.375f};
    Stage stage;
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    PlayerDataStore::SetPlayGameCount(10);
    GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY = 0; // no card before the advert
    for (const char* way : {"home", "result"}) {
        stage.Run(61);
        OpenSong(stage.app, "slowboat", DifficultMode::hard);
        ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }, 60));
        stage.Run(1);
        ASSERT_FALSE(AdsManager::IsBannerDisplayed());
        if (way == std::string("home")) TheRun().GoToHome();
        else TheRun().EndSong();
        ads.shown.clear();
        ASSERT_TRUE(stage.RunUntil([&] { return std::ranges::count(ads.shown, AdKind::Interstitial) > 0; }, 20)) << way;
        ads.SendEvent(AdEvent::Opened);
        ads.SendEvent(AdEvent::Closed);
        ASSERT_TRUE(stage.RunUntil([&] { return !GameController::THIS; }, 10)) << way;
        stage.Run(2);
        EXPECT_TRUE(AdsManager::IsBannerDisplayed()) << way << " " << stage.app.scenes.ActiveName();
    }
}

// ---- leaving the game during a song, and coming back

struct SongWithAdBanner {
    explicit SongWithAdBanner(const char* id = "slowboat", GameMode mode = GameMode::StoryMode) : provided(ads) {
        ads.kinds = {AdKind::Banner, AdKind::AppOpen};
        ads.bannerSize = {540, 84.375f};
        StartGame(stage.app);
        PlayerDataStore::SetPlayGameCount(10);
        PlayerDataStore::SetPlaySongCount(GameConfig::NUM_LEVEL_SHOW_BANNER_IN_GAME);
        SettingController::SetTapAreaPositionSetting(0);
        GameConfig::IS_SHOW_BANNER_IN_GAME = 1;
        OpenSong(stage.app, id, DifficultMode::hard, mode);
        stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }, 60);
        stage.Run(1);
    }
    ScriptedAds ads;
    Stage stage;
    const Provide<AdProvider> provided;

    void LeaveFor(double seconds) {
        stage.game.onPause.Invoke();
        stage.clock.Advance(seconds);
        stage.game.onResume.Invoke();
        stage.Run(0.5);
    }
};

TEST(SongWithAdBanner, HasItsLineAboveTheBanner) {
    SongWithAdBanner song;
    EXPECT_NEAR(GameController::THIS->lines[0].height, -2.62, 0.01);
    AdsManager::hideBannerView(true);
    song.stage.Run(0.1);
    EXPECT_FLOAT_EQ(GameController::THIS->lines[0].height, -4.5f);
}

TEST(SongWithAdBanner, ShowsTheTimeAwayAfterATapOnTheBannerAndGivesOneStar) {
    const struct {
        double seconds;
        const char* text; // null if no message appears
        bool isStar;
    } cases[] = {{9, "9/10s", false}, {10, "10/10s", true}, {20, nullptr, false}};
    SongWithAdBanner song;
    for (const auto& c : cases) {
        song.ads.SendBannerEvent(AdEvent::Tapped);
        song.LeaveFor(c.seconds);
        const bool isTold = CommonPopup::ins->container->IsActive();
        EXPECT_EQ(isTold, c.text != nullptr) << c.seconds;
        if (!isTold) continue;
        EXPECT_NE(CommonPopup::ins->messageText->text.find(c.text), std::string::npos);
        song.stage.Run(0.3);
        song.stage.Tap("button 1");
        EXPECT_TRUE(song.stage.RunUntil([] { return GameController::THIS->isPlaying(); }, 10));
        const auto stars = song.stage.game.FindAll<LuckyItem>();
        EXPECT_EQ(std::ranges::any_of(stars, [](const LuckyItem* star) { return star->IsBesideBar(); }), c.isStar);
    }
}

TEST(SongWithAdBanner, PromisesNoStarInAModeWithoutStars) {
    SongWithAdBanner song("", GameMode::CharacterTest);
    song.ads.SendBannerEvent(AdEvent::Tapped);
    song.LeaveFor(12);
    ASSERT_TRUE(CommonPopup::ins->container->IsActive());
    const std::string& text = CommonPopup::ins->messageText->text;
    EXPECT_EQ(text.find("star"), text.npos) << text;
}

TEST(SongWithAdBanner, CountsDownAgainAfterAnAdvertOnReturn) {
    using namespace std::chrono_literals;
    SongWithAdBanner song;
    AppOpenAdsManager::AppOpen_LoadAds(nullptr);
    song.LeaveFor(std::chrono::duration<double>(3h + 59min).count());
    ASSERT_EQ(song.ads.shown.back(), AdKind::AppOpen);
    song.ads.SendEvent(AdEvent::Opened);
    const double before = GameController::THIS->musicController->GetCurrentTimePlay();
    song.stage.Run(5);
    EXPECT_FLOAT_EQ(GameController::THIS->musicController->GetCurrentTimePlay(), before);
    song.ads.SendEvent(AdEvent::Closed);
    EXPECT_EQ(GameController::THIS->gameState, GameState::PREPARING);

    const auto count = song.ads.shown.size();
    song.LeaveFor(std::chrono::duration<double>(4h).count());
    EXPECT_EQ(song.ads.shown.size(), count) << "an advert that was loaded four hours ago is too old";
}

// The lesson's text continues with the space bar, which no panel covers.
TEST(Lesson, StaysPausedDuringTheQuestionBeforeAnAdvert) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Interstitial, AdKind::Rewarded};
    Stage stage;
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    OpenSong(stage.app, "tutorial", DifficultMode::easy);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }, 60));
    const auto isExplained = [] { return TheRun().gameState == GameState::PAUSE_TUTORIAL; };
    for (int i = 0; i < 40 && !isExplained(); ++i) {
        stage.Tap(Vec2(0.15f, 0.12f)); // where no note is
        stage.Run(0.2);
    }
    ASSERT_TRUE(isExplained());
    stage.Tap("hud/pause");
    stage.Run(0.5);
    stage.Tap("resume");
    for (int i = 0; i < 5; ++i) {
        stage.app.input.PressKey(Key::Space);
        stage.app.input.ReleaseKey(Key::Space);
        stage.Run(0.2);
        EXPECT_FALSE(TheRun().musicController->IsPlaying());
    }
    EXPECT_TRUE(ads.shown.empty()) << "the question should still be open";
}

}
