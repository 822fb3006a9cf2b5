#include "game/catalogue/note_mapping_data.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(NoteMatch)
REGISTER(NoteMappingItem)
REGISTER(NoteMappingTemplate)
REGISTER(NoteMappingData)

namespace {

template<class Entry>
const Entry* FindFitting(const std::vector<Entry>& entries, int noteId, const std::string& noteTag, bool isPlayerNote) {
    for (const Entry& entry : entries)
        if (entry.Fits(noteId, noteTag, isPlayerNote)) return &entry;
    return nullptr;
}

}

void NoteMappingItem::ApplyTo(BoxBaseData& note) const {
    if (mappingId != ANY_ID) note.note_id = mappingId;
    note.note_tag = mappingTag;
    if (mappingNoteType == -1) note.isSkip = true;
    if (mappingNoteType == 1 || mappingNoteType == 2) note.mustHitSection = mappingNoteType == 2;
    note.isMapped = true;
}

const NoteMappingItem* NoteMappingData::FindMappingItem(int noteId, const std::string& noteTag, bool isPlayerNote) const {
    const NoteMappingItem* found = FindFitting(listRuntime, noteId, noteTag, isPlayerNote);
    return found ? found : FindFitting(list, noteId, noteTag, isPlayerNote);
}

const NoteMappingTemplate* NoteMappingData::FindTemplate(int noteId, const std::string& noteTag,
                                                         bool isPlayerNote) const {
    return FindFitting(listNoteTemplate, noteId, noteTag, isPlayerNote);
}

std::shared_ptr<Template> NoteMappingData::GetNoteTemplate(int noteId, const std::string& noteTag, bool isPlayerNote,
                                                           bool isLong) const {
    const NoteMappingTemplate* found = FindTemplate(noteId, noteTag, isPlayerNote);
    return found ? found->GetTemplate(isLong) : nullptr;
}

}
