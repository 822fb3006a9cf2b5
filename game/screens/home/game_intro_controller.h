#pragma once
#include "engine/base/asset.h"
#include "game/core/singleton.h"
#include "game/gameplay/music/youtube_video_player.h"

namespace turnsong {

// A video that introduces the game. It is shown once on each device.
struct GameIntroData {
    std::string url; // a resource path or a web address; it also identifies the video in the list of seen ones
    int startTime = 0, endTime = 0; // seconds in the video; an endTime of 0 plays it to its end

    FIELDS(GameIntroData, NoBase, url, startTime, endTime)
};

class GameIntroDataConfig : public Asset {
public:
    std::vector<GameIntroData> listGameIntroData; // the first that the player hasn't seen is shown

    FIELDS(GameIntroDataConfig, Asset, listGameIntroData)
};

// Shows the intro video over the home screen. HomeController preloads it during startup, and then starts it. It closes
// at its end, at a tap, or if it can't be played.
class GameIntroController : public TheOne<GameIntroController> {
public:
    // ---- set in the template
    std::shared_ptr<GameIntroDataConfig> gameIntroDataConfig; // null if there are no videos
    Ref<YoutubeVideoPlayer> youtubeVideoPlayer;
    Ref<Object> gameIntroContainer;                  // shown while a video is loading or playing
    std::vector<Ref<Object>> objectsDisableWhenPlay; // hidden while a video is loading or playing

    void PreloadGameIntro();
    bool HasGameIntroAvailable() const { return isOpening; }
    bool IsPreloaded() const { return !isOpening || youtubeVideoPlayer->IsPreloaded(); }
    void PlayGameIntro();
    void SkipGameIntro();

protected:
    void Start() override;

private:
    Routine PlayWhenVisible();
    Routine FinishGameIntro();
    void Cover(bool isOpening);

    std::string currentIntro;
    bool isOpening = false, isPlaying = false;
    Routine finishRoutine;

    FIELDS(GameIntroController, Component, gameIntroDataConfig, youtubeVideoPlayer, gameIntroContainer,
           objectsDisableWhenPlay)
    OPERATIONS(SkipGameIntro)
};

}
