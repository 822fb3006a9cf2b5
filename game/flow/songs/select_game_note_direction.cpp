#include "game/flow/songs/select_game_note_direction.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/analytics.h"
#include "engine/scene/game.h"
#include "game/flow/watch_ad.h"

namespace turnsong {

void SelectGameNoteDirection::Init(const SongPtr& shown, GameMode mode) {
    // The same condition as for the song list of FreePlayNoteUp
    const bool hasRisingNotes = shown->hasNoteUpMode && !shown->isFreePlayOnly;
    if (!song) usualDirection = noteDirection;
    if (shown != song) noteDirection = usualDirection;
    song = shown;
    gameMode = mode;
    if (!hasRisingNotes || !song->IsNoteUpUnlocked(gameMode)) noteDirection = NoteDirection::UP_TO_DOWN;
    object->SetActive(hasRisingNotes);
    ShowLock();
    Select(noteDirection);
}

void SelectGameNoteDirection::ShowLock() { iconNoteUpLock->SetActive(!song->IsNoteUpUnlocked(gameMode)); }

void SelectGameNoteDirection::Select(NoteDirection direction) {
    noteDirection = direction;
    tabNoteUp->setActive(direction == NoteDirection::DOWN_TO_UP);
    tabNoteDown->setActive(direction == NoteDirection::UP_TO_DOWN);
}

void SelectGameNoteDirection::SelectGameNoteUp() {
    if (song->IsNoteUpUnlocked(gameMode)) return Select(NoteDirection::DOWN_TO_UP);
    WatchAdFor({this, [this, asked = song] { UnlockNoteUpByAd(asked); }});
}

void SelectGameNoteDirection::SwapGameNote() {
    if (noteDirection == NoteDirection::DOWN_TO_UP) SelectGameNoteDown();
    else SelectGameNoteUp();
}

// Called after the advert. By then, the row may show another song. Updates all instances, because a song's row and its
// options both show the lock.
void SelectGameNoteDirection::UnlockNoteUpByAd(const SongPtr& asked) {
    asked->UnlockNoteUp(gameMode);
    The<Analytics>().Note("SelectGameNoteDirection:Unlock:" + asked->id);
    for (auto* one : object->game->FindAll<SelectGameNoteDirection>()) one->ShowLock();
    if (asked == song) Select(NoteDirection::DOWN_TO_UP);
}

REGISTER(SelectGameNoteDirection)

}
