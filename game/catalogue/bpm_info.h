#pragma once
#include "engine/base/record.h"
#include <string>

namespace turnsong {
using namespace engine;

constexpr int DEFAULT_BPM = 100; // for charts that don't name a tempo

// The part of a song between two tempo changes. Both ends are inclusive.
struct BPMInfo {
    float startTime = 0, endTime = 0; // seconds from the start of the song
    int fromBpm = 0, toBpm = 0;       // the tempo before this part, and at its end; the beat uses `toBpm` throughout

    // Counted from the start of the song; four steps a beat
    int curStepAtStartTime = 0, curBeatAtStartTime = 0;
    int curStepAtEndTime = 0, curBeatAtEndTime = 0;

    std::string ToString() const;

    FIELDS(BPMInfo, NoBase, startTime, endTime, fromBpm, toBpm, curStepAtStartTime, curBeatAtStartTime,
           curStepAtEndTime, curBeatAtEndTime)
};

}
