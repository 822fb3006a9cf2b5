#include "game/flow/banners/songs_of_target.h"
#include "game/catalogue/level_controller.h"
#include <algorithm>

namespace turnsong {

SongPtr FirstSongOf(const std::string& id) {
    const auto& songs = TheLevel().listAllSongs;
    const auto isOfIt = [&id](const SongPtr& song) { return song->modId == id || song->weekId == id; };
    const auto found = id.empty() ? songs.end() : std::ranges::find_if(songs, isOfIt);
    return found == songs.end() ? nullptr : *found;
}

void SelectForPage(const std::string& page, const std::string& id) {
    LevelController& level = TheLevel();
    const SongPtr song = FirstSongOf(id);
    if (song) level.currentWeek = song->week;
    level.screenId = song ? "" : id; // an id without songs may be that of an item in the wardrobe
    level.screenName = page;
}

}
