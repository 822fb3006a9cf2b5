#pragma once
#include "game/flow/banners/cloud_ads_banner_item_controller.h"

namespace turnsong {

// The hub's notice board. Its notices lead to content of this game.
class LocalAdsBannerItemController : public CloudAdsBannerItemController {
public:
    // ---- set in the template
    // The opponent in the first song to which the notice leads, or `iconOfEvents`. Hidden if the notice has a picture.
    Ref<Image> icon;
    Ref<Label> contentTxt;     // shows the same text as `content`; may be missing
    Ref<Label> descriptionTxt; // a smaller text below it; may be missing
    std::shared_ptr<Picture> iconOfEvents;

    void OnClickLocal();

protected:
    void Enable() override;
    void ShowBanner(const CloudAdsBanner&) override;

private:
    FIELDS(LocalAdsBannerItemController, CloudAdsBannerItemController, icon, contentTxt, descriptionTxt, iconOfEvents)
    OPERATIONS(OnClickLocal)
};

// Fills the notice board with the notices of the catalogue, and one for each active event.
class LocalAdsBannerController : public Component {
public:
    // set in the template
    Ref<CloudAdsBannerItemController> adsBanner;
    std::vector<RawCloudAdsBanner> localAdsBanners; // shown until there is a catalogue

    void UpdateNotices();

protected:
    void Start() override;

private:
    FIELDS(LocalAdsBannerController, Component, adsBanner, localAdsBanners)
};

}
