#include "game/modes/orientation/game_landscape_song_ui.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

void GameLandscapeSongUI::StartSong(const SongPtr& chosen) {
    asked = chosen;
    if (SelectTapAreaControlMode::ins) SelectTapAreaControlMode::ins->Show(this);
    else StartPlaySong();
}

// Uses the difficulty and side that are selected now, not those from before the choice.
void GameLandscapeSongUI::StartPlaySong() {
    if (selectMode) TheLevel().gameDifficultMode = selectMode->currentDifficultMode;
    play.isSwapCharacter = swapCharacterSelect->isSwapCharacter;
    SongUI::StartSong(asked);
}

REGISTER(GameLandscapeSongUI)

}
