#pragma once
#include "engine/base/math.h"
#include "engine/base/signal.h"
#include <set>
#include <string>
#include <vector>

namespace engine {

// Banner is the strip at the lower edge, the others cover the screen. Who sees a rewarded one to its end earns something.
enum class AdKind { Banner, Interstitial, Rewarded, RewardedInterstitial, AppOpen };

// What happens to one that is shown: it is opened, perhaps earned, and closed; or it fails, at any time.
enum class AdEvent { Opened, Earned, Closed, Failed, Tapped };

// An ad network. It holds at most one of each kind, which is shown once; a strip can be hidden and shown again.
class AdProvider {
public:
    virtual ~AdProvider() = default;
    virtual void Load(AdKind, const std::string& unitId, Callback<bool> onLoaded) = 0; // instead of the one it holds
    virtual bool IsReady(AdKind) const = 0;
    virtual void Show(AdKind, Callback<AdEvent> onEvent) = 0;
    virtual void Hide(AdKind) = 0;       // also one that was asked for and hasn't opened
    virtual Vec2 BannerSize() const = 0; // pixels

    float volume = 1;
};

// Of a run in which nobody watches: there are only the ads that a test provides, and it says what happens to them.
class ScriptedAds : public AdProvider {
public:
    std::set<AdKind> kinds;                 // that there are
    std::vector<AdKind> shown;              // what the game asked for, in order
    std::vector<std::string> loadedUnitIds; // what it asked for ahead, in order
    Vec2 bannerSize;

    // Of what was shown last. Who hears it may show the next one.
    void Tell(AdEvent event) const { Call(onEvent, event); }
    void TellOfBanner(AdEvent event) const { Call(onBannerEvent, event); }

    void Load(AdKind, const std::string& unitId, Callback<bool> onLoaded) override;
    bool IsReady(AdKind kind) const override { return kinds.contains(kind); }
    void Show(AdKind, Callback<AdEvent> onEvent) override;
    void Hide(AdKind) override {}
    Vec2 BannerSize() const override { return bannerSize; }

private:
    static void Call(Callback<AdEvent> hearer, AdEvent event) { hearer(event); }

    Callback<AdEvent> onEvent, onBannerEvent;
};

}
