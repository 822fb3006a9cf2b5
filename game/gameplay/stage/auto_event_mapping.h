#pragma once
#include "engine/base/asset.h"
#include "game/gameplay/stage/note_event_item.h"

namespace turnsong {
using namespace engine;

// A macro: one event of a song that stands for several others. Each of these has three texts, in which $1, $2 and $3
// are replaced by the texts of the original event. An empty text is copied from the original. Only the first
// placeholder of a text is replaced: in "$1 $2", only $1.
struct AutoEvent {
    std::string eventName;
    std::vector<Vesk::NoteEventItem> mappingEventItems;

    std::vector<Vesk::NoteEventItem> GetMappingNotes(const Vesk::NoteEventItem& source) const;

    FIELDS(AutoEvent, NoBase, eventName, mappingEventItems)
};

class AutoEventMapping : public Asset {
public:
    std::vector<AutoEvent> autoEvents;

    // Returns the events of all macros that have the name of `source`. The caller has to set their times.
    std::vector<Vesk::NoteEventItem> GetMappingNotes(const Vesk::NoteEventItem& source) const;

    FIELDS(AutoEventMapping, Asset, autoEvents)
};

}
