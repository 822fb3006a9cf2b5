#pragma once
#include "engine/draw/picture.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Finds the picture for the disc of a song.
class SongDiscAvatar : public TheOne<SongDiscAvatar> {
public:
    // set in the scene; the first picture is also the default
    std::vector<std::string> listId; // parts of songs' ids
    std::vector<std::shared_ptr<Picture>> listAvatar;

    std::shared_ptr<Picture> getAvatar(const std::string& songId) const;

    FIELDS(SongDiscAvatar, Component, listId, listAvatar)
};

}
