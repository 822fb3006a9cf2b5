#pragma once
#include "engine/device/ads.h"
#include "game/ads/game_pause.h"
#include <functional>
#include <optional>

namespace turnsong {
using namespace engine;

enum class AdEnd { Earned, Left, Failed };

// Shows full-screen ads, one at a time, and pauses the game during each. Each ad calls its `onEnd` exactly once, even
// if the ad network reports events in a strange order, or none at all.
class AdScreen {
public:
    explicit AdScreen(const Thing& owner) : owner(owner) {}

    bool IsFree() const { return !onEnd; }
    void Show(AdKind, std::function<void(AdEnd)> onEnd);
    void Step();
    void OnResume() const; // call when the player returns to the game's window

private:
    void HandleEvent(AdEvent);
    void End(AdEnd);

    const Thing& owner;
    std::function<void(AdEnd)> onEnd; // callback of the current ad; empty if none is shown
    AdKind kind = AdKind::Interstitial;
    int shows = 0;
    bool isOpen = false, isEarned = false, isClosed = false;
    double since = 0; // Clock::Real() time at which the ad was requested or closed
    std::optional<GamePause> gamePause;
};

}
