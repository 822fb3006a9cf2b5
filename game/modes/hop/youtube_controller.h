#pragma once
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/music/youtube_video_player.h"

namespace turnsong {

class YoutubeController;

// Plays a song's video from a web address.
class MyYoutubePlayer : public YoutubeVideoPlayer {
public:
    Ref<YoutubeController> youtubeController; // the controller that loaded the current video

    void LoadYoutubeVideo(Ref<YoutubeController>, const std::string& url);
    using YoutubeVideoPlayer::Play;
    void Play(float startTime); // seconds of the video

private:
    FIELDS(MyYoutubePlayer, YoutubeVideoPlayer)
    OPERATIONS(Pause) // Play is inherited; it can't be listed, because this class has two functions of that name
};

class YoutubeController : public MusicController {
public:
    Ref<MyYoutubePlayer> player; // set in the scene

private:
    FIELDS(YoutubeController, MusicController, player)
};

}
