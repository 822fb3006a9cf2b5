#pragma once
#include <algorithm>

namespace turnsong {

// The time of the song, smooth enough to move notes by. Whatever plays the song tells where it is, but a film tells it
// only from picture to picture, and some sound devices every 20 ms. This clock finds the true time between two reports,
// and doesn't run back for small errors.
class SongClock {
public:
    static constexpr double settling = 0.02; // seconds in which an error shrinks to a third
    static constexpr double leap = 0.1;      // seconds; a larger error is a jump of the sound

    double time = 0; // seconds of the song; below its beginning during the lead-in

    void SetTo(double songTime);
    double Ago(double seconds) const { return std::max(time - seconds, begin); } // never before the last jump

    // Once a frame while the sound plays: where it says it is, and the seconds of song since the last call.
    void Follow(double reported, double passed);

private:
    double begin = 0; // where it went on after the last jump
    double truth = 0; // best guess of where the sound is
    double lastReported = 0;
    double standing = 0; // seconds since the report moved
    int evenReports = 0; // in a row that moved exactly as time did
};

}
