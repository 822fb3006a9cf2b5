#pragma once
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

// Plays a random excerpt of a song, from where the opponent takes over to where the singers change again.
class FoodMusicController : public MusicController {
public:
    void OnMusicLoaded() override;

private:
    FIELDS(FoodMusicController, MusicController)
};

}
