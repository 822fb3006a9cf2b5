#pragma once
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

// Plays a part of a song, which chance chooses: from where the opponent takes over to where the singers change again.
class FoodMusicController : public MusicController {
public:
    void OnMusicLoaded() override;

private:
    FIELDS(FoodMusicController, MusicController)
};

}
