#include "game/flow/banners/ads_banner_client.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "game/core/common_extensions.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

REGISTER(AdsBannerEventRequest)
REGISTER(OnAdsBannerClickedRequest)
REGISTER(OnAdsBannerViewedRequest)

SERVICE_CLIENT(AdsBannerClient, AdsBannerClient)

// The engine also constructs these requests at startup, to measure their field offsets. There is no Device yet then.
OnAdsBannerClickedRequest::OnAdsBannerClickedRequest(std::string bannerId) : bannerId(std::move(bannerId)) {
    if (IsProvided<Device>()) gamePackageId = The<Device>().packageId;
}

OnAdsBannerViewedRequest::OnAdsBannerViewedRequest(std::string ids) : rawBannerIds(std::move(ids)) {
    if (IsProvided<Device>()) gamePackageId = The<Device>().packageId;
}

static CloudService Service() { return CloudService::Find("adsBanners"); }

void AdsBannerClient::GetBanners(const Callback<const CloudAdsBannerCollection&>& onSuccess, Callback<> onFailed) {
    const CloudService service = Service();
    const HttpPairs queries{{"gamePackageId", The<Device>().packageId}, {"os", "android"}};
    const auto date = [onSuccess](CloudAdsBannerCollection banners) {
        if (banners.savedDate.empty()) banners.savedDate = CloudAdsBannerCollection::New().savedDate;
        onSuccess(banners);
    };
    SendRequest<CloudAdsBannerCollection>(httpClient->Get(service.address, service.Headers(), queries),
                                          {ForEver(), date}, std::move(onFailed));
}

void AdsBannerClient::SendBannerClicked(const OnAdsBannerClickedRequest& request) {
    const CloudService service = Service();
    SendRequest<GeneralResponse>(httpClient->Post(service.address + "/click", request, service.Headers()), {}, {});
}

void AdsBannerClient::SendBannerViewed(const OnAdsBannerViewedRequest& request) {
    const CloudService service = Service();
    SendRequest<GeneralResponse>(httpClient->Post(service.address + "/view", request, service.Headers()), {}, {});
}

void AdsBannerClient::SubmitBannerEvents(const AdsBannerEventRequest& request, const Callback<>& onConfirmed) {
    const BannerCounterCollection counted{request.bannerCounters};
    LogInfo("Events: {}", CommonExtensions::ToJson(counted)); // not the whole request, which contains the device's id
    const auto hear = [onConfirmed](const GeneralResponse& answer) {
        LogInfo("Submit banner events successfully!{}", answer.success ? "True" : "False");
        if (answer.success) onConfirmed();
    };
    const CloudService service = Service();
    SendRequest<GeneralResponse>(httpClient->Post(service.address + "/events", request, service.Headers()),
                                 {ForEver(), hear}, {ForEver(), [] { LogError("Submit banner events failed!"); }});
}

}
