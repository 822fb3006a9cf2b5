#pragma once
#include <cstdint>
#include <vector>

namespace turnsong {

// From a time on: the tempo, or only how fast sliders run, and which hit sounds are played.
struct BeatmapTimingPoint {
    int Time = 0;         // milliseconds
    float BeatLength = 0; // milliseconds per beat; below 0: 100 / -BeatLength times the sliders' speed
    int Meter = 0;
    int SampleSet = 0;
    int SampleIndex = 0;
    int Volume = 0;
    bool Uninherited = false; // sets a tempo
    bool Kiai = false;
    int Line = 0; // of the file
};

// The timing points in the order of the file, which needn't be that of time. Each lookup gives the last
// listed point at or before a time, or the first of the list when there is none. An empty list throws.
class BeatmapTimingPoints {
public:
    void Add(const BeatmapTimingPoint&);

    const BeatmapTimingPoint& At(std::int64_t time) const { return Find(all, time); }
    const BeatmapTimingPoint& TempoAt(std::int64_t time) const; // before all tempos: the first of them
    const BeatmapTimingPoint& VelocityAt(std::int64_t time) const { return Find(velocities, time); }

    const BeatmapTimingPoint& First() const;
    const std::vector<BeatmapTimingPoint>& List() const { return points; }

private:
    // Those that some time leads to, by rising time: a point hides all earlier listed ones that aren't before it.
    using Steps = std::vector<std::size_t>;

    void AddStep(Steps&) const;
    const BeatmapTimingPoint& Find(const Steps&, std::int64_t time) const;

    std::vector<BeatmapTimingPoint> points;
    Steps all, tempos, velocities;
};

}
