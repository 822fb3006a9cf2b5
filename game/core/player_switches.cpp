#include "game/core/player_switches.h"
#include "engine/base/service.h"
#include "engine/store/settings.h"

namespace turnsong {
using namespace engine;

bool StoredSwitch::operator()() const { return The<Settings>().GetInt(key, 1) > 0; }

void StoredSwitch::Set(bool isOn) const {
    The<Settings>().SetInt(key, isOn);
    if (isSavedAtOnce) The<Settings>().Save();
}

}
