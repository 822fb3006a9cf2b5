#include "game/progression/activity/action_event.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(ActionEvent)

}
