#pragma once
#include "engine/base/signal.h"
#include "game/core/singleton.h"
#include "game/gameplay/stage/note_event_item.h"
#include <deque>

namespace turnsong::Vesk {

// Where the moments of a song meet the reactions that its stage lists. A scene that plays songs has one, above its game.
class EventHandler : public TheOne<EventHandler> {
public:
    std::vector<NoteEventItem> noteEvents;     // set in the scene: reactions of its own, before those of any stage
    std::deque<NoteEventItem> reactions;       // all of them, in place while they become more
    Signal<const NoteEventItem&> onMusicEvent; // those timed by the music; the running game acts on them

    void ForgetStage(); // what its stages have appended, and late reactions
    void AppendNoteEventListener(const std::vector<NoteEventItem>&);
    NoteEventItem* GetEvent(NoteEventType moment, int noteId, const std::string& tag, bool mustHit);

    // True when a reaction took the moment; of a note to be generated, when that shall not be.
    bool HandleEvent(NoteEventType moment, int noteId, const std::string& tag, bool mustHit);

protected:
    void Wake() override;

private:
    FIELDS(EventHandler, Component, noteEvents)
};

}
