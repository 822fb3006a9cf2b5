#pragma once
#include "engine/scene/routine.h"

namespace turnsong {
using namespace engine;

// Asks the player once whether ads may be chosen by what is known of him, where a remote value wants that. Over when he has
// answered. The answer is kept for ad networks; posters are the same for everybody.
Routine AskForAdConsent();

}
