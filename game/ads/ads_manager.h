#pragma once
#include "engine/base/clock.h"
#include "engine/scene/component.h"
#include "game/ads/ad_screen.h"
#include <functional>
#include <map>

namespace turnsong {
using namespace engine;

// Shows interstitial ads between parts of the game, rewarded ads, and the banner at the lower edge. Only one ad at a
// time covers the screen. If others are requested in the meantime, these requests fail when it is over.
class AdsManager : public Component {
public:
    static inline Ref<AdsManager> ins; // null if there are no ads

    // Shows an interstitial if the last ad was long enough ago. Calls `cb` with whether one is shown, and `cbClose`
    // when it is over. With isMain the required gap is shorter.
    static void ShowAdsAndLoading(bool isMain, const std::function<void(bool)>& cb,
                                  const std::function<void()>& cbClose);
    static void ShowAdsThen(bool isMain, const Callback<>& goOn); // calls goOn after the ad, or if there is none

    // Shows a rewarded ad and calls one of the three: onSuccess if the player earned the reward, onFail if there is no
    // ad, or onSkip if the player left early.
    static void ShowRewardedAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip);
    static void ShowRewardedInterstitialAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip);
    static bool IsRewardedInterstitialAdReady();

    static void showBannerView(bool isInSong);
    static void hideBannerView(bool isForced);
    static bool IsBannerDisplayed();
    static float GetBannerHeight(); // in pixels

    // For other classes that show ads, or do something before or during an interstitial
    bool IsFree() const { return !isAsked && screen.IsFree(); }
    double SecondsSinceLastAd() const;
    void ShowOpenAd(const std::function<void(AdEnd)>& onEnd); // for players who start or return to the game
    // Called before an interstitial. When it is done, it must call its argument, which then shows the ad.
    static inline Callback<std::function<void()>> beforeInterstitial;
    static inline Signal<> onInterstitial, onBannerTapped;

    void RemoveAdsSuccess(); // removes interstitials and the banner for good, but not rewarded ads

protected:
    void Wake() override;
    void Start() override;
    void Step() override { screen.Step(); }

    // What differs between ad networks
    virtual const std::string& UnitId(AdKind) const;
    virtual std::string FailureEvent(AdKind) const;
    virtual Vec2 BannerSize() const;
    virtual bool IsExpired(AdKind) const; // the loaded ad is too old to be shown
    // The kind of ad that is shown if a rewarded interstitial is requested.
    virtual AdKind RewardedInterstitial() const { return AdKind::RewardedInterstitial; }

private:
    using Kinds = std::initializer_list<AdKind>;

    Routine Begin();
    void Request(AdKind);
    void RequestExpired();
    bool IsReady(AdKind) const;

    bool IsFullScreenAdAllowed(bool isMain) const;
    void ShowInterstitial(bool isMain, const std::function<void(bool)>& cb, const Callback<>& cbClose);
    void TryShowInterstitial(bool isMain, const std::function<void(bool)>& cb, const Callback<>& cbClose);
    void ShowRewarded(Kinds, const char* failure, const Callback<>& onSuccess, const Callback<>& onFail,
                      const Callback<>& onSkip);
    void ShowFullScreen(AdKind, std::function<void(AdEnd)> onEnd);
    void RefuseWaitingRequests();

    void ShowBanner();
    void HideBanner();

    AdScreen screen{*this};
    std::map<AdKind, Date> requestTimes;
    std::vector<Callback<>> waitingRequests; // report failure to those who asked for an ad while another was shown
    bool isAsked = false;                    // beforeInterstitial is running
    bool isAdsRemoved = false, isShowBanner = false, isBannerLoading = false;
    bool isBannerAnswered = false; // the first request for a banner has ended
    bool isBannerDue = false;      // the song must not have a banner, so the next scene shows it

    // Clock::Real() times of the last ads. lastTimeShowAdsFullVideo2 is for interstitials without isMain. They need a
    // longer gap, which also counts from the start of the game.
    double lastTimeShowAdsFullVideo = -1e6, lastTimeShowAdsFullVideo2 = 0, lastTimeShowAdsReward = 0;

    FIELDS(AdsManager, Component)
    OPERATIONS(RemoveAdsSuccess)
};

// Uses a mediation network, which serves the ads of several others.
class SelfMediationAdsManager : public AdsManager {
    const std::string& UnitId(AdKind) const override;
    std::string FailureEvent(AdKind) const override;
    Vec2 BannerSize() const override;
    bool IsExpired(AdKind) const override { return false; }                   // the network replaces old ads itself
    AdKind RewardedInterstitial() const override { return AdKind::Rewarded; } // it has no rewarded interstitials

    FIELDS(SelfMediationAdsManager, AdsManager)
};

}
