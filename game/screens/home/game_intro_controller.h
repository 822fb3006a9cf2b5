#pragma once
#include "engine/base/asset.h"
#include "game/core/singleton.h"
#include "game/gameplay/music/youtube_video_player.h"

namespace turnsong {

// A film that opens the game, once on each device.
struct GameIntroData {
    std::string url; // a path among the resources, or a web address. The player has seen it, or not
    int startTime = 0, endTime = 0;

    FIELDS(GameIntroData, NoBase, url, startTime, endTime)
};

class GameIntroDataConfig : public Asset {
public:
    std::vector<GameIntroData> listGameIntroData; // the first that the player hasn't seen is shown

    FIELDS(GameIntroDataConfig, Asset, listGameIntroData)
};

// Shows the opening film over the home screen. Home prepares it while the game loads, and lets it begin; then it ends by
// itself, by a tap, or because it can't be played.
class GameIntroController : public TheOne<GameIntroController> {
public:
    // ---- set in the scene
    std::shared_ptr<GameIntroDataConfig> gameIntroDataConfig;
    Ref<YoutubeVideoPlayer> youtubeVideoPlayer;
    Ref<Object> gameIntroContainer;                  // seen while there is a film
    std::vector<Ref<Object>> objectsDisableWhenPlay; // and these are hidden

    void PreloadGameIntro();
    bool HasGameIntroAvailable() const { return isOpening; }
    bool IsPreloaded() const { return !isOpening || youtubeVideoPlayer->IsPreloaded(); }
    void PlayGameIntro();
    void SkipGameIntro();

protected:
    void Start() override;

private:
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
