#include "game/flow/songs/song_disc_avatar.h"
#include "engine/base/register.h"

namespace turnsong {

std::shared_ptr<Picture> SongDiscAvatar::getAvatar(const std::string& songId) const {
    for (std::size_t i = 0; i < std::min(listId.size(), listAvatar.size()); ++i)
        if (songId.find(listId[i]) != std::string::npos) return listAvatar[i];
    return listAvatar.empty() ? nullptr : listAvatar.front();
}

REGISTER(SongDiscAvatar)

}
