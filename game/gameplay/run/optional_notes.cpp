#include "game/gameplay/run/optional_notes.h"
#include "game/gameplay/run/box_base.h"

namespace turnsong {

bool IsOptional(const BoxBaseData& note, const NoteMappingData* looks) {
    const auto* look = looks ? looks->FindTemplate(note.note_id, note.note_tag, note.mustHitSection) : nullptr;
    const BoxBase* box = look && look->noteTemplate ? look->noteTemplate->object->Get<BoxBase>() : nullptr;
    return box && !box->isMustTouch;
}

void RemoveOptionalNotes(LevelData& chart, const NoteMappingData* looks) {
    for (const BoxBaseDataPtr& note : chart.boxes) note->isSkip |= IsOptional(*note, looks);
}

}
