#pragma once
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

// Two arrows, on a song's row and in its options, that select whether notes fall or rise. Rising notes have to be
// unlocked with an advert. The choice is kept until another song is shown there.
class SelectGameNoteDirection : public Component {
public:
    // set in the template
    NoteDirection noteDirection = NoteDirection::UP_TO_DOWN; // selected at first, unless it is locked
    Ref<TabHeader> tabNoteUp, tabNoteDown;
    Ref<Object> iconNoteUpLock;

    void Init(const SongPtr&, GameMode); // hides itself for songs whose notes only fall
    void SelectGameNoteDown() { Select(NoteDirection::UP_TO_DOWN); }
    void SelectGameNoteUp();
    void SwapGameNote();

private:
    void ShowLock();
    void Select(NoteDirection);
    void UnlockNoteUpByAd(const SongPtr& asked);

    SongPtr song;
    GameMode gameMode = GameMode::FreePlay;
    NoteDirection usualDirection = NoteDirection::UP_TO_DOWN; // as set in the template

    FIELDS(SelectGameNoteDirection, Component, noteDirection, tabNoteUp, tabNoteDown, iconNoteUpLock)
    OPERATIONS(SelectGameNoteDown, SelectGameNoteUp, SwapGameNote)
};

}
