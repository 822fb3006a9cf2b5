#pragma once
#include "engine/app/app.h"
#include "game/core/game_mode.h"

namespace turnsong {
using namespace engine;

// Puts the game into a fresh app: its configuration, and all that lives as long as it runs. No scene is open yet.
void StartGame(App&);

// Opens a song. No id stands for the first one of the mode. Throws if there is no such song.
void OpenSong(App&, const std::string& songId, DifficultMode, GameMode = GameMode::StoryMode);

}
