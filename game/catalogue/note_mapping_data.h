#pragma once
#include "engine/scene/template.h"
#include "game/catalogue/box_base_data.h"
#include <vector>

namespace turnsong {
using namespace engine;

// Selects the notes of a chart that a rule of a stage applies to.
struct NoteMatch {
    static constexpr int ANY_ID = -2;

    int id = 0;       // the note's `note_id`, or ANY_ID
    std::string tag;  // has to be equal to the note's tag
    int noteType = 0; // 0 both sides, 1 the opponent's notes, 2 the player's

    bool Fits(int noteId, const std::string& noteTag, bool isPlayerNote) const {
        return (id == ANY_ID || id == noteId) && tag == noteTag && (noteType == 0 || noteType == (isPlayerNote ? 2 : 1));
    }

    FIELDS(NoteMatch, NoBase, id, tag, noteType)
};

// Changes the notes that it matches.
struct NoteMappingItem : NoteMatch {
    int mappingId = 0;       // the new `note_id`; ANY_ID keeps the old one
    std::string mappingTag;  // the new tag, even if it is empty
    int mappingNoteType = 0; // -1 skips the note, 1 gives it to the opponent, 2 to the player; 0 changes nothing

    void ApplyTo(BoxBaseData& note) const;

    FIELDS(NoteMappingItem, NoteMatch, mappingId, mappingTag, mappingNoteType)
};

// Gives another look to the notes that it matches.
struct NoteMappingTemplate : NoteMatch {
    TemplateWith<"BoxBase"> noteTemplate, noteTemplateLong;
    bool isShortNoteOnly = false; // also spawns long notes as short ones

    std::shared_ptr<Template> GetTemplate(bool isLong) const {
        return isLong && !isShortNoteOnly ? noteTemplateLong : noteTemplate;
    }

    FIELDS(NoteMappingTemplate, NoteMatch, noteTemplate, noteTemplateLong, isShortNoteOnly)
};

// How a stage changes the chart that is played on it, and the look of certain notes. The first matching rule applies.
class NoteMappingData : public Asset {
public:
    std::vector<NoteMappingItem> list;
    bool isConvertBfToOpId4_7 = false; // the player's notes with the ids 4 to 7 become the opponent's
    bool isConvertOpToBfId4_7 = false; // the opponent's notes with the ids 4 to 7 become the player's
    float dataOffsetTime = 0;          // how much later the notes come, in milliseconds
    std::vector<NoteMappingTemplate> listNoteTemplate;

    std::vector<NoteMappingItem> listRuntime; // added while a stage runs; searched first

    const NoteMappingItem* FindMappingItem(int noteId, const std::string& noteTag, bool isPlayerNote) const;
    const NoteMappingTemplate* FindTemplate(int noteId, const std::string& noteTag, bool isPlayerNote) const;
    std::shared_ptr<Template> GetNoteTemplate(int noteId, const std::string& noteTag, bool isPlayerNote,
                                              bool isLong) const;

    FIELDS(NoteMappingData, Asset, list, isConvertBfToOpId4_7, isConvertOpToBfId4_7, dataOffsetTime, listNoteTemplate)
};

}
