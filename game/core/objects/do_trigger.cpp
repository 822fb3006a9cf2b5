#include "game/core/objects/do_trigger.h"
#include "engine/base/register.h"

namespace turnsong {
REGISTER(DoTrigger)
}
