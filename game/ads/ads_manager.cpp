#include "game/ads/ads_manager.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/draw/renderer.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound.h"
#include "game/ads/ad_log.h"
#include "game/ads/ads_data.h"
#include "game/ads/banner_area.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/core/player_data_store.h"
#include "game/services/remote/remote_config.h"
#include "game/ui/loading/stuck_loading_detector.h"
#include <set>

namespace turnsong {

constexpr float pauseAfterRewarded = 5; // seconds without interstitials after a rewarded ad
constexpr float highestBanner = 0.5f;   // height divided by width; a taller banner must be an error of the network

static double Now() { return The<Clock>().Real(); }
static float SecondsSince(double moment) { return float(Now() - moment); }

static std::string NameOf(AdKind kind) { // the name in analytics events
    switch (kind) {
    case AdKind::Banner: return "BannerView";
    case AdKind::Interstitial: return "Interstitial";
    case AdKind::Rewarded: return "rewardBasedVideo";
    case AdKind::RewardedInterstitial: return "rewardedInterstitialAd";
    case AdKind::AppOpen: break;
    }
    return "AppOpen";
}

static float RatioOf(Vec2 banner) {
    const float ratio = banner.x > 0 ? banner.y / banner.x : 0;
    return ratio > 0 && ratio <= highestBanner ? ratio : 0;
}

// ---- startup

void AdsManager::Wake() {
    if (ins && ins->object != object) return object->Destroy();
    ins = this;
    The<Scenes>().Keep(*object);
}

void AdsManager::Start() {
    BannerArea::heightDevideWidth = 0;
    StartRoutine(Begin());
}

Routine AdsManager::Begin() {
    co_yield Until{[] { return !RemoteConfig::ins || RemoteConfig::ins->isLoad; }};
    if (GameConfig::IS_FORCE_SHOW_MEDIATION_ADS >= 1 && !dynamic_cast<SelfMediationAdsManager*>(this)) {
        co_yield Until{[this] { return IsFree(); }}; // the ad at the start of the game may be shown already
        ins = object->Add<SelfMediationAdsManager>();
        Destroy();
        co_return;
    }
    isAdsRemoved = GameStatic::isRemoveAds();
    The<AdProvider>().volume = GameConfig::ADS_VOLUME;
    object->game->onResume.Add(this, [this] {
        screen.OnResume();
        RequestExpired();
    });
    The<Renderer>().onResize.Add(this, [this] {
        if (isShowBanner) BannerArea::heightDevideWidth = RatioOf(BannerSize());
    });
    The<Scenes>().onLoaded.Add(this, [this](const std::string&) {
        if (std::exchange(isBannerDue, false)) showBannerView(true);
    });
    std::set kinds{AdKind::Rewarded};
    if (!isAdsRemoved) kinds.insert({AdKind::Banner, AdKind::Interstitial, RewardedInterstitial()});
    for (const AdKind kind : kinds) Request(kind);
}

void AdsManager::RemoveAdsSuccess() {
    GameStatic::setRemoveAdsFlag(true);
    isAdsRemoved = true;
    hideBannerView(true);
}

// ---- loading ads from the network

void AdsManager::Request(AdKind kind) {
    if (isAdsRemoved && (kind == AdKind::Banner || kind == AdKind::Interstitial)) return;
    if (kind == AdKind::Banner && std::exchange(isBannerLoading, true)) return;
    requestTimes[kind] = The<Clock>().UtcNow();
    const auto hear = [this, kind](bool isLoaded) {
        AdLog::TellLoaded(kind, isLoaded);
        if (!isLoaded) The<Analytics>().Note(FailureEvent(kind));
        if (kind != AdKind::Banner) return;
        isBannerLoading = false;
        if (!std::exchange(isBannerAnswered, true)) showBannerView(true);
    };
    The<AdProvider>().Load(kind, UnitId(kind), {this, hear});
}

void AdsManager::RequestExpired() {
    for (const auto& [kind, time] : requestTimes)
        if (kind != AdKind::Banner && IsExpired(kind)) Request(kind);
}

bool AdsManager::IsExpired(AdKind kind) const {
    const auto found = requestTimes.find(kind);
    return found == requestTimes.end() ||
           The<Clock>().UtcNow() - found->second >= std::chrono::minutes(GameConfig::ADS_EXPIRED_MINUTES);
}

bool AdsManager::IsReady(AdKind kind) const {
    if (isAdsRemoved && kind == AdKind::Interstitial) return false;
    return The<AdProvider>().IsReady(kind) && !IsExpired(kind);
}

const std::string& AdsManager::UnitId(AdKind kind) const { return AdsData::GetInstance()->IdOf(kind); }

std::string AdsManager::FailureEvent(AdKind kind) const { return "Ads:OnAdFailedToLoad:" + NameOf(kind); }

// ---- interstitial ads

void AdsManager::ShowAdsAndLoading(bool isMain, const std::function<void(bool)>& cb,
                                   const std::function<void()>& cbClose) {
    const auto answer = [cb](bool isShown) {
        if (cb) cb(isShown);
    };
    if (ins) ins->ShowInterstitial(isMain, answer, {ForEver(), cbClose});
    else answer(false);
}

void AdsManager::ShowAdsThen(bool isMain, const Callback<>& goOn) {
    ShowAdsAndLoading(
        isMain,
        [goOn](bool isShown) {
            if (!isShown) goOn();
        },
        goOn);
}

bool AdsManager::IsFullScreenAdAllowed(bool isMain) const {
    const float passed = SecondsSince(isMain ? lastTimeShowAdsFullVideo : lastTimeShowAdsFullVideo2);
    const int gap = isMain ? GameConfig::TIME_BETWEEN_TWO_ADS_VIDEO : GameConfig::TIME_BETWEEN_TWO_ADS_VIDEO_2;
    return !isAdsRemoved && passed >= float(gap) && SecondsSince(lastTimeShowAdsReward) >= pauseAfterRewarded &&
           PlayerDataStore::GetPlaySongCount() >= GameConfig::NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS;
}

void AdsManager::ShowInterstitial(bool isMain, const std::function<void(bool)>& cb, const Callback<>& cbClose) {
    if (!IsFree()) return waitingRequests.push_back({this, [cb] { cb(false); }});
    if (!beforeInterstitial || !IsFullScreenAdAllowed(isMain) || !IsReady(AdKind::Interstitial))
        return TryShowInterstitial(isMain, cb, cbClose);
    isAsked = StuckLoadingDetector::isPanelOpen = true;
    beforeInterstitial([=, this] {
        isAsked = StuckLoadingDetector::isPanelOpen = false;
        TryShowInterstitial(isMain, cb, cbClose);
        if (IsFree()) RefuseWaitingRequests();
    });
}

void AdsManager::TryShowInterstitial(bool isMain, const std::function<void(bool)>& cb, const Callback<>& cbClose) {
    if (!IsFullScreenAdAllowed(isMain)) return cb(false);
    if (!IsReady(AdKind::Interstitial)) {
        AdLog::TellNone(AdKind::Interstitial);
        The<Analytics>().Note("Ads:FailedShow:Interstitial");
        Request(AdKind::Interstitial);
        return cb(false);
    }
    if (!isMain) The<Analytics>().Note("Ads:ShowAds:NotMain", 1);
    lastTimeShowAdsFullVideo = lastTimeShowAdsFullVideo2 = Now();
    ShowFullScreen(AdKind::Interstitial, [this, cbClose](AdEnd) {
        DebugLog::Log("FullScreenClose");
        lastTimeShowAdsFullVideo = lastTimeShowAdsFullVideo2 = Now();
        cbClose();
    });
    onInterstitial.Invoke();
    cb(true);
}

// ---- rewarded ads

void AdsManager::ShowRewardedAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip) {
    if (!ins) return onFail();
    DebugLog::Log("ShowRewardedAd");
    ins->ShowRewarded({AdKind::Rewarded, ins->RewardedInterstitial(), AdKind::Interstitial},
                      "Ads:FailedShow:RewardedVideo", onSuccess, onFail, onSkip);
}

void AdsManager::ShowRewardedInterstitialAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip) {
    if (!ins) return onFail();
    ins->ShowRewarded({ins->RewardedInterstitial()}, "Ads:FailedShow:rewardedInterstitialAd", onSuccess, onFail, onSkip);
}

bool AdsManager::IsRewardedInterstitialAdReady() {
    if (!ins) return false;
    if (ins->IsReady(ins->RewardedInterstitial())) return true;
    ins->Request(ins->RewardedInterstitial());
    return false;
}

void AdsManager::ShowRewarded(Kinds kinds, const char* failure, const Callback<>& onSuccess, const Callback<>& onFail,
                              const Callback<>& onSkip) {
    if (!IsFree()) return waitingRequests.push_back(onFail);
    const auto kind = std::ranges::find_if(kinds, [this](AdKind one) { return IsReady(one); });
    for (const AdKind missing : std::set(kinds.begin(), kind))
        if (missing != AdKind::Interstitial) Request(missing); // for the next time
    if (kind == kinds.end()) {
        AdLog::TellNone(*kinds.begin());
        The<Analytics>().Note(failure);
        return onFail();
    }
    if (kind != kinds.begin())
        DebugLog::Log("show {} instead of rewardbase video",
                      *kind == AdKind::Interstitial ? "interstitial" : "reward interstitial");
    lastTimeShowAdsReward = Now();
    ShowFullScreen(*kind, [=, this, isWithoutReward = *kind == AdKind::Interstitial](AdEnd end) {
        lastTimeShowAdsReward = Now();
        if (end == AdEnd::Failed) return onFail();
        if (end == AdEnd::Left && !isWithoutReward) return onSkip();
        lastTimeShowAdsFullVideo = lastTimeShowAdsFullVideo2 = Now();
        onSuccess();
    });
}

// ---- what all full-screen ads share

void AdsManager::ShowFullScreen(AdKind kind, std::function<void(AdEnd)> onEnd) {
    The<Analytics>().Note("Ads:Show:" + NameOf(kind) + ":" + AdsData::GetInstance()->IdOf(kind));
    hideBannerView(true);
    screen.Show(kind, [this, kind, onEnd = std::move(onEnd)](AdEnd end) {
        if (end == AdEnd::Failed) The<Analytics>().Note("Ads:OnAdFailedToShow:" + NameOf(kind));
        if (kind != AdKind::AppOpen) Request(kind);
        showBannerView(true);
        onEnd(end);
        RefuseWaitingRequests();
    });
}

void AdsManager::RefuseWaitingRequests() {
    for (const Callback<>& none : std::exchange(waitingRequests, {})) none();
}

double AdsManager::SecondsSinceLastAd() const {
    return SecondsSince(std::max({lastTimeShowAdsFullVideo, lastTimeShowAdsFullVideo2, lastTimeShowAdsReward}));
}

void AdsManager::ShowOpenAd(const std::function<void(AdEnd)>& onEnd) { ShowFullScreen(AdKind::AppOpen, onEnd); }

// ---- the banner

void AdsManager::showBannerView(bool isInSong) {
    if (!ins || ins->isAdsRemoved) return;
    const bool isSong =
        isInSong && LevelController::ins && The<Scenes>().ActiveName() == LevelController::ins->GetSceneGameName();
    const bool isAllowedInSongs = GameConfig::IS_SHOW_BANNER_IN_GAME >= 1 &&
                                  PlayerDataStore::GetPlaySongCount() >= GameConfig::NUM_LEVEL_SHOW_BANNER_IN_GAME;
    if (!isSong || isAllowedInSongs) return ins->ShowBanner();
    DebugLog::Log("Skip show banner ads in game because of config");
    ins->isBannerDue = true;
}

void AdsManager::ShowBanner() {
    if (isShowBanner || !screen.IsFree()) return;
    AdProvider& provider = The<AdProvider>();
    if (!provider.IsReady(AdKind::Banner)) {
        AdLog::TellNone(AdKind::Banner);
        The<Analytics>().Note("Ads:FailedShow:bannerView");
        return Request(AdKind::Banner);
    }
    isShowBanner = true;
    provider.Show(AdKind::Banner, {this, [](AdEvent event) {
                                       if (event != AdEvent::Tapped) return;
                                       The<Analytics>().Note("Ads:OnAdClicked:BannerView");
                                       onBannerTapped.Invoke();
                                   }});
    DebugLog::Log("Banner size {}x{}", BannerSize().x, BannerSize().y);
    BannerArea::heightDevideWidth = RatioOf(BannerSize());
}

void AdsManager::hideBannerView(bool isForced) {
    const bool staysInSongs = GameConfig::IS_SHOW_BANNER_IN_GAME > 0 ||
                              PlayerDataStore::GetPlaySongCount() >= GameConfig::NUM_LEVEL_SHOW_BANNER_IN_GAME;
    if (ins && (isForced || !staysInSongs)) ins->HideBanner();
}

void AdsManager::HideBanner() {
    DebugLog::Log("hideBannerView");
    isBannerDue = false;
    if (!std::exchange(isShowBanner, false)) return;
    The<AdProvider>().Hide(AdKind::Banner);
    BannerArea::heightDevideWidth = 0;
}

bool AdsManager::IsBannerDisplayed() { return ins && ins->isShowBanner && BannerArea::heightDevideWidth > 0; }
float AdsManager::GetBannerHeight() { return IsBannerDisplayed() ? ins->BannerSize().y : 0; }
Vec2 AdsManager::BannerSize() const { return The<AdProvider>().BannerSize(); }

// ---- the mediation network

const std::string& SelfMediationAdsManager::UnitId(AdKind) const {
    const std::string& remote = GameConfig::MEDIATION_ADS_ID;
    return remote.empty() ? AdsData::GetInstance()->MEDIATION_APP_ID : remote;
}

std::string SelfMediationAdsManager::FailureEvent(AdKind kind) const {
    return AdsManager::FailureEvent(kind) + (kind == AdKind::Banner ? "" : "Mediation");
}

Vec2 SelfMediationAdsManager::BannerSize() const {
    const float width = AdsManager::BannerSize().x;
    return {width, width * 50 / 320};
}

REGISTER(AdsManager)
REGISTER(SelfMediationAdsManager)

}
