#pragma once
#include "engine/device/ads.h"
#include "game/ads/held_game.h"
#include <functional>
#include <optional>

namespace turnsong {
using namespace engine;

enum class AdEnd { Earned, Left, Failed };

// Where ads cover the screen, one at a time, while the game below stands still. Whoever showed one hears once how it
// ended, whatever the ad network tells, in whatever order, or if it never answers.
class AdScreen {
public:
    explicit AdScreen(const Thing& owner) : owner(owner) {}

    bool IsFree() const { return !onEnd; }
    void Show(AdKind, std::function<void(AdEnd)> onEnd);
    void Step();
    void OnResume() const; // to the game's window

private:
    void Hear(AdEvent);
    void End(AdEnd);

    const Thing& owner;
    std::function<void(AdEnd)> onEnd; // of the one that is shown
    AdKind kind = AdKind::Interstitial;
    int shows = 0;
    bool isOpen = false, isEarned = false, isClosed = false;
    double since = 0; // Clock::Real when it was asked for, or closed
    std::optional<HeldGame> heldGame;
};

}
