#include "game/gameplay/run/note_theme_data.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"

namespace turnsong {

REGISTER(NoteThemeData)
REGISTER(SpriteListData)
REGISTER(NoteSpriteList)

}
