#include "game/modes/orientation/game_landscape_song_ui.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

// Whether notes fall or rise is set in the template's SelectGameNoteDirection. It is hidden, because the player can't
// change that here.
void GameLandscapeSongUI::SetInfo(const std::string& number, const SongPtr& shown) {
    SongUI::SetInfo(number, shown);
    if (selectGameNoteDirection) selectGameNoteDirection->object->SetActive(false);
}

void GameLandscapeSongUI::StartSong(const SongPtr& chosen) {
    asked = chosen;
    if (SelectTapAreaControlMode::ins) SelectTapAreaControlMode::ins->Show(this);
    else StartPlaySong();
}

// Called when the player has chosen a control scheme. Starts the song with the difficulty and side that the row shows
// now, not with those from when Play was pressed.
void GameLandscapeSongUI::StartPlaySong() {
    if (selectMode) TheLevel().gameDifficultMode = selectMode->currentDifficultMode;
    play.isSwapCharacter = swapCharacterSelect->isSwapCharacter;
    SongUI::StartSong(asked);
}

REGISTER(GameLandscapeSongUI)

}
