#pragma once
#include "engine/base/log.h"
#include "engine/scene/scenes.h"

namespace engine {

// A running object tree and its log, for tests of components that need no screen, sound or content. For other
// components, use Stage.
struct BareGame {
    Log log;
    Provide<Log> providedLog{log};
    Clock clock;
    Game game{clock};
    Scenes scenes{game};
    Provide<Game> providedGame{game};
    Provide<Scenes> providedScenes{scenes};
};

}
