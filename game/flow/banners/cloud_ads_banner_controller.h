#pragma once
#include "game/flow/banners/cloud_ads_banner_item_controller.h"

namespace turnsong {

// Brings the maker's banners onto a screen, each kind to its place, and tells their service now and then how often they were
// seen and clicked.
class CloudAdsBannerController : public Component {
public:
    // set in the scene
    Ref<CloudAdsBannerItemController> fullScreenAdsBanner, homeAdsBanner, supportAdsBanner, forceUpdateBanner;

protected:
    void Start() override;

private:
    Routine Run();
    void SubmitCounters();
    Routine ShowBanners(CloudAdsBannerCollection);
    static void Show(CloudAdsBannerItemController& place, const CloudAdsBannerCollection&, const char* kind);

    FIELDS(CloudAdsBannerController, Component, fullScreenAdsBanner, homeAdsBanner, supportAdsBanner, forceUpdateBanner)
};

}
