#pragma once
#include "game/catalogue/chart_rules.h"
#include <string_view>

namespace turnsong {

// Which notes of a chart a query considers.
enum class NoteSide { Any, Opponent, Player };

// Hands out a chart's notes in order, each once. The notes are sorted by their start. BoxBaseData::isGenerate marks
// those that were handed out.
class NoteFeed {
public:
    void Begin(Notes);

    BoxBaseDataPtr GetNextNote(float time); // null if none is due
    void SkipTo(float time);                // drops the notes that are due by then
    void SeekTo(float time);                // can also go back: later notes are handed out again

    BoxBaseDataPtr GetNoteByTime(float time, NoteSide) const; // the first note after `time`
    // Finds the next change of turns: the first note of the other side after the note that GetNoteByTime returns.
    BoxBaseDataPtr GetNextNoteSwap(float time, NoteSide) const;

private:
    Notes notes;
    std::size_t next = 0;
};

enum class NoteLength { Any = -1, Short, Long };

// The size of a pool for notes with a tag: how many can exist at the same time if each stays for `seconds` after its
// end, and one to spare.
int GetMaxNoteByTag(const Notes& notes, std::string_view tag, NoteLength, float seconds);

}
