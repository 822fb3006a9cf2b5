#include "game/flow/banners/banner_ads.h"
#include "engine/base/log.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/services/cloud/cloud_service.h"
#include "game/services/remote/remote_config.h"
#include "game/ui/localisation/text_translator.h"
#include <algorithm>

namespace turnsong {

// This banner is shown only once after each start of the game, and hides the banner of the ad network.
static const std::string FULLSCREEN = "home-fullscreen";

static std::string OwnGameId() { return The<Device>().packageId + ".Android"; }

// ---- the list

void BannerAds::RequestBannerList(const std::string& id) {
    BannerMemory& memory = BannerMemory::Instance();
    const bool isWanted = GameConfig::USE_CLASSIC_ADS_BANNER != 0 && GameConfig::IS_SHOW_MY_ADS_POPUP >= 1;
    if (memory.isRequested || !isWanted || !RemoteConfig::ins || !RemoteConfig::ins->isLoad) return;
    memory.isRequested = true;
    if (GameConfig::IS_GET_BANNER_FROM_CONFIG_SERVICE < 1 || GameConfig::IS_CALL_API_REQUEST < 1) {
        const auto take = [](const BannerDataList* banners) {
            if (banners) BannerMemory::Instance().listBanner = banners->list;
        };
        return GSHelper::RQGetAdsData(OwnGameId(), id, {ForEver(), take});
    }
    const auto text = The<Analytics>().Value("banner");
    if (!text) return DebugLog::Log("No settings loaded this session; using default values.");
    DebugLog::Log("{}", *text);
    BannerDataList banners;
    if (ReadJson(*text, banners).empty()) memory.listBanner = banners.list;
}

std::vector<BannerData> BannerMemory::GetListWeekBanner() const {
    std::vector<BannerData> weeks;
    const auto isKnown = [&weeks](const std::string& week) {
        return std::ranges::find(TheLevel().weeksInfo, week, &WeekInfo::weekName) != TheLevel().weeksInfo.end() ||
               std::ranges::find(weeks, week, &BannerData::week) != weeks.end();
    };
    for (const BannerData& banner : listBanner.value_or(std::vector<BannerData>()))
        if (!banner.week.empty() && ToLower(banner.gameId).find("android") != std::string::npos && !isKnown(banner.week))
            weeks.push_back(banner);
    return weeks;
}

// ---- showing a banner

void BannerAds::Step() {
    if (isLoadFromServer) RequestBannerList(id);
    BannerMemory& memory = BannerMemory::Instance();
    if (isFilled || !memory.listBanner) return;
    isFilled = true;
    if (memory.listBanner->empty()) return;
    const BannerData* banner = FindBanner();
    if (!banner) return gShow->SetActive(false);
    if (id == FULLSCREEN) {
        if (std::exchange(memory.isFullscreenShown, true)) return;
        AdsManager::hideBannerView(true);
    }
    gShow->SetActive(true);
    SetData(*banner);
}

// Prefers a banner for this game, then one for the week that was played, then one for all games.
const BannerData* BannerAds::FindBanner() const {
    const std::vector<BannerData>& all = *BannerMemory::Instance().listBanner;
    const auto isForGame = [this](const std::string& gameId) {
        return [this, gameId](const BannerData& b) { return b.gameId == gameId && b.adsId == id; };
    };
    auto found = std::ranges::find_if(all, isForGame(OwnGameId()));
    if (found == all.end())
        found = std::ranges::find(all, ToLower(id), [](const BannerData& b) { return ToLower("result-" + b.week); });
    if (found == all.end()) found = std::ranges::find_if(all, isForGame("Android"));
    return found == all.end() ? nullptr : &*found;
}

void BannerAds::SetData(const BannerData& banner) {
    isFilled = true;
    url = banner.url;
    text->text = Translate(banner.text);
    if (image) image->LoadFromUrlWithoutCache(banner.imageUrl);
    if (imageBg) imageBg->LoadFromUrlWithoutCache(banner.bgUrl);
}

void BannerAds::Close() {
    gShow->SetActive(false);
    if (isFilled && id == FULLSCREEN) AdsManager::showBannerView(false);
}

// ---- a click

void BannerAds::OnClick() {
    The<Device>().OpenLink(url);
    AnalyticsEventHub::BannerEvents.OnBannerClicked(id);
    if (GameConfig::IS_CALL_API_REQUEST >= 1) CountClick();
}

// Counts the clicks for each `id` and date. The date comes from a time service, so that it is the same for all players;
// without an answer, the device's date is used.
void BannerAds::CountClick() {
    const std::string address = CloudService::Find("time").address + "/api/Time/current/zone?timeZone=Europe/Amsterdam";
    const auto count = [this](const HttpAnswer& answer) {
        const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(The<Clock>().LocalNow()));
        TimeData date{int(today.year()), int(unsigned(today.month())), int(unsigned(today.day()))};
        if (answer.outcome == HttpOutcome::Answered) date = {};
        if (answer.outcome == HttpOutcome::Answered && (!ReadJson(answer.body, date).empty() || date.day < 1)) return;
        const std::string key = Format("{}-{}-{}-{}", id, date.year, date.month, date.day);
        The<Http>().Send({.address = CloudService::Find("hits").address + UrlEncode(key)});
    };
    The<Http>().Send({.address = address}, {this, count});
}

REGISTER(TimeData)
REGISTER(BannerMemory)
REGISTER(BannerAds)

}
