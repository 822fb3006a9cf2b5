#include "game/gameplay/run/laid_notes.h"
#include "game/gameplay/run/box_base.h"

namespace turnsong {

bool IsLaid(const BoxBaseData& note, const NoteMappingData* looks) {
    const auto* look = looks ? looks->FindTemplate(note.note_id, note.note_tag, note.mustHitSection) : nullptr;
    const BoxBase* box = look && look->noteTemplate ? look->noteTemplate->object->Get<BoxBase>() : nullptr;
    return box && !box->isMustTouch;
}

void LeaveOutLaidNotes(LevelData& chart, const NoteMappingData* looks) {
    for (const BoxBaseDataPtr& note : chart.boxes) note->isSkip |= IsLaid(*note, looks);
}

}
