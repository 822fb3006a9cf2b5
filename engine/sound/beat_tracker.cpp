#include "engine/sound/beat_tracker.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

constexpr double SLOWEST = 60, USUAL = 120, FASTEST = 200; // beats a minute
constexpr double LOWEST_RATE = 10;                         // points a second; every beat then has at least 3
constexpr double MEMORY = 5;                               // seconds until past music has a third of its weight
constexpr float FADE = 0.9f;                               // weight of a beat in a series; the beat after it has 1
constexpr double STEADINESS = 1.1;                         // factor by which a different tempo must fit better

static double Bell(double x) { return std::exp(-x * x / 2); }

BeatTracker::BeatTracker(double wanted) : rate(std::max(wanted, LOWEST_RATE)), period(60 / USUAL * rate) {
    const auto longest = std::size_t(4 * 60 / SLOWEST * rate) + 2; // four beats
    for (auto* curve : {&strengths, &autocorrelation, &series}) curve->resize(longest);
}

std::optional<double> BeatTracker::Add(float strength) {
    ++now;
    const auto share = float(1 / (MEMORY * rate));
    average += (strength - average) * share;
    const float newest = strength - average;
    std::shift_right(strengths.begin(), strengths.end(), 1);
    strengths[0] = newest;
    for (std::size_t i = 0; i < strengths.size(); ++i)
        autocorrelation[i] += newest * strengths[i] - autocorrelation[i] * share;

    std::shift_right(series.begin(), series.end(), 1);
    const auto before = series.begin() + std::lround(period);
    series[0] = strength + FADE * std::max({before[-1], before[0], before[1]});

    if (now >= nextBeat) {
        lastBeat = std::exchange(nextBeat, UNKNOWN);
        return now - lastBeat;
    }
    // Half a beat later, the music shows whether the last beat was right. The next one is predicted from that.
    if (nextBeat == UNKNOWN && now >= lastBeat + period / 2) {
        FindPeriod();
        nextBeat = FindLastBeat() + period;
    }
    return {};
}

// Finds the tempo at which the music is most similar to itself one, two and four beats earlier. Half and double that
// tempo often fit just as well, so usual tempos are preferred.
void BeatTracker::FindPeriod() {
    const double last = period;
    double best = 0;
    for (double candidate = 60 / FASTEST * rate; candidate <= 60 / SLOWEST * rate; candidate += 0.25) {
        double fit = 0;
        for (const int beats : {1, 2, 4}) fit += autocorrelation[std::size_t(std::lround(beats * candidate))];
        fit *= Bell(std::log2(candidate / (60 / USUAL * rate)));
        if (std::abs(candidate - last) <= 1) fit *= STEADINESS;
        if (fit <= best) continue;
        best = fit;
        period = candidate;
    }
}

// Finds the end of the strongest series of peaks, preferably near the beat that was predicted.
double BeatTracker::FindLastBeat() const {
    double best = 0, beat = now;
    for (int age = 0; age < int(period); ++age) {
        const double fit = series[std::size_t(age)] * Bell((now - age - lastBeat) / (period / 2));
        if (fit <= best) continue;
        best = fit;
        beat = now - age;
    }
    return beat;
}

}
