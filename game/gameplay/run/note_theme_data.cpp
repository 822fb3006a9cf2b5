#include "game/gameplay/run/note_theme_data.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "game/core/player_data_store.h"

namespace turnsong {

REGISTER(NoteThemeData)
REGISTER(SpriteListData)
REGISTER(NoteSpriteList)

std::vector<Color> LaneColors(const std::string& skin) {
    std::vector<Color> colors;
    for (int lane = 0; lane < 4; ++lane) colors.push_back(PlayerDataStore::GetNoteColor(Format("{}_{}", skin, lane)));
    return colors;
}

}
