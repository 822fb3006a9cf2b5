#pragma once
#include "engine/base/random.h"
#include "game/catalogue/box_base_data.h"
#include <functional>
#include <vector>

// What is worked out on the notes of a chart after it was read. Notes come by start time, as a chart has them.
namespace turnsong {
using namespace engine;

using Notes = std::vector<BoxBaseDataPtr>;

// Thins out chords: of 3 or 4 notes of one tag within the seconds that `windowAt` tells for a time, two stay.
void CombineNotes(const Notes& notes, const std::function<float(float time)>& windowAt, Random& random);

// Of the notes of one side and tag that are struck within `window` seconds, only the one that ends last stays
// a main note.
void ChooseMainNotes(const Notes& notes, float window);

// By how much each note is raised in the drawing order: of notes on one lane that lie closer than their
// length at a scroll speed, the earlier ones lie on top.
std::vector<int> SortingOffsets(const std::vector<BoxBaseData>& notes, float speed, float noteLength);

// Gives all that is sung to the sides that have notes of the song there: a tone belongs to those that begin less than
// `before` seconds after it, or `after` seconds before it. What nobody claims goes to whoever sang last.
void AssignVoices(const Notes& song, const Notes& voices, float before, float after);

}
