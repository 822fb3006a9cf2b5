#pragma once
#include "engine/base/signal.h"
#include <functional>

namespace turnsong {
using namespace engine;

// Ads between the parts of the game. There are none yet: who asks for one goes on at once.
class AdsManager {
public:
    // `cb` hears whether an ad is shown, `cbClose` when it has been closed.
    static void ShowAdsAndLoading(bool isMain, const std::function<void(bool)>& cb,
                                  const std::function<void()>& cbClose) {
        cb(false);
    }
    // For who goes on in either case.
    static void ShowAdsThen(bool isMain, const Callback<>& goOn) {
        ShowAdsAndLoading(
            isMain,
            [goOn](bool isShown) {
                if (!isShown) goOn();
            },
            goOn);
    }
    // Ads that earn something. One of the three is called: it was earned, there is no ad, or the player left early.
    static void ShowRewardedAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip) { onFail(); }
    static void ShowRewardedInterstitialAd(Callback<> onSuccess, Callback<> onFail, Callback<> onSkip) { onFail(); }
    static bool IsRewardedInterstitialAdReady() { return false; }

    static void showBannerView(bool isInSong) {}
    static void hideBannerView(bool isForced) {}
    static bool IsBannerDisplayed() { return false; }
    static float GetBannerHeight() { return 0; } // pixels
};

}
