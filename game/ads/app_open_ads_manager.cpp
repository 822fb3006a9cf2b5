#include "game/ads/app_open_ads_manager.h"
#include "engine/base/register.h"
#include "game/ads/ad_log.h"
#include "game/ads/ads_data.h"
#include "game/ads/ads_manager.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"

namespace turnsong {

constexpr std::chrono::hours longestAge(4); // a loaded ad expires after this time

static bool IsKnownPlayer() {
    return PlayerDataStore::GetPlayGameCount() >= GameConfig::NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
}

void AppOpenAdsManager::Start() {
    object->game->onResume.Add(this, [] {
        DebugLog::Log("App State is False"); // no longer paused
        AppOpen_ShowAdIfAvailable(true);
    });
}

void AppOpenAdsManager::AppOpen_LoadAds(Callback<> onLoaded) {
    if (ins && IsKnownPlayer()) ins->Load(onLoaded);
}

void AppOpenAdsManager::Load(const Callback<>& onLoaded) {
    isHeld = false;
    const auto keep = [this, onLoaded](bool isLoaded) {
        AdLog::TellLoaded(AdKind::AppOpen, isLoaded);
        if (!isLoaded) return;
        isHeld = true;
        loadTime = The<Clock>().UtcNow();
        onLoaded();
    };
    The<AdProvider>().Load(AdKind::AppOpen, AdsData::GetInstance()->IdOf(AdKind::AppOpen), {this, keep});
}

bool AppOpenAdsManager::IsAvailable(bool checkAdGap) const {
    if (!isHeld || The<Clock>().UtcNow() - loadTime >= longestAge) return false;
    if (!AdsManager::ins || !AdsManager::ins->IsFree()) return false;
    const double passed = std::min(AdsManager::ins->SecondsSinceLastAd(), The<Clock>().Real() - lastTimeShowAppOpenAd);
    return !checkAdGap || passed >= GameConfig::TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS;
}

void AppOpenAdsManager::AppOpen_ShowAdIfAvailable(bool checkAdGap) {
    if (!ins || !IsKnownPlayer() || !ins->IsAvailable(checkAdGap) ||
        ins->showCount >= GameConfig::NUMBER_TIME_SHOW_APP_OPEN_ADS)
        return;
    ++ins->showCount;
    ins->isHeld = false;
    ins->onShow.Invoke();
    AdsManager::ins->ShowOpenAd([](AdEnd) {
        ins->lastTimeShowAppOpenAd = The<Clock>().Real();
        ins->Load(nullptr);
        ins->onOver.Invoke();
    });
}

REGISTER(AppOpenAdsManager)

}
