#pragma once
#include "engine/device/ads.h"
#include "engine/scene/object.h"
#include "game/ads/game_pause.h"
#include <optional>

namespace turnsong {
using namespace engine;

// Stands in for an ad network, with posters from the game's own world. Players see only rewarded ads. In debug mode
// there are all kinds of ads, a tester chooses how each one ends, and a tap on the banner simulates leaving the game.
class PosterAds : public AdProvider {
public:
    void Load(AdKind, const std::string& unitId, Callback<bool> onLoaded) override;
    bool IsReady(AdKind) const override;
    void Show(AdKind, Callback<AdEvent> onEvent) override;
    void Hide(AdKind) override;
    Vec2 BannerSize() const override;

private:
    void ShowStrip(const Callback<AdEvent>& onEvent);
    void LeaveGame();

    Ref<Object> poster, strip, away;
    std::optional<GamePause> gamePause; // while the player is away
};

}
