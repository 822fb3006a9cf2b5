#pragma once
#include "engine/scene/template.h"
#include "game/flow/banners/cloud_ads_banner_controller.h"
#include "game/flow/scene_controller.h"

namespace turnsong {

// The first screen. A touch leads on, at once: to the hub, or the first time of all into a song that teaches how to sing.
class HomeController : public SceneController {
public:
    // ---- set in the scene
    std::shared_ptr<Template> textIntroTemplate; // says a word on the story
    Ref<CloudAdsBannerController> banners;

    void EnterGame();
    void OnLoadFreePlayScene(std::string screenType, std::string screenId); // to the songs that a banner tells of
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
