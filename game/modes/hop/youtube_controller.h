#pragma once
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/music/youtube_video_player.h"

namespace turnsong {

class YoutubeController;

// A film from a web address, for a song that is sung to it.
class MyYoutubePlayer : public YoutubeVideoPlayer {
public:
    Ref<YoutubeController> youtubeController; // for whom it was loaded last

    void LoadYoutubeVideo(Ref<YoutubeController>, const std::string& url);
    using YoutubeVideoPlayer::Play;
    void Play(float startTime); // seconds of the film

private:
    FIELDS(MyYoutubePlayer, YoutubeVideoPlayer)
};

class YoutubeController : public MusicController {
public:
    Ref<MyYoutubePlayer> player; // set in the scene

private:
    FIELDS(YoutubeController, MusicController, player)
};

}
