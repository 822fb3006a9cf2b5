#pragma once
#include "game/core/singleton.h"
#include "game/flow/songs/song_ui.h"

namespace turnsong {

// A song in the list of the duel mode. Before it starts, the players choose their singers.
class TwoZorbelSongUI : public SongUI {
public:
    void StartPlaySong(const SongPtr&); // called once the players have chosen

protected:
    void StartSong(const SongPtr&) override;

private:
    FIELDS(TwoZorbelSongUI, SongUI)
};

// The panel where players choose their singers, or let chance decide. The upper player's singer is shown upside down,
// to face that player.
class TwoZorbelSongUIDetail : public TheOne<TwoZorbelSongUIDetail> {
public:
    // ---- set in the scene
    Ref<Object> container;             // the whole panel
    Ref<Image> character1, character2; // the song's own singer, and the opponent
    // selectCharacter1 is shown while the lower player has character1, selectCharacter2 while they have character2
    std::vector<Ref<Object>> selectCharacter1, selectCharacter2;

    Ref<Button> btnPlay; // disabled while chance decides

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
    SongPtr song; // the chosen song; `currentSongUI` may show another one by now
    Routine picking;

    FIELDS(TwoZorbelSongUIDetail, Component, container, character1, character2, selectCharacter1, selectCharacter2,
           btnPlay)
    OPERATIONS(Hide, SelectCharacter1, SelectCharacter2, SelectRandomCharacter, PlaySong)
};

}
