#include "game/ui/widgets/do_trigger.h"
#include "engine/base/register.h"

namespace turnsong {
REGISTER(DoTrigger)
}
