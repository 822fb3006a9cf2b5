#include "game/ads/posters/poster_ads.h"
#include "engine/base/service.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "game/ads/posters/ad_poster.h"
#include "game/core/player_data_store.h"

namespace turnsong {

constexpr float stripHeight = 100; // canvas units, as in templates/ads/Strip

void PosterAds::Load(AdKind kind, const std::string& unitId, Callback<bool> onLoaded) { onLoaded(IsReady(kind)); }

bool PosterAds::IsReady(AdKind kind) const {
    return kind == AdKind::Rewarded || kind == AdKind::RewardedInterstitial || PlayerDataStore::IsDebugMode;
}

void PosterAds::Show(AdKind kind, Callback<AdEvent> onEvent) {
    if (kind == AdKind::Banner) return ShowStrip(onEvent);
    poster = Instantiate("templates/ads/Poster", &The<Game>().root);
    poster->Need<AdPoster>().Begin(PlayerDataStore::IsDebugMode, std::move(onEvent));
}

void PosterAds::ShowStrip(const Callback<AdEvent>& onEvent) {
    Hide(AdKind::Banner);
    strip = Instantiate("templates/ads/Strip", &The<Game>().root);
    strip->NeedBelow<Button>().onClick.Add(ForEver(), [this, onEvent] {
        onEvent(AdEvent::Tapped);
        LeaveGame();
    });
}

void PosterAds::LeaveGame() {
    Game& game = The<Game>();
    away = Instantiate("templates/ads/Away", &game.root);
    away->NeedBelow<Button>().onClick.Add(ForEver(), [this, &game] {
        away->Destroy();
        gamePause.reset();
        game.onResume.Invoke();
    });
    game.onPause.Invoke();
    gamePause.emplace();
}

void PosterAds::Hide(AdKind kind) {
    const Ref<Object>& shown = kind == AdKind::Banner ? strip : poster;
    if (shown) shown->Destroy();
}

Vec2 PosterAds::BannerSize() const {
    return strip ? Vec2{ScreenSize().x, std::ceil(stripHeight * The<Renderer>().UsualScale())} : Vec2();
}

}
