#pragma once
#include "game/flow/banners/cloud_ads_banner_item_controller.h"

namespace turnsong {

// Shows the developers' banners on a screen, each kind in its place, and regularly reports their views and clicks to
// the service.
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
