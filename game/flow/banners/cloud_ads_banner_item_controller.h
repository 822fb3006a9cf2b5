#pragma once
#include "game/flow/banners/cloud_ads_banner.h"
#include "game/flow/banners/image_loader.h"

namespace turnsong {

// A place for banners of one kind. Shows one at a time, with buttons for the next and the previous one. Has to be
// inactive in the scene: Show activates it if there is a banner.
class CloudAdsBannerItemController : public Component {
public:
    // ---- set in the scene; all may be missing
    Ref<Label> content;
    Ref<ImageLoader> iconLoader, backgroundLoader;
    Ref<Object> btnNext, btnPrev; // visible if there are several banners
    // Called instead of opening the link when the player clicks a banner that links to this game.
    EventList onMatchedGameClicked;

    // The same, for code. Gets a page of the hub, and the id of the week or mod to show there.
    Callback<std::string, std::string> openInGame;

    void Show(std::vector<CloudAdsBanner>);
    void ShowNextBanner() { TurnPage(1); }
    void ShowPreviousBanner() { TurnPage(-1); }
    void OnClick();

protected:
    virtual void ShowBanner(const CloudAdsBanner&);
    const CloudAdsBanner* CurrentBanner() const { return banners.empty() ? nullptr : &banners[currentIndex]; }

private:
    void TurnPage(int way);

    std::vector<CloudAdsBanner> banners;
    std::size_t currentIndex = 0;

    FIELDS(CloudAdsBannerItemController, Component, content, iconLoader, backgroundLoader, btnNext, btnPrev,
           onMatchedGameClicked)
    OPERATIONS(ShowNextBanner, ShowPreviousBanner, OnClick)
};

// Asks for an update, and shows the id under which the player's progress is saved before the update.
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
