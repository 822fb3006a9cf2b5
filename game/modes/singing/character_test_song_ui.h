#pragma once
#include "game/flow/songs/song_ui.h"
#include "game/modes/singing/character_config.h"

namespace turnsong {

// A tune that one singer can sing alone. It opens for him only, and he has a best score of his own.
class CharacterTestSongUI : public SongUI {
public:
    void SetCurrentCharacter(const CharacterData& singer) { characterID = singer.characterID; } // before SetInfo
    void SetInfo(const std::string& number, const SongPtr&) override;

protected:
    void StartSong(const SongPtr&) override;
    SongLock LockOf(const SongPtr&) const override;

private:
    std::string characterID;

    FIELDS(CharacterTestSongUI, SongUI)
};

// A song whose opponent can sing alone; always with all his notes.
class CharacterTestSongUIV2 : public SongUI {
protected:
    void StartSong(const SongPtr&) override;

private:
    FIELDS(CharacterTestSongUIV2, SongUI)
};

}
