#pragma once
#include "engine/draw/picture.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Finds the picture on the disc that SongOptionPopup shows for a song.
class SongDiscAvatar : public TheOne<SongDiscAvatar> {
public:
    // Set in the scene: a song whose id contains one of the texts in `listId` gets the picture with the same index. The
    // first picture is also the default.
    std::vector<std::string> listId;
    std::vector<std::shared_ptr<Picture>> listAvatar;

    std::shared_ptr<Picture> getAvatar(const std::string& songId) const;

    FIELDS(SongDiscAvatar, Component, listId, listAvatar)
};

}
