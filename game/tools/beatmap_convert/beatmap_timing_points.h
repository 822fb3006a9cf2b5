#pragma once
#include <cstdint>
#include <vector>

namespace turnsong {

// From its time on, a timing point sets the hit sounds, and either the tempo or the speed of sliders.
struct BeatmapTimingPoint {
    int Time = 0;         // milliseconds
    float BeatLength = 0; // milliseconds per beat; if below 0, sliders are 100 / -BeatLength times as fast as usual
    int Meter = 0;
    int SampleSet = 0;
    int SampleIndex = 0;
    int Volume = 0;
    bool Uninherited = false; // sets a tempo
    bool Kiai = false;
    int Line = 0; // line number in the file
};

// The timing points in the order of the file, which needn't be sorted by time. Of the points at or before the given
// time, a lookup returns the one that is listed last. If there is none, it returns the first point of the list. It
// throws if the list is empty.
class BeatmapTimingPoints {
public:
    void Add(const BeatmapTimingPoint&);

    const BeatmapTimingPoint& At(std::int64_t time) const { return Find(all, time); }
    const BeatmapTimingPoint& TempoAt(std::int64_t time) const; // the first tempo also applies before its time
    const BeatmapTimingPoint& VelocityAt(std::int64_t time) const { return Find(velocities, time); }

    const BeatmapTimingPoint& First() const;
    const std::vector<BeatmapTimingPoint>& List() const { return points; }

private:
    // Indices of the points that a lookup can return, sorted by time. A point hides those that are listed before it
    // and have the same or a later time.
    using Steps = std::vector<std::size_t>;

    void AddStep(Steps&) const;
    const BeatmapTimingPoint& Find(const Steps&, std::int64_t time) const;

    std::vector<BeatmapTimingPoint> points;
    Steps all, tempos, velocities;
};

}
