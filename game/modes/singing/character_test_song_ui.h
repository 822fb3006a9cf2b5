#pragma once
#include "game/flow/songs/song_ui.h"
#include "game/modes/singing/character_config.h"

namespace turnsong {

// A song in the list of one singer of the Solo mode. It is unlocked for this singer only, and has a high score per
// singer. It can't be a favourite.
class CharacterTestSongUI : public SongUI {
public:
    void SetCurrentCharacter(const CharacterData& singer) { characterID = singer.characterID; } // call before SetInfo
    void SetInfo(const std::string& number, const SongPtr&) override;

protected:
    void StartSong(const SongPtr&) override;
    SongLock LockOf(const SongPtr&) const override;

private:
    std::string characterID;

    FIELDS(CharacterTestSongUI, SongUI)
};

// A song in the list of the A cappella mode, where the opponent sings alone. Always uses the hard chart, which has all
// notes of the opponent.
class CharacterTestSongUIV2 : public SongUI {
protected:
    void StartSong(const SongPtr&) override;

private:
    FIELDS(CharacterTestSongUIV2, SongUI)
};

}
