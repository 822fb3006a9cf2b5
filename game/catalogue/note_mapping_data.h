#pragma once
#include "engine/scene/template.h"
#include "game/catalogue/box_base_data.h"
#include <vector>

namespace turnsong {
using namespace engine;

// Which notes of a chart a rule of a stage is for.
struct NoteMatch {
    static constexpr int ANY_ID = -2;

    int id = 0;       // a note's number, or ANY_ID
    std::string tag;  // exactly
    int noteType = 0; // 0 both sides, 1 the opponent's notes, 2 the player's

    bool Fits(int noteId, const std::string& noteTag, bool isPlayerNote) const {
        return (id == ANY_ID || id == noteId) && tag == noteTag && (noteType == 0 || noteType == (isPlayerNote ? 2 : 1));
    }

    FIELDS(NoteMatch, NoBase, id, tag, noteType)
};

// Rewrites the notes that it fits.
struct NoteMappingItem : NoteMatch {
    int mappingId = 0;       // the new number; ANY_ID keeps the note's own
    std::string mappingTag;  // the new tag, also when empty
    int mappingNoteType = 0; // -1 skips the note, 1 gives it to the opponent, 2 to the player

    void ApplyTo(BoxBaseData& note) const;

    FIELDS(NoteMappingItem, NoteMatch, mappingId, mappingTag, mappingNoteType)
};

// The look of the notes that it fits.
struct NoteMappingTemplate : NoteMatch {
    TemplateWith<"BoxBase"> noteTemplate, noteTemplateLong;
    bool isShortNoteOnly = false; // they are always spawned short

    std::shared_ptr<Template> GetTemplate(bool isLong) const {
        return isLong && !isShortNoteOnly ? noteTemplateLong : noteTemplate;
    }

    FIELDS(NoteMappingTemplate, NoteMatch, noteTemplate, noteTemplateLong, isShortNoteOnly)
};

// How a stage changes the chart that is played on it, and the look of chosen notes. The first entry that fits counts.
class NoteMappingData : public Asset {
public:
    std::vector<NoteMappingItem> list;
    bool isConvertBfToOpId4_7 = false; // the player's notes numbered 4 to 7 are the opponent's
    bool isConvertOpToBfId4_7 = false; // and the other way round
    float dataOffsetTime = 0;          // milliseconds that the chart comes late
    std::vector<NoteMappingTemplate> listNoteTemplate;

    std::vector<NoteMappingItem> listRuntime; // added while a stage runs; searched first

    const NoteMappingItem* FindMappingItem(int noteId, const std::string& noteTag, bool isPlayerNote) const;
    const NoteMappingTemplate* FindTemplate(int noteId, const std::string& noteTag, bool isPlayerNote) const;
    std::shared_ptr<Template> GetNoteTemplate(int noteId, const std::string& noteTag, bool isPlayerNote,
                                              bool isLong) const;

    FIELDS(NoteMappingData, Asset, list, isConvertBfToOpId4_7, isConvertOpToBfId4_7, dataOffsetTime, listNoteTemplate)
};

}
