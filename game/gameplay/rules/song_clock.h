#pragma once
#include <algorithm>

namespace turnsong {

// The playback time of the song, smooth enough to move notes by. The position that a music or video player reports
// changes in steps: with each frame of a video, and only every 20 ms on some sound devices. This clock estimates the
// true time between two reports, and doesn't run backwards to correct small errors.
class SongClock {
public:
    static constexpr double settling = 0.02; // seconds for an error to shrink to a third
    static constexpr double leap = 0.1;      // seconds; a larger error means that the playback jumped

    double time = 0; // seconds of the song; during the lead-in, a time before its start

    void SetTo(double songTime);
    double Ago(double seconds) const { return std::max(time - seconds, begin); } // never earlier than the last jump

    // Called once a frame while the song plays, with the reported position, and the time since the last call in seconds
    // of the song.
    void Follow(double reported, double passed);

private:
    double begin = 0; // where the playback continued after the last jump
    double truth = 0; // best estimate of the playback position
    double lastReported = 0;
    double standing = 0; // seconds since the reported position last changed
    int evenReports = 0; // how many reports in a row advanced exactly as much as the time
};

}
