#pragma once
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

// Plays a random excerpt of a song. It begins where the opponent takes over, and ends at a later change between the
// singers.
class FoodMusicController : public MusicController {
public:
    void OnMusicLoaded() override;

private:
    FIELDS(FoodMusicController, MusicController)
};

}
