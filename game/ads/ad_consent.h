#pragma once
#include "engine/scene/routine.h"

namespace turnsong {
using namespace engine;

// Asks the player once whether ads may be personalised, if a remote value (IS_GDPR_ENABLE) requires it. Ends when the
// player has answered. The answer is stored for ad networks; the game's own posters are the same for everybody.
Routine AskForAdConsent();

}
