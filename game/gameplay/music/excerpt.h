#pragma once
#include "engine/base/random.h"
#include "engine/base/service.h"
#include "game/catalogue/box_base_data.h"
#include <functional>

namespace turnsong {

// A part of a song, in seconds of the song.
struct Excerpt {
    float start = 0, end = 0;
};

// A function that returns the first note after `time` at which an excerpt may begin or end, or null if there is none.
using NoteAfter = std::function<BoxBaseDataPtr(float time)>;

// Returns an excerpt of about `seconds` that begins at `start` or a little later. `begin` and `end` choose the notes at
// which it begins and ends, for example where another singer takes over. If they find none, or if too little of the
// song would be left, it begins or ends at the exact time. A song that is shorter than `seconds` is returned whole.
Excerpt ExcerptFrom(float start, float seconds, float songLength, const NoteAfter& begin, const NoteAfter& end);

// Returns an excerpt that begins at a random time.
Excerpt PickExcerpt(float seconds, float songLength, const NoteAfter& begin, const NoteAfter& end,
                    engine::Random& = engine::The<engine::Random>());

}
