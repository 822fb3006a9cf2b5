#pragma once
#include "engine/base/clock.h"
#include "engine/scene/component.h"
#include "game/ads/ad_screen.h"
#include <functional>
#include <map>

namespace turnsong {
using namespace engine;

// Ads: breaks between the parts of the game, offers that earn something, and the strip at the lower edge. One of them at
// a time covers the screen; who asks meanwhile hears that there is none as soon as it is over.
class AdsManager : public Component {
public:
    static inline Ref<AdsManager> ins; // none: there are no ads

    // A break, if it is time for one. `cb` hears whether an ad is shown, `cbClose` when it is over.
    static void ShowAdsAndLoading(bool isMain, const std::function<void(bool)>& cb,
                                  const std::function<void()>& cbClose);
    static void ShowAdsThen(bool isMain, const Callback<>& goOn); // for who goes on in either case

    // Ads that earn something. One of the three is called: it was earned, there is no ad, or the player left early.
    static void ShowRewardedAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip);
    static void ShowRewardedInterstitialAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip);
    static bool IsRewardedInterstitialAdReady();

    static void showBannerView(bool isInSong);
    static void hideBannerView(bool isForced);
    static bool IsBannerDisplayed();
    static float GetBannerHeight(); // pixels

    // For ads that others show, and what belongs to breaks
    bool IsFree() const { return !isAsked && screen.IsFree(); }
    double SecondsSinceLastAd() const;
    void ShowOpenAd(const std::function<void(AdEnd)>& onEnd);  // at the start or on coming back
    static inline Callback<std::function<void()>> beforeBreak; // shows something, and calls what it is given at its end
    static inline Signal<> onBreak, onBannerTapped;

    void RemoveAdsSuccess(); // for good: no breaks and no strip, but offers

protected:
    void Wake() override;
    void Start() override;
    void Step() override { screen.Step(); }

    // What another ad network does otherwise
    virtual const std::string& UnitId(AdKind) const;
    virtual std::string FailureEvent(AdKind) const;
    virtual Vec2 BannerSize() const;
    virtual AdKind RewardedInterstitial() const { return AdKind::RewardedInterstitial; } // what serves as one

private:
    using Kinds = std::initializer_list<AdKind>;

    Routine Begin();
    void Request(AdKind);
    void RequestExpired();
    bool IsExpired(AdKind) const;
    bool IsReady(AdKind) const;

    bool IsFullScreenAdAllowed(bool isMain) const;
    void ShowBreak(bool isMain, const std::function<void(bool)>& cb, const Callback<>& cbClose);
    void TryShowInterstitial(bool isMain, const std::function<void(bool)>& cb, const Callback<>& cbClose);
    void ShowOffer(Kinds, const char* failure, const Callback<>& onSuccess, const Callback<>& onFail,
                   const Callback<>& onSkip);
    void Cover(AdKind, std::function<void(AdEnd)> onEnd);
    void AnswerOthers();

    void ShowBanner();
    void HideBanner();

    AdScreen screen{*this};
    std::map<AdKind, Date> requestTimes;
    std::vector<Callback<>> others; // who asked while an ad was shown
    bool isAsked = false;           // a break is about to be shown
    bool isAdsRemoved = false, isShowBanner = false;
    bool isBannerAnswered = false; // the first request for a strip

    // Clock::Real of the last ads. A break of the lesser kind waits longer after them, and at the start.
    double lastTimeShowAdsFullVideo = -1e6, lastTimeShowAdsFullVideo2 = 0, lastTimeShowAdsReward = 0;

    FIELDS(AdsManager, Component)
    OPERATIONS(RemoveAdsSuccess)
};

// Served by a network that deals out the ads of several others.
class SelfMediationAdsManager : public AdsManager {
    const std::string& UnitId(AdKind) const override;
    std::string FailureEvent(AdKind) const override;
    Vec2 BannerSize() const override;
    AdKind RewardedInterstitial() const override { return AdKind::Rewarded; } // it has no others

    FIELDS(SelfMediationAdsManager, AdsManager)
};

}
