#pragma once
#include "game/flow/banners/cloud_ads_banner_item_controller.h"

namespace turnsong {

// The hub's notice board. Its papers lead to what this game has itself.
class LocalAdsBannerItemController : public CloudAdsBannerItemController {
public:
    // ---- set in the scene
    Ref<Image> icon;        // the face of whoever sings there
    Ref<Label> description; // smaller, below the line; may be missing
    std::shared_ptr<Picture> iconOfEvents;

    void OnClickLocal();

protected:
    void Enable() override;
    void ShowBanner(const CloudAdsBanner&) override;

private:
    FIELDS(LocalAdsBannerItemController, CloudAdsBannerItemController, icon, description, iconOfEvents)
    OPERATIONS(OnClickLocal)
};

// Pins papers to the board: those of the catalogue, and one for each event that runs.
class LocalAdsBannerController : public Component {
public:
    Ref<CloudAdsBannerItemController> adsBanner; // set in the scene

    void PinPapers(); // anew

protected:
    void Start() override;

private:
    FIELDS(LocalAdsBannerController, Component, adsBanner)
};

}
