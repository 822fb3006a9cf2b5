#pragma once
#include <limits>
#include <optional>
#include <vector>

namespace engine {

// Finds the beats of music while it plays. The input is a curve with a peak wherever a tone or a drum begins. Loud ones
// have higher peaks.
class BeatTracker {
public:
    explicit BeatTracker(double rate); // points of the curve in a second

    // Adds the next point. If a beat is due, returns how long ago it was, in points: from 0 to 1.
    std::optional<double> Add(float strength);

private:
    void FindPeriod();
    double FindLastBeat() const;

    static constexpr double UNKNOWN = std::numeric_limits<double>::infinity();

    // All times are counted in points of the curve.
    const double rate;
    double period; // time from one beat to the next
    double now = 0, lastBeat = 0, nextBeat = UNKNOWN;
    float average = 0; // average height of the curve in the last seconds

    // The newest point comes first.
    std::vector<float> strengths;       // height of the curve above its average
    std::vector<float> autocorrelation; // similarity of `strengths` to itself at each lag, over the last seconds
    std::vector<float> series; // for each point, the sum of the curve there, one beat earlier, two beats earlier, ...
};

}
