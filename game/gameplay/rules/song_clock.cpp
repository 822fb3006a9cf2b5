#include "game/gameplay/rules/song_clock.h"
#include <algorithm>
#include <cmath>

namespace turnsong {

void SongClock::SetTo(double songTime) {
    *this = {};
    time = truth = lastReported = begin = songTime;
}

void SongClock::Follow(double reported, double passed) {
    const double moved = reported - lastReported;
    lastReported = reported;
    standing = moved == 0 ? standing + passed : 0;
    if (standing > leap) passed = 0; // the playback has stalled, so the notes stop, too

    // While the reported position advances by as much as the time in each frame, it is exact. If it advances in steps,
    // a new position only means that the playback reached it at some point since the last frame.
    truth += passed;
    evenReports = std::abs(moved - passed) < 0.0005 ? evenReports + 1 : 0;
    if (evenReports >= 3 || std::abs(truth - reported) > leap) truth = reported;
    else if (moved != 0) truth = std::clamp(truth, reported, reported + passed);

    const double expected = time + passed;
    const double error = truth - expected;
    if (std::abs(error) > leap) time = begin = truth;
    else time = std::max(time, expected + error * (1 - std::exp(-passed / settling)));
}

}
