#pragma once
#include "game/flow/banners/cloud_ads_banner.h"
#include "game/flow/banners/image_loader.h"

namespace turnsong {

// A place for banners of one kind. It shows one of them, leafs through the others, and is hidden until it has any.
class CloudAdsBannerItemController : public Component {
public:
    // ---- set in the scene; all may be missing
    Ref<Label> content;
    Ref<ImageLoader> iconLoader, backgroundLoader;
    Ref<Object> btnNext, btnPrev; // seen if there are several

    // Hears of a click on a banner for this game: a page of the hub, and what it shall show. Without it the link is opened.
    Callback<std::string, std::string> onMatchedGameClicked;

    void Show(std::vector<CloudAdsBanner>);
    void ShowNextBanner() { Leaf(1); }
    void ShowPreviousBanner() { Leaf(-1); }
    void OnClick();

protected:
    virtual void ShowBanner(const CloudAdsBanner&);
    const CloudAdsBanner* CurrentBanner() const { return banners.empty() ? nullptr : &banners[currentIndex]; }

private:
    void Leaf(int way);

    std::vector<CloudAdsBanner> banners;
    std::size_t currentIndex = 0;

    FIELDS(CloudAdsBannerItemController, Component, content, iconLoader, backgroundLoader, btnNext, btnPrev)
    OPERATIONS(ShowNextBanner, ShowPreviousBanner, OnClick)
};

// Asks for an update, and shows the id under which the player's progress is saved then.
class ForceUpdateCloudBannerItemController : public CloudAdsBannerItemController {
public:
    Ref<Label> backupDataId; // set in the scene

    void OnCopyBackupDataButtonClicked();

protected:
    void ShowBanner(const CloudAdsBanner&) override;

private:
    FIELDS(ForceUpdateCloudBannerItemController, CloudAdsBannerItemController, backupDataId)
    OPERATIONS(OnCopyBackupDataButtonClicked)
};

}
