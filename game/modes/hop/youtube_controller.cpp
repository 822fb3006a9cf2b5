#include "game/modes/hop/youtube_controller.h"
#include "engine/base/register.h"

namespace turnsong {

void MyYoutubePlayer::LoadYoutubeVideo(Ref<YoutubeController> controller, const std::string& url) {
    youtubeController = controller;
    object->Need<VideoPlayer>().source = url;
    Preload();
}

void MyYoutubePlayer::Play(float from) {
    if (from > 0) ChangeTime(from);
    Play();
}

REGISTER(MyYoutubePlayer)
REGISTER(YoutubeController)

}
