#pragma once
#include "game/ui/flow/scene_controller.h"

namespace turnsong {

// How a run or its result leads on to the next song: in the same mode, if the song has it. In the story the player may
// have earned the song by coming so far; then it can be played in `unlockedFor` from now on.
SongStart PrepareNextSong(const SongPtr& next, GameMode unlockedFor);

}
