#pragma once
#include "engine/base/asset.h"
#include "game/gameplay/stage/note_event_item.h"

namespace turnsong {
using namespace engine;

// One event of a song that stands for several. Each of them has three texts, in which $1, $2 or $3 stands for a text of
// the event itself; an empty one is taken over as it is. Of several placeholders in a text only the first is filled in.
struct AutoEvent {
    std::string eventName;
    std::vector<Vesk::NoteEventItem> mappingEventItems;

    std::vector<Vesk::NoteEventItem> GetMappingNotes(const Vesk::NoteEventItem& source) const;

    FIELDS(AutoEvent, NoBase, eventName, mappingEventItems)
};

class AutoEventMapping : public Asset {
public:
    std::vector<AutoEvent> autoEvents;

    // Those of all that have the event's name. They have no times of their own.
    std::vector<Vesk::NoteEventItem> GetMappingNotes(const Vesk::NoteEventItem& source) const;

    FIELDS(AutoEventMapping, Asset, autoEvents)
};

}
