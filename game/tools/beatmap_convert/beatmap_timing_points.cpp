#include "game/tools/beatmap_convert/beatmap_timing_points.h"
#include <algorithm>
#include <stdexcept>

namespace turnsong {

void BeatmapTimingPoints::Add(const BeatmapTimingPoint& point) {
    points.push_back(point);
    AddStep(all);
    AddStep(point.Uninherited ? tempos : velocities);
}

void BeatmapTimingPoints::AddStep(Steps& steps) const {
    while (!steps.empty() && points[steps.back()].Time >= points.back().Time) steps.pop_back();
    steps.push_back(points.size() - 1);
}

const BeatmapTimingPoint& BeatmapTimingPoints::Find(const Steps& steps, std::int64_t time) const {
    const auto later = std::ranges::upper_bound(steps, time, {}, [&](std::size_t i) { return points[i].Time; });
    return later == steps.begin() ? First() : points[*std::prev(later)];
}

const BeatmapTimingPoint& BeatmapTimingPoints::TempoAt(std::int64_t time) const {
    const bool isBeforeAll = !tempos.empty() && time < points[tempos.front()].Time;
    return isBeforeAll ? points[tempos.front()] : Find(tempos, time);
}

const BeatmapTimingPoint& BeatmapTimingPoints::First() const {
    if (points.empty()) throw std::runtime_error("there is no timing point");
    return points.front();
}

}
