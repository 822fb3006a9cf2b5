#include "game/gameplay/stage/auto_event_mapping.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include <array>

namespace turnsong {

REGISTER(AutoEvent)
REGISTER(AutoEventMapping)

static std::string Fill(const std::string& pattern, const std::string& own, const std::array<std::string, 3>& texts) {
    const std::size_t dollar = pattern.find('$');
    if (dollar == pattern.npos) return pattern.empty() ? own : pattern;
    const std::string placeholder = pattern.substr(dollar, 2);
    const int number = placeholder.size() == 2 ? placeholder[1] - '0' : -1;
    if (number >= 1 && number <= 3) return Replace(pattern, placeholder, texts[std::size_t(number - 1)]);
    if (number < 0 || number > 9) LogError("Invalid index: {}", placeholder.substr(1));
    return own;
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
    for (const AutoEvent& macro : autoEvents) {
        if (macro.eventName != source.eventName) continue;
        for (Vesk::NoteEventItem& event : macro.GetMappingNotes(source)) events.push_back(std::move(event));
    }
    if (!events.empty()) LogInfo("GetMappingNotes: {} - {}", source.eventName, events.size());
    return events;
}

}
