#include "game/gameplay/rules/lucky_item_manager.h"
#include "engine/base/register.h"

namespace turnsong {
REGISTER(LuckyItemManager)
}
