#include "game/gameplay/stage/note_event_item.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/game_mode.h"

namespace turnsong::Vesk {

static NoteEventTriggerType TriggerNamed(std::string eventName) {
    std::ranges::replace(eventName, ' ', '_');
    return ValueNamed<NoteEventTriggerType>(eventName).value_or(NoteEventTriggerType::None);
}

NoteEventItem::NoteEventItem(int noteId, std::string noteTag, const std::string& eventName, const std::string& data1,
                             const std::string& data2, const std::string& data3, bool isPlayerNote,
                             NoteEventType moment, float time, int step, int beat)
    : noteID(noteId), noteTag(std::move(noteTag)), eventName(Trim(eventName)), eventData1(Trim(data1)),
      eventData2(Trim(data2)), eventData3(Trim(data3)), mappingEventData1(eventData1), mappingEventData2(eventData2),
      mappingEventData3(eventData3), mustHitSection(isPlayerNote), triggerType(TriggerNamed(eventName)) {
    name = this->noteTag;
    eventType = moment;
    AddStartTime(time);
    AddStep(step);
    AddBeat(beat);
}

template<class T> static void Enter(std::vector<T>& values, T value) {
    const auto place = std::ranges::lower_bound(values, value);
    if (place == values.end() || *place != value) values.insert(place, value);
}

void NoteEventItem::AddStartTime(float time) {
    if (time >= 0) Enter(startTimes, time);
}

void NoteEventItem::AddStep(int step) {
    if (step > 0) Enter(curSteps, step);
}

void NoteEventItem::AddBeat(int beat) {
    if (beat > 0) Enter(curBeats, beat);
}

void NoteEventItem::UpdateNoteTag() {
    noteTag = eventName + "_" + mappingEventData1 + "_" + mappingEventData2 + "_" + mappingEventData3;
}

std::string NoteEventItem::ToString() const {
    std::string times;
    for (float time : startTimes) times += (times.empty() ? "" : ",") + ShowNumber(time);
    return Format("name = {} - eventType = {} - noteID = {} - noteTag = {} - eventName = {} - mappingEventData1 = {}"
                  " - mappingEventData2 = {} - mappingEventData3 = {} - mustHitSection = {} - triggerType = {}"
                  " - ignoreGenerateNote = {} - startTimes = {}",
                  name, NameOf(eventType), noteID, noteTag, eventName, mappingEventData1, mappingEventData2,
                  mappingEventData3, mustHitSection ? "True" : "False", NameOf(triggerType),
                  ignoreGenerateNote ? "True" : "False", times);
}

REGISTER(EventItem)
REGISTER(NoteEventItem)

}
