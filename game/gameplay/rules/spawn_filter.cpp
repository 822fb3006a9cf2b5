#include "game/gameplay/rules/spawn_filter.h"

namespace turnsong {

SpawnFilter::Verdict SpawnFilter::Decide(const DueNote& note, const SpawnLimits& limits) {
    if (!note.isPlayer) {
        const bool isShown = limits.isDuel || (limits.showsOpponent && note.start - last.End() > limits.afterPlayer);
        return {isShown ? Verdict::Shown : Verdict::Hidden};
    }
    if (IsTooClose(note, limits)) return {Verdict::Dropped};

    Last& lane = lanes[note.lane];
    const bool cuts = lane.isLong && note.isLong && note.start < lane.End();
    lane = last = {note.start, note.length, note.isLong};
    if (!note.isPlain) specialStarts[note.tag] = note.start;
    return {Verdict::Shown, cuts};
}

bool SpawnFilter::IsRedundant(const DueNote& note) {
    Last& lane = opponentLanes[note.lane];
    if (note.isPlain && note.start == lane.start && note.length <= lane.length) return true;
    lane = {note.start, note.length, note.isLong};
    return false;
}

bool SpawnFilter::IsTooClose(const DueNote& note, const SpawnLimits& limits) const {
    const Last& lane = lanes[note.lane];
    if (note.start == lane.start) return true;
    if (note.isPlain) {
        return note.start - lane.start <= limits.sameLane || note.start + note.length < lane.End() ||
               note.start - last.start < limits.anyLane;
    }
    const auto special = specialStarts.find(note.tag);
    return special != specialStarts.end() && note.start - special->second < limits.special;
}

}
