#include "game/gameplay/music/note_feed.h"
#include <algorithm>

namespace turnsong {

void NoteFeed::Begin(Notes chart) {
    notes = std::move(chart);
    next = 0;
}

BoxBaseDataPtr NoteFeed::GetNextNote(float time) {
    if (next == notes.size() || notes[next]->start_time > time) return nullptr;
    notes[next]->isGenerate = true;
    return notes[next++];
}

void NoteFeed::SkipTo(float time) {
    while (GetNextNote(time)) {
    }
}

void NoteFeed::SeekTo(float time) {
    for (const auto& note : notes) note->isGenerate = false;
    next = 0;
    SkipTo(time);
}

static bool IsOf(const BoxBaseData& note, NoteSide side) {
    return side == NoteSide::Any || note.mustHitSection == (side == NoteSide::Player);
}

BoxBaseDataPtr NoteFeed::GetNoteByTime(float time, NoteSide side) const {
    for (const auto& note : notes)
        if (note->start_time > time && IsOf(*note, side)) return note;
    return nullptr;
}

BoxBaseDataPtr NoteFeed::GetNextNoteSwap(float time, NoteSide side) const {
    const BoxBaseDataPtr note = GetNoteByTime(time, side);
    if (!note) return nullptr;
    return GetNoteByTime(note->start_time, note->mustHitSection ? NoteSide::Opponent : NoteSide::Player);
}

int GetMaxNoteByTag(const Notes& notes, std::string_view tag, NoteLength length, float seconds) {
    std::vector<const BoxBaseData*> of;
    for (const auto& note : notes) {
        const bool fits = length == NoteLength::Any || note->IsLongNote() == (length == NoteLength::Long);
        if (fits && note->note_tag == tag) of.push_back(note.get());
    }
    int most = 1;
    for (std::size_t i = 0; i < of.size(); ++i) {
        std::size_t end = i + 1;
        while (end < of.size() && of[end]->start_time - of[i]->end_time() < seconds) ++end;
        most = std::max(most, int(end - i));
    }
    return most + 1;
}

}
