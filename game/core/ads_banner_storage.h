#pragma once
#include "game/core/application_storage.h"
#include "game/core/stored.h"

namespace turnsong {

// One cross-promotion banner, as the banner service sends it and as it is cached. Notices in a song catalogue have the
// same fields.
struct RawCloudAdsBanner {
    std::string id;
    std::string adsId; // kind of banner; see BannerKind
    std::string text, url, bgUrl, imageUrl;
    std::vector<std::string> gamePackageIds;
    std::string gameVersion;
    std::string screenId, screenName;
    int screenType = 0;
    std::string description;

    FIELDS(RawCloudAdsBanner, NoBase, id, adsId, text, url, bgUrl, imageUrl, gamePackageIds, gameVersion, screenId,
           screenName, screenType, description)
};

struct CloudAdsBannerCollection {
    std::vector<RawCloudAdsBanner> banners;
    std::vector<std::string> bannerOrders;
    std::string savedDate; // time of creation, in local time
    bool isEmpty = false;  // true if the cache is empty or can't be read

    static CloudAdsBannerCollection New();
    bool Expired() const; // true if the banners are too old to be shown, or if there are none

    FIELDS(CloudAdsBannerCollection, NoBase, banners, bannerOrders, savedDate)
};

// How often a banner was clicked and seen since its counts were last sent.
struct BannerCounter {
    std::string bannerId;
    int clicked = 0;
    int viewed = 0;

    FIELDS(BannerCounter, NoBase, bannerId, clicked, viewed)
};

struct BannerCounterCollection {
    std::vector<BannerCounter> bannerCounters;

    FIELDS(BannerCounterCollection, NoBase, bannerCounters)
};

// The last banners that the service sent, and how often the player has seen and clicked them.
class AdsBannerStorage : public ApplicationStorage {
public:
    CloudAdsBannerCollection GetCachedBanners() const;
    void SaveCachedBanners(const CloudAdsBannerCollection&);

    void RecordBannerClick(const std::string& bannerId);
    static constexpr Stored<bool, Id> IsBannerClicked{"BannerClickedKey_{}"}; // never reset, unlike the counts
    void RecordBannerViews(const std::vector<std::string>& bannerIds);

    // Counts are sent once a day, and forgotten when the service has confirmed them.
    bool CanSubmitBannerEvents() const;
    BannerCounterCollection GetBannerCounters() const;
    void SaveEventSubmissionTime();
    void ForgetBannerCounters(const BannerCounterCollection& confirmed); // keeps later clicks and views

private:
    void RecordBannerEvents(int BannerCounter::* count, const std::vector<std::string>& bannerIds);
};

}
