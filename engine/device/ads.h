#pragma once
#include "engine/base/math.h"
#include "engine/base/signal.h"
#include <set>
#include <string>
#include <vector>

namespace engine {

// A Banner is a strip at the lower edge of the screen. All other ads cover the screen. The player earns something for
// watching a rewarded ad to its end.
enum class AdKind { Banner, Interstitial, Rewarded, RewardedInterstitial, AppOpen };

// What happens to an ad that is shown: Opened, perhaps Earned (the reward), and Closed. It can fail at any time.
enum class AdEvent { Opened, Earned, Closed, Failed, Tapped };

// An ad network. It holds at most one ad of each kind. Each is shown once, but a banner can be hidden and shown again.
class AdProvider {
public:
    virtual ~AdProvider() = default;
    virtual void Load(AdKind, const std::string& unitId, Callback<bool> onLoaded) = 0; // replaces an ad of this kind
    virtual bool IsReady(AdKind) const = 0;
    virtual void Show(AdKind, Callback<AdEvent> onEvent) = 0;
    virtual void Hide(AdKind) = 0;       // also cancels an ad that hasn't opened yet
    virtual Vec2 BannerSize() const = 0; // pixels

    float volume = 1;
};

// The ads of a headless run. There are none, unless a test adds some. The test decides what happens to them.
class ScriptedAds : public AdProvider {
public:
    std::set<AdKind> kinds;                 // kinds that are available
    std::vector<AdKind> shown;              // all that the game has shown, in order
    std::vector<std::string> loadedUnitIds; // all that the game has loaded, in order
    Vec2 bannerSize;

    // These send an event of the ad that was shown last. The callback may show the next one.
    void SendEvent(AdEvent event) const { Call(onEvent, event); }
    void SendBannerEvent(AdEvent event) const { Call(onBannerEvent, event); }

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
