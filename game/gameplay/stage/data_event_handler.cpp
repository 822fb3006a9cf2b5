#include "game/gameplay/stage/data_event_handler.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/catalogue/event_data_reader.h"
#include "game/core/debug_log.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/tools/modscript/mod_script_event_converter.h"
#include <set>

namespace turnsong {

void DataEventHandler::Start() {
    if (DebugLog::isOn) LogUnusedReactions();
    ExpandMacros();
    ExportNoteEventData();
    if (listNoteEventsDataRuntime.empty()) ExportNoteEventDataFromJson();
    else if (asset || eventJsonV2 || eventLua)
        LogWarning("{}: its file of events isn't read, because a reaction has a time of its own", PathOf(*object));
    if (Vesk::EventHandler::ins) Vesk::EventHandler::ins->AppendNoteEventListener(listNoteEvents);
}

// Only the first reaction that fits an event is used.
void DataEventHandler::LogUnusedReactions() const {
    std::set<std::tuple<Vesk::NoteEventType, int, std::string, bool>> known;
    for (const Vesk::NoteEventItem& item : listNoteEvents)
        if (!known.emplace(item.eventType, item.noteID, item.noteTag, item.mustHitSection).second)
            DebugLog::LogWarning("{}: a reaction isn't used, because an earlier one has the same noteTag \"{}\"",
                                 PathOf(*object), item.noteTag);
}

// ---- reading the events

// The new events have the same times as the event that they are made from.
void DataEventHandler::ExpandMacros() {
    if (!macros) return;
    const std::vector sources = listNoteEvents;
    for (const Vesk::NoteEventItem& source : sources)
        for (const Vesk::NoteEventItem& made : macros->GetMappingNotes(source)) {
            Vesk::NoteEventItem& event = listNoteEvents.emplace_back(
                made.noteID, made.noteTag, made.eventName, made.mappingEventData1, made.mappingEventData2,
                made.mappingEventData3, source.mustHitSection, Vesk::NoteEventType::DATA_MUSIC_TRIGGER, -1, -1, -1);
            event.startTimes = source.startTimes;
            event.curSteps = source.curSteps;
            event.curBeats = source.curBeats;
        }
}

void DataEventHandler::ExportNoteEventData() {
    for (const Vesk::NoteEventItem& item : listNoteEvents) {
        const auto add = [&](float time, int step, int beat) {
            listNoteEventsDataRuntime.emplace_back(item.noteID, item.noteTag, item.eventName, item.eventData1,
                                                   item.eventData2, item.eventData3, item.mustHitSection, time, step,
                                                   beat);
        };
        for (float time : item.startTimes) add(time, -1, -1);
        for (int step : item.curSteps) add(-1, step, -1);
        for (int beat : item.curBeats) add(-1, -1, beat);
    }
    // Events by step or beat have a startTime of -1 here, so they come before others that are due at the same time.
    std::ranges::stable_sort(listNoteEventsDataRuntime, {}, &NoteEventData::startTime);
}

// Returns the time at which a number of steps or beats is reached. There is a span for each tempo, with the number of
// steps and beats before it. Without any, `bpm` applies.
static float TimeOf(int count, int BPMInfo::* countAtStart, float secondsAtTempo1, const std::vector<BPMInfo>& spans,
                    int bpm) {
    float time = float(count) * secondsAtTempo1 / float(bpm);
    for (const BPMInfo& span : spans) {
        const int left = std::max(count - span.*countAtStart, 0);
        time = span.startTime + float(left) * secondsAtTempo1 / float(span.toBpm);
        if (time < span.endTime) break;
    }
    return time;
}

static void SetTime(NoteEventData& event, const std::vector<BPMInfo>& spans, int bpm) {
    if (event.curStep >= 0) event.SetStartTime(TimeOf(event.curStep, &BPMInfo::curStepAtStartTime, 15, spans, bpm));
    else if (event.curBeat >= 0)
        event.SetStartTime(TimeOf(event.curBeat, &BPMInfo::curBeatAtStartTime, 60, spans, bpm));
}

// Returns the tempo that applies to an event of a script. There is none before the first one.
static std::vector<BPMInfo> TempoAt(const NoteEventData& event, const std::vector<BPMInfo>& tempos) {
    std::vector<BPMInfo> found;
    for (const BPMInfo& tempo : tempos)
        if (event.curStep >= 0 ? event.curStep >= tempo.curStepAtStartTime : event.curBeat >= tempo.curBeatAtStartTime)
            found = {tempo};
    return found;
}

void DataEventHandler::ExportNoteEventDataFromJson() {
    auto& events = listNoteEventsDataRuntime;
    const auto read = [&](const std::shared_ptr<TextAsset>& file, const char* place, auto reader) {
        if (!file) return;
        const std::size_t before = events.size();
        try {
            reader(file->text);
            if (events.size() == before) LogWarning("{}: there are no events in {}", file->name, place);
        } catch (const std::exception& error) {
            LogError("{}: events can't be read: {}", file->name, error.what());
        }
    };
    read(asset, "/song/notes",
         [&](const std::string& text) { EventDataReader::ReadSections(text, isConvertEventV1ToV2, events); });
    read(eventJsonV2, "/song/events", [&](const std::string& text) { EventDataReader::ReadGroups(text, events); });
    read(eventLua, "blocks of \"if curStep\" or \"if curBeat\"", [&](const std::string& text) {
        for (NoteEventData& event : ModScriptEventConverter::Convert(text)) {
            if (!listBPMChanged.empty()) SetTime(event, TempoAt(event, listBPMChanged), listBPMChanged[0].toBpm);
            events.push_back(std::move(event));
        }
    });
}

// ---- raising the events

void DataEventHandler::SetTimes() {
    auto& events = listNoteEventsDataRuntime;
    const LevelData& chart = *MusicController::ins->levelData;
    for (NoteEventData& event : events)
        if (event.startTime < 0) SetTime(event, chart.listBPMChanged, chart.bpm);
    std::erase_if(events, [](const NoteEventData& event) { return event.startTime < 0; });
    std::ranges::stable_sort(events, {}, &NoteEventData::startTime);
    hasTimes = true;
}

void DataEventHandler::TriggerEvent(float time) {
    if (!Vesk::EventHandler::ins) return;
    if (!hasTimes) SetTimes();
    while (next < listNoteEventsDataRuntime.size() && listNoteEventsDataRuntime[next].startTime <= time) {
        const NoteEventData& event = listNoteEventsDataRuntime[next++];
        const bool isFlash = ToLower(event.eventName).find("flash") != std::string::npos;
        if (isFlash && !SettingController::isFlashLightEnable()) continue;
        const bool isAnswered = Vesk::EventHandler::ins->HandleEvent(Vesk::NoteEventType::DATA_MUSIC_TRIGGER, event.id,
                                                                     event.tag, event.mustHitSection);
        if (!isAnswered)
            DebugLog::LogWarning("{}: no reaction has the eventType DATA_MUSIC_TRIGGER, noteTag \"{}\", noteID {} and "
                                 "mustHitSection {}",
                                 PathOf(*object), event.tag, event.id, event.mustHitSection);
    }
}

REGISTER(DataEventHandler)

}
