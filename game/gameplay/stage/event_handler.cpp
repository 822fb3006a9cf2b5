#include "game/gameplay/stage/event_handler.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"

namespace turnsong::Vesk {

void EventHandler::Wake() {
    TheOne::Wake();
    AppendNoteEventListener(noteEvents);
}

void EventHandler::ForgetStage() {
    The<Tweens>().Kill(this);
    reactions.assign(noteEvents.begin(), noteEvents.end());
}

void EventHandler::AppendNoteEventListener(const std::vector<NoteEventItem>& items) {
    reactions.insert(reactions.end(), items.begin(), items.end());
}

NoteEventItem* EventHandler::GetEvent(NoteEventType moment, int noteId, const std::string& tag, bool mustHit) {
    if (moment == NoteEventType::NONE) return nullptr;
    for (NoteEventItem& item : reactions) {
        const bool fits = item.eventType == moment && (item.noteID == NoteEventItem::ANY_ID || item.noteID == noteId);
        if (fits && item.noteTag == tag && item.mustHitSection == mustHit) return &item;
    }
    return nullptr;
}

bool EventHandler::HandleEvent(NoteEventType moment, int noteId, const std::string& tag, bool mustHit) {
    const NoteEventItem* item = GetEvent(moment, noteId, tag, mustHit);
    if (!item) return false;
    const auto react = [this, moment, item] {
        if (moment == NoteEventType::DATA_MUSIC_TRIGGER) onMusicEvent.Invoke(*item);
        else item->onTrigger.Invoke();
    };
    if (item->delayTime > 0) Delayed(this, item->delayTime, react);
    else react();
    return moment != NoteEventType::GENERATE_NOTE || item->ignoreGenerateNote;
}

void EventHandler::SampleEvent() { LogInfo("Trigger Sample Event"); }

REGISTER(EventHandler)

}
