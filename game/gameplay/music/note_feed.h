#pragma once
#include "game/catalogue/chart_rules.h"
#include <string_view>

namespace turnsong {

// Whose notes a question about the chart means.
enum class NoteSide { Any, Opponent, Player };

// Hands a chart's notes to the lane game in order, each once. The notes are sorted by their start; those before
// the cursor are marked as generated, those from it on are not.
class NoteFeed {
public:
    void Begin(Notes);

    BoxBaseDataPtr GetNextNote(float time); // none while none is due
    void SkipTo(float time);                // what is due by then is never handed out
    void SeekTo(float time);                // also back: later notes are handed out again

    BoxBaseDataPtr GetNoteByTime(float time, NoteSide) const;   // the first one later than that
    BoxBaseDataPtr GetNextNoteSwap(float time, NoteSide) const; // where the singers change after it

private:
    Notes notes;
    std::size_t next = 0;
};

enum class NoteLength { Any = -1, Short, Long };

// How many notes of a tag can be there at once when each stays for some seconds after its end, and one to spare.
int GetMaxNoteByTag(const Notes& notes, std::string_view tag, NoteLength, float seconds);

}
