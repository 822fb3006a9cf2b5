#pragma once
#include "engine/scene/scenes.h"
#include "engine/store/resources.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

// A new player in a running game that draws nothing.
class PlayerInGame : public NewPlayer {
protected:
    PlayerInGame();
    ~PlayerInGame() override;

    Game game{clock};
    Scenes scenes{game};
    Resources resources{{}};

private:
    Provide<Game> providedGame{game};
    Provide<Scenes> providedScenes{scenes};
    Provide<Resources> providedResources{resources};
};

}
