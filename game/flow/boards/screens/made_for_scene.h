#pragma once
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "game/flow/scene_controller.h"

namespace turnsong {

// Returns the leaderboard of this type in the current scene. On first use, creates it from a template in
// templates/boards/.
template<class Board> Board& MadeForScene(const std::string& name) {
    Game& game = The<Game>();
    if (auto* board = game.Find<Board>(true)) return *board;
    Object* made = Instantiate("templates/boards/" + name, game.root.NeedBelow<SceneController>().object);
    made->name = name;
    return made->Need<Board>();
}

}
