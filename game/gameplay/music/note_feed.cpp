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
    std::ptrdiff_t most = 1;
    for (auto note = of.begin(); note != of.end(); ++note) {
        const auto isThere = [&](const BoxBaseData* later) { return later->start_time - (*note)->end_time() < seconds; };
        most = std::max(most, std::ranges::partition_point(note + 1, of.end(), isThere) - note);
    }
    return int(most) + 1;
}

}
