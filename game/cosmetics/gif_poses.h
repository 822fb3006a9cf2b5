#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/routine.h"
#include "engine/video/gif.h"
#include "game/cosmetics/character_gif_data.h"
#include <map>

namespace turnsong {

// The pictures that a singer's data lead to, in memory.
struct GifPoses {
    std::map<std::string, std::shared_ptr<const Gif>> gifs; // by the pose's name; none, if one can't be used
    std::shared_ptr<Picture> icons, iconDie;                // none: there are none, or they can't be had
    std::string fault;                                      // the file that can't be used, and why; or ""
};
using GifPosesPtr = std::shared_ptr<const GifPoses>;

// Fetches what isn't on the device, and decodes it beside the game. The last value is a GifPosesPtr, which has no GIFs
// when they take more than `mostBytes` of memory together.
Routine LoadGifPoses(std::shared_ptr<CharacterGifData>, std::int64_t mostBytes = 256 << 20);

}
