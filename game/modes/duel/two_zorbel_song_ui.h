#pragma once
#include "game/core/singleton.h"
#include "game/flow/songs/song_ui.h"

namespace turnsong {

// A song in the list of the duel mode. Before it starts, the players choose their singers.
class TwoZorbelSongUI : public SongUI {
public:
    void SetInfo(const std::string& number, const SongPtr&) override;
    void StartPlaySong(const SongPtr&); // called once the players have chosen

protected:
    void StartSong(const SongPtr&) override;

private:
    FIELDS(TwoZorbelSongUI, SongUI)
};

// The panel where players choose their singers, or start a random choice. The upper player's singer is shown upside
// down, to face that player.
class TwoZorbelSongUIDetail : public TheOne<TwoZorbelSongUIDetail> {
public:
    // ---- set in the template
    Ref<Object> container;             // the whole panel
    Ref<Image> character1, character2; // the singers of the song's player part and of its opponent part
    // Signs for the lower player's choice: selectCharacter1 is shown if it is character1, otherwise selectCharacter2
    std::vector<Ref<Object>> selectCharacter1, selectCharacter2;

    Ref<Button> btnPlay; // disabled during a random choice

    void Show(TwoZorbelSongUI&, const SongPtr&);
    void Hide();
    void SelectCharacter1();
    void SelectCharacter2();
    void SelectRandomCharacter();
    void PlaySong();

private:
    void Select(bool isFirstBelow);
    Routine RandomPick();

    Ref<TwoZorbelSongUI> currentSongUI;
    SongPtr song; // the chosen song; by now, the list may use the row `currentSongUI` for another song
    Routine picking;

    FIELDS(TwoZorbelSongUIDetail, Component, container, character1, character2, selectCharacter1, selectCharacter2,
           btnPlay)
    OPERATIONS(Hide, SelectCharacter1, SelectCharacter2, SelectRandomCharacter, PlaySong)
};

}
