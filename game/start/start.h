#pragma once
#include "engine/app/app.h"
#include "game/core/game_mode.h"

namespace turnsong {
using namespace engine;

// Sets up the game in a new app: its configuration, and all objects that live as long as the app. Doesn't open a scene.
void StartGame(App&);

// Opens a song by its id or title. An empty id means the first song of the mode. Throws if there is no such song.
void OpenSong(App&, std::string songId, DifficultMode, GameMode = GameMode::StoryMode);

}
