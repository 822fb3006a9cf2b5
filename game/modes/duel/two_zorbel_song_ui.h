#pragma once
#include "game/core/singleton.h"
#include "game/flow/songs/song_ui.h"

namespace turnsong {

// A song in the list of duels. Before it begins the players choose who sings whom.
class TwoZorbelSongUI : public SongUI {
public:
    void StartPlaySong(const SongPtr&); // they have chosen

protected:
    void StartSong(const SongPtr&) override;

private:
    FIELDS(TwoZorbelSongUI, SongUI)
};

// Asks who sings whom, or lets chance decide. Who sings above sees his face turned to him.
class TwoZorbelSongUIDetail : public TheOne<TwoZorbelSongUIDetail> {
public:
    // ---- set in the scene
    Ref<Object> container;             // all of it
    Ref<Image> character1, character2; // the song's own singer, and the opponent
    std::vector<Ref<Object>> selectCharacter1,
        selectCharacter2; // seen while the lower player sings the one, or the other

    Ref<Button> btnPlay; // rests while chance chooses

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
    SongPtr song; // the row may show another one by now
    Routine picking;

    FIELDS(TwoZorbelSongUIDetail, Component, container, character1, character2, selectCharacter1, selectCharacter2,
           btnPlay)
    OPERATIONS(Hide, SelectCharacter1, SelectCharacter2, SelectRandomCharacter, PlaySong)
};

}
