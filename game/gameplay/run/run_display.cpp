#include "game/gameplay/run/run_display.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(RunDisplay)

}
