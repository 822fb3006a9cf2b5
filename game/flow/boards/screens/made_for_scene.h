#pragma once
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "game/flow/scene_controller.h"

namespace turnsong {

// The board of a kind that lies over this scene, from templates/boards/. It is made when it is first opened.
template<class Board> Board& MadeForScene(const std::string& name) {
    Game& game = The<Game>();
    if (auto* board = game.Find<Board>(true)) return *board;
    Object* made = Instantiate("templates/boards/" + name, game.Find<SceneController>()->object);
    made->name = name;
    return made->Need<Board>();
}

}
