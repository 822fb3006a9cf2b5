#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/routine.h"
#include "engine/video/gif.h"
#include "game/cosmetics/character_gif_data.h"
#include <map>

namespace turnsong {

// The decoded images of a CharacterGifData.
struct GifPoses {
    std::map<std::string, std::shared_ptr<const Gif>> gifs; // by the pose's name; empty if any of them can't be used
    std::shared_ptr<Picture> icons, iconDie;                // null if there are none or they can't be loaded
    std::string fault;                                      // which file can't be used, and why; or ""
};
using GifPosesPtr = std::shared_ptr<const GifPoses>;

// Downloads missing files, and decodes all on worker threads. The last value that it yields is a GifPosesPtr, which has
// no GIFs if together they need more than `maxBytes` of memory.
Routine LoadGifPoses(std::shared_ptr<CharacterGifData>, std::int64_t maxBytes = 256 << 20);

}
