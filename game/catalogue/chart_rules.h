#pragma once
#include "engine/base/random.h"
#include "game/catalogue/box_base_data.h"
#include <functional>
#include <vector>

// Calculations on the notes of a chart after it was read. All of them need notes that are sorted by start time.
namespace turnsong {
using namespace engine;

using Notes = std::vector<BoxBaseDataPtr>;

// Thins out chords: if 3 or 4 notes with the same side and tag start within `windowAt(time)` seconds, two random ones
// stay.
void CombineNotes(const Notes& notes, const std::function<float(float time)>& windowAt, Random& random);

// If notes with the same side and tag start within `window` seconds, only the one that ends last is a main note (see
// BoxBaseData).
void ChooseMainNotes(const Notes& notes, float window);

// Returns each note's offset in the drawing order. If notes on one lane overlap at this scroll speed, the earlier ones
// are drawn on top.
std::vector<int> SortingOffsets(const std::vector<BoxBaseData>& notes, float speed, float noteLength);

// Decides which side sings each tone of a voice chart; see MusicController::LoadVoiceData. A side sings a tone if one
// of its notes in the song's chart starts less than `before` seconds later, or less than `after` seconds earlier. If
// neither side has such a note, whoever sang the last tone also sings this one.
void AssignVoices(const Notes& song, const Notes& voices, float before, float after);

}
