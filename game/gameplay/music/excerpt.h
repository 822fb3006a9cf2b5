#pragma once
#include "engine/base/random.h"
#include "engine/base/service.h"
#include "game/catalogue/box_base_data.h"
#include <functional>

namespace turnsong {

// A part of a song, in its seconds.
struct Excerpt {
    float start = 0, end = 0;
};

// The note after a time at which a part may begin or end; none: there is no such note any more.
using NoteAfter = std::function<BoxBaseDataPtr(float time)>;

// The part of so many seconds that begins at a time. Both its ends move on to the next note where singers would take a
// breath, as long as enough of the song is left. A song that is shorter than its part is sung whole.
Excerpt ExcerptFrom(float start, float seconds, float songLength, const NoteAfter& begin, const NoteAfter& end);

// A part that begins at a time chosen by chance.
Excerpt PickExcerpt(float seconds, float songLength, const NoteAfter& begin, const NoteAfter& end,
                    engine::Random& = engine::The<engine::Random>());

}
