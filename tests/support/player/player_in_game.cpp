#include "tests/support/player/player_in_game.h"

namespace turnsong {

PlayerInGame::PlayerInGame() = default;
PlayerInGame::~PlayerInGame() = default;

}
