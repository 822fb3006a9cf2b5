#pragma once
#include "engine/base/signal.h"
#include "game/core/singleton.h"
#include "game/gameplay/stage/note_event_item.h"
#include <deque>

namespace turnsong::Vesk {

// Runs a stage's reactions to the events of a song. Each scene that plays songs has one, above its GameController.
class EventHandler : public TheOne<EventHandler> {
public:
    std::vector<NoteEventItem> noteEvents; // set in the scene: its own reactions, which come before those of a stage
    std::deque<NoteEventItem> reactions;   // all reactions; a deque keeps them in place while others are added
    Signal<const NoteEventItem&> onMusicEvent; // the song has reached this reaction's time; the running game handles it

    void ForgetStage(); // removes the reactions that stages have added, and cancels delayed ones
    void AppendNoteEventListener(const std::vector<NoteEventItem>&);
    NoteEventItem* GetEvent(NoteEventType moment, int noteId, const std::string& tag, bool mustHit);

    // Runs the first reaction that fits, and returns true if there is one. For GENERATE_NOTE, returns true if the note
    // must not be spawned.
    bool HandleEvent(NoteEventType moment, int noteId, const std::string& tag, bool mustHit);

    void SampleEvent(); // for content authors who try out a reaction: writes a line to the log

protected:
    void Wake() override;

private:
    FIELDS(EventHandler, Component, noteEvents)
    OPERATIONS(SampleEvent)
};

}
