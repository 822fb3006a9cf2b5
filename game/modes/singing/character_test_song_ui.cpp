#include "game/modes/singing/character_test_song_ui.h"
#include "engine/base/register.h"

namespace turnsong {

void CharacterTestSongUI::SetInfo(const std::string& number, const SongPtr& shown) {
    SongUI::SetInfo(number, shown);
    if (highScore) highScore->RefreshInfo(gameMode, characterID + "_" + shown->id);
    if (favoriteStar) favoriteStar->object->SetActive(false);
}

void CharacterTestSongUI::StartSong(const SongPtr& chosen) {
    play.ownDifficulty = selectMode->Shown();
    SongUI::StartSong(chosen);
}

SongLock CharacterTestSongUI::LockOf(const SongPtr& one) const { return {gameMode, one, characterID}; }

void CharacterTestSongUIV2::StartSong(const SongPtr& chosen) {
    play.ownDifficulty = DifficultMode::hard;
    SongUI::StartSong(chosen);
}

REGISTER(CharacterTestSongUI)
REGISTER(CharacterTestSongUIV2)

}
