#include "game/catalogue/note_event_data.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(NoteEventData)

}
