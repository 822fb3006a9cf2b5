#include "game/core/ads_banner_storage.h"
#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "game/core/game_config.h"
#include "game/core/time_stamp.h"
#include <algorithm>
#include <cmath>

namespace turnsong {

REGISTER(RawCloudAdsBanner)
REGISTER(CloudAdsBannerCollection)
REGISTER(BannerCounter)
REGISTER(BannerCounterCollection)

namespace {

constexpr std::size_t MAX_COUNTERS = 100; // further banners aren't counted
constexpr int HOURS_BETWEEN_SUBMISSIONS = 24;

constexpr Stored<std::string> BannerCache{"AdsBannersCacheKey"}, Counters{"GetBannerCounters_key"},
    SubmissionTime{"SaveBannerEventSubmittionDate_Key"};

template<class T> bool ReadStored(const Stored<std::string>& value, T& record) {
    const std::string json = value();
    if (json.empty()) return false;
    const auto faults = ReadJson(json, record);
    for (const std::string& fault : faults) LogError("{}{}", value.key, fault);
    if (!faults.empty()) record = {};
    return faults.empty();
}

BannerCounter* Find(BannerCounterCollection& all, const std::string& bannerId) {
    const auto found = std::ranges::find(all.bannerCounters, bannerId, &BannerCounter::bannerId);
    return found == all.bannerCounters.end() ? nullptr : &*found;
}

}

CloudAdsBannerCollection CloudAdsBannerCollection::New() { return {.savedDate = StoreDate(The<Clock>().LocalNow())}; }

bool CloudAdsBannerCollection::Expired() const {
    if (isEmpty) return true;
    if (savedDate.empty()) return false;
    const auto saved = ReadDate(savedDate);
    if (!saved) {
        LogError("Invalid parse date");
        return true;
    }
    const std::chrono::duration<double, std::ratio<3600>> age = The<Clock>().LocalNow() - *saved;
    const int longest = GameConfig::CLOUD_ADS_BANNER_EXPIRED_HOURS; // can overflow a Date::duration, so compare hours
    LogInfo("Saved date: {} hours ago {} CLOUD ADS HOURS EXPIRED : {}", savedDate, age.count(), longest);
    return std::abs(age.count()) >= longest;
}

CloudAdsBannerCollection AdsBannerStorage::GetCachedBanners() const {
    CloudAdsBannerCollection banners;
    banners.isEmpty = !ReadStored(BannerCache, banners);
    return banners;
}

void AdsBannerStorage::SaveCachedBanners(const CloudAdsBannerCollection& banners) {
    BannerCache.Set(WriteJson(banners, true));
}

void AdsBannerStorage::RecordBannerClick(const std::string& bannerId) {
    IsBannerClicked.Set(bannerId, true);
    RecordBannerEvents(&BannerCounter::clicked, {bannerId});
}

void AdsBannerStorage::RecordBannerViews(const std::vector<std::string>& bannerIds) {
    RecordBannerEvents(&BannerCounter::viewed, bannerIds);
}

void AdsBannerStorage::RecordBannerEvents(int BannerCounter::* count, const std::vector<std::string>& bannerIds) {
    BannerCounterCollection all = GetBannerCounters();
    for (const std::string& id : bannerIds) {
        BannerCounter* counter = Find(all, id);
        if (!counter) counter = &all.bannerCounters.emplace_back(BannerCounter{.bannerId = id});
        ++(counter->*count);
    }
    if (all.bannerCounters.size() > MAX_COUNTERS) all.bannerCounters.resize(MAX_COUNTERS);
    Counters.Set(WriteJson(all, true));
}

bool AdsBannerStorage::CanSubmitBannerEvents() const {
    const std::string stamp = SubmissionTime();
    LogInfo("CanSumitBannerEvents: {}", stamp);
    const auto age = HoursSince(stamp, The<Clock>().UtcNow());
    return !age || std::abs(*age) > HOURS_BETWEEN_SUBMISSIONS;
}

BannerCounterCollection AdsBannerStorage::GetBannerCounters() const {
    BannerCounterCollection all;
    ReadStored(Counters, all);
    return all;
}

void AdsBannerStorage::SaveEventSubmissionTime() { SubmissionTime.Set(StampOf(The<Clock>().UtcNow())); }

void AdsBannerStorage::ForgetBannerCounters(const BannerCounterCollection& confirmed) {
    BannerCounterCollection all = GetBannerCounters();
    for (const BannerCounter& sent : confirmed.bannerCounters) {
        BannerCounter* counter = Find(all, sent.bannerId);
        if (!counter) continue;
        counter->clicked -= sent.clicked;
        counter->viewed -= sent.viewed;
    }
    std::erase_if(all.bannerCounters, [](const BannerCounter& c) { return c.clicked <= 0 && c.viewed <= 0; });
    if (all.bannerCounters.empty()) Counters.Delete();
    else Counters.Set(WriteJson(all, true));
}

}
