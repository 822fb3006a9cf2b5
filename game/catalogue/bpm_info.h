#pragma once
#include <string>

namespace turnsong {

constexpr int DEFAULT_BPM = 100; // of a chart that tells none

// A span of a song between two changes of tempo. Both ends belong to it.
struct BPMInfo {
    float startTime = 0, endTime = 0; // seconds of the song
    int fromBpm = 0, toBpm = 0;       // a span can ramp from one to the other

    // Counted from the start of the song; four steps a beat
    int curStepAtStartTime = 0, curBeatAtStartTime = 0;
    int curStepAtEndTime = 0, curBeatAtEndTime = 0;

    std::string ToString() const;
};

}
