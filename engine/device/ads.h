#pragma once
#include "engine/base/signal.h"
#include <deque>
#include <string>

namespace engine {

enum class AdKind { Banner, Interstitial, Rewarded, RewardedInterstitial, AppOpen };
enum class AdEnd { NotShown, Closed, Earned, Skipped, Failed };

constexpr float BANNER_HEIGHT = 90; // canvas units

// An ad network. PlaceholderAds stands in for one where somebody plays, ScriptedAds where nobody does.
class AdProvider {
public:
    virtual ~AdProvider() = default;
    virtual bool IsReady(AdKind) const = 0;
    virtual void Show(AdKind, Callback<AdEnd> onEnd) = 0; // always calls back, in a later frame
    virtual void HideBanner() = 0;
    virtual float BannerHeight() const = 0; // canvas units; 0 while none is shown
};

// Without a network: nothing is ready, and what is shown ends as the next script entry says, or NotShown.
class ScriptedAds : public AdProvider {
public:
    std::deque<AdEnd> script;
    std::deque<AdKind> shown; // what the game asked for, in order
    float bannerHeight = 0;

    bool IsReady(AdKind) const override { return !script.empty(); }
    void Show(AdKind, Callback<AdEnd> onEnd) override;
    void HideBanner() override { bannerHeight = 0; }
    float BannerHeight() const override { return bannerHeight; }
    void Step(); // once a frame: ends what was shown in the last one

private:
    struct Showing {
        AdEnd end;
        Callback<AdEnd> onEnd;
    };
    std::deque<Showing> showing;
};

}
