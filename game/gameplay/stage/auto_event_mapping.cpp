#include "game/gameplay/stage/auto_event_mapping.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include <array>

namespace turnsong {

REGISTER(AutoEvent)
REGISTER(AutoEventMapping)

static std::string Fill(const std::string& pattern, const std::string& own, const std::array<std::string, 3>& texts) {
    LogInfo("sourceEventDatas: {} - {}", own, pattern);
    const std::size_t dollar = pattern.find('$');
    if (dollar == pattern.npos) return pattern.empty() ? own : pattern;
    const std::string placeholder = pattern.substr(dollar, 2);
    const int number = placeholder.size() == 2 ? placeholder[1] - '0' : -1;
    if (number < 0 || number > 9) {
        LogError("Invalid index: {}", ToUtf8(FromUtf8(pattern.substr(dollar + 1)).substr(0, 1)));
        return own;
    }
    LogInfo("index: {0} - {0}", number);
    if (number < 1 || number > 3) return own;
    const std::string& text = texts[std::size_t(number - 1)];
    LogInfo("mapingEventDatas: {} - {} - {}", pattern, number, text);
    return Replace(pattern, placeholder, text);
}

std::vector<Vesk::NoteEventItem> AutoEvent::GetMappingNotes(const Vesk::NoteEventItem& source) const {
    const std::array texts{source.mappingEventData1, source.mappingEventData2, source.mappingEventData3};
    std::vector<Vesk::NoteEventItem> events;
    for (const Vesk::NoteEventItem& pattern : mappingEventItems) {
        Vesk::NoteEventItem& event = events.emplace_back();
        event.eventName = pattern.eventName;
        event.noteID = pattern.noteID;
        event.name = pattern.name;
        event.mappingEventData1 = Fill(pattern.mappingEventData1, texts[0], texts);
        event.mappingEventData2 = Fill(pattern.mappingEventData2, texts[1], texts);
        event.mappingEventData3 = Fill(pattern.mappingEventData3, texts[2], texts);
        event.UpdateNoteTag();
    }
    return events;
}

std::vector<Vesk::NoteEventItem> AutoEventMapping::GetMappingNotes(const Vesk::NoteEventItem& source) const {
    std::vector<Vesk::NoteEventItem> events;
    bool isMacro = false;
    for (const AutoEvent& macro : autoEvents) {
        if (macro.eventName != source.eventName) continue;
        isMacro = true;
        for (Vesk::NoteEventItem& event : macro.GetMappingNotes(source)) events.push_back(std::move(event));
    }
    if (isMacro) LogInfo("GetMappingNotes: {} - {}", source.eventName, events.size());
    return events;
}

}
