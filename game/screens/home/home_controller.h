#pragma once
#include "engine/scene/template.h"
#include "game/flow/banners/cloud_ads_banner_controller.h"
#include "game/flow/scene_controller.h"

namespace turnsong {

// The first screen. A tap leads to the hub, or on the very first start to the tutorial song. Both load in the
// background, so that the tap works immediately.
class HomeController : public SceneController {
public:
    // ---- set in the scene
    std::shared_ptr<Template> textIntroTemplate; // introduces the story
    Ref<CloudAdsBannerController> banners;

    void EnterGame();
    void OnLoadFreePlayScene(std::string screenType, std::string screenId); // opens the songs that a banner advertises
    void LoadAndShowOpenAds();

protected:
    void Start() override;

private:
    Routine StartupRoutine();
    Routine WaitForSongData();
    Routine FollowBanner(std::string screenType, std::string screenId);
    bool CountVisit();
    std::string FirstScene() const;
    void OnOpenAdLoaded();

    bool isStartupDone = false, isOpenAdWaitOver = false, isSkipDownloadSongData = false;

    FIELDS(HomeController, SceneController, textIntroTemplate, banners)
    OPERATIONS(EnterGame, LoadAndShowOpenAds)
};

}
