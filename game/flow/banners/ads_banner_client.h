#pragma once
#include "game/core/ads_banner_storage.h"
#include "game/services/cloud/extended_request.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// How often the player has seen and clicked each banner. Sent once a day.
struct AdsBannerEventRequest : ExtendedRequest {
    std::vector<BannerCounter> bannerCounters;

    AdsBannerEventRequest(std::vector<BannerCounter> counters = {}) : bannerCounters(std::move(counters)) {}

    FIELDS(AdsBannerEventRequest, ExtendedRequest, bannerCounters)
};

// A single click, sent immediately.
struct OnAdsBannerClickedRequest {
    std::string bannerId, gamePackageId, os = "android";
    std::vector<BannerCounter> bannerCounters;

    OnAdsBannerClickedRequest(std::string bannerId = "");

    FIELDS(OnAdsBannerClickedRequest, NoBase, bannerId, gamePackageId, os, bannerCounters)
};

// Views, sent immediately.
struct OnAdsBannerViewedRequest {
    std::string rawBannerIds, gamePackageId, os = "android";
    std::vector<BannerCounter> bannerCounters;

    OnAdsBannerViewedRequest(std::string rawBannerIds = "");

    FIELDS(OnAdsBannerViewedRequest, NoBase, rawBannerIds, gamePackageId, os, bannerCounters)
};

// Client of the service that provides the developers' banners and counts their clicks and views.
class AdsBannerClient : public ServiceClient {
public:
    using ServiceClient::ServiceClient;

    void GetBanners(const Callback<const CloudAdsBannerCollection&>& onSuccess, Callback<> onFailed);
    void SendBannerClicked(const OnAdsBannerClickedRequest&);
    void SendBannerViewed(const OnAdsBannerViewedRequest&);
    void SubmitBannerEvents(const AdsBannerEventRequest&, const Callback<>& onConfirmed);
};

}
