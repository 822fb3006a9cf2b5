#include "game/gameplay/music/excerpt.h"
#include <algorithm>

namespace turnsong {

// An excerpt may begin at a later note only if at least this share of its length still fits into the song.
constexpr float minShare = 0.5f;

static float MovedOn(float time, const NoteAfter& next, float latest) {
    const BoxBaseDataPtr note = next(time);
    return note && note->start_time <= latest ? note->start_time : time;
}

Excerpt ExcerptFrom(float start, float seconds, float songLength, const NoteAfter& begin, const NoteAfter& end) {
    if (songLength <= seconds) return {0, songLength};
    start = MovedOn(start, begin, songLength - seconds * minShare);
    return {start, std::min(MovedOn(start + seconds, end, songLength), songLength)};
}

Excerpt PickExcerpt(float seconds, float songLength, const NoteAfter& begin, const NoteAfter& end,
                    engine::Random& random) {
    return ExcerptFrom(random.Range(0.0f, std::max(songLength - seconds, 0.0f)), seconds, songLength, begin, end);
}

}
