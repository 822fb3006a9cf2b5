#include "workshop/music/trial.h"

#include "workshop/music/signal.h"

#include <algorithm>
#include <cmath>

namespace music {

namespace {

// How the lane game treats notes.
constexpr double fallSpeed = 6.25;      // units a second
constexpr double longNote = 2.8;        // units from which a note is held
constexpr double laneIgnoreGap = 0.01;  // s
constexpr double easyIgnoreGap = 0.2;   // s
constexpr double combineBeats = 0.36;   // three notes closer than this are thinned on easy and normal
constexpr double callHiddenAfter = 0.5; // s
constexpr double perfect = 0.5 / fallSpeed, good = 0.75 / fallSpeed, cool = 0.9 / fallSpeed; // s off the line
constexpr double tooEarly = 1.5 / fallSpeed, tooLate = 2.3 / fallSpeed;
constexpr int fullHealth = 30;

// Somebody who scatters by 60 ms needs 0.45 s from one touch to the next. Where notes come faster he falls behind, and
// lets go by what he can't reach in time.
constexpr double recovery = 7.5; // times the scatter
constexpr double givenUp = cool;
constexpr int plays = 20;

constexpr double breath = 0.9; // s without a note that count as a rest

double Bell(Noise& noise) {
    double sum = 0;
    for (int i = 0; i < 12; ++i) sum += noise.Next();
    return sum / 2;
}

} // namespace

Spawned Spawn(const Chart& chart) {
    Spawned spawned;
    std::vector<const ChartNote*> own;
    for (const ChartNote& note : chart.notes) {
        if (note.isPlayer) own.push_back(&note);
    }
    const double window = 60.0 / chart.song->tempo * combineBeats;
    for (size_t i = 0; i + 2 < own.size() && chart.difficulty != Hard; ++i) {
        if (own[i + 2]->time - own[i]->time <= window) spawned.leftToChance += 3;
    }

    double laneTimes[4] = {-10, -10, -10, -10}, laneEnds[4] = {-10, -10, -10, -10}, last = -10, lastEnd = -10;
    for (const ChartNote& note : chart.notes) {
        if (!note.isPlayer) {
            spawned.hiddenCalls += note.time - lastEnd <= callHiddenAfter;
            continue;
        }
        if (note.time - laneTimes[note.lane] <= laneIgnoreGap || note.time + note.length < laneEnds[note.lane] ||
            (chart.difficulty == Easy && note.time - last < easyIgnoreGap)) {
            ++spawned.dropped;
            continue;
        }
        laneTimes[note.lane] = last = note.time;
        laneEnds[note.lane] = lastEnd = note.time + note.length;
        spawned.notes.push_back(note);
        if (note.length * fallSpeed * chart.speed < longNote) spawned.notes.back().length = 0;
    }
    return spawned;
}

Measures Measure(const Chart& chart, const Spawned& spawned) {
    Measures measures;
    const std::vector<ChartNote>& notes = spawned.notes;
    double laneEnds[4] = {-99, -99, -99, -99}, runStart = 0, lastEnd = -99, singing = 0;
    for (size_t i = 0; i < notes.size(); ++i) {
        const ChartNote& note = notes[i];
        const double end = note.time + note.length;
        ++measures.notes;
        measures.holds += note.length > 0;
        if (i > 0 && note.time == notes[i - 1].time) {
            ++measures.chords;
        } else if (i > 0) {
            measures.shortestGap = std::min(measures.shortestGap, note.time - notes[i - 1].time);
        }
        measures.shortestLaneGap = std::min(measures.shortestLaneGap, note.time - laneEnds[note.lane]);
        if (note.time > lastEnd + breath) {
            runStart = note.time;
            singing += breath;
        } else {
            singing += std::max(0.0, end - lastEnd);
        }
        laneEnds[note.lane] = end;
        lastEnd = std::max(lastEnd, end);
        measures.longestRun = std::max(measures.longestRun, lastEnd - runStart);

        const auto within = std::ranges::count_if(
            notes, [&note](const ChartNote& other) { return other.time >= note.time && other.time < note.time + 4; });
        measures.busiest = std::max(measures.busiest, double(within) / 4);
    }
    measures.perSecond = measures.notes / std::max(singing, 1.0);
    const Piece& song = *chart.song;
    for (const ChartNote& note : chart.notes) lastEnd = std::max(lastEnd, note.time + note.length);
    measures.ending = song.Seconds(song.bars * song.beatsInBar) - lastEnd;
    return measures;
}

Outcome TryOut(const Spawned& spawned, double scatter) {
    Outcome mean;
    for (int play = 0; play < plays; ++play) {
        Noise noise(uint32_t(play + 1));
        double points = 0, health = fullHealth / 2, lowest = health, ready = -9, lastNote = -9;
        for (const ChartNote& note : spawned.notes) {
            const bool isChord = note.time == lastNote; // other fingers strike it at the same moment
            const double free = isChord ? ready : ready + recovery * scatter;
            const double touch = std::max(note.time + scatter * Bell(noise), free);
            const double off = std::fabs(touch - note.time);
            if (free > note.time + givenUp || touch - note.time > tooLate || note.time - touch > tooEarly) {
                health -= 1;
            } else {
                points += off <= perfect ? 1 : off <= good ? 0.75 : off <= cool ? 0.5 : 0.25;
                health = std::min<double>(health + 1, fullHealth);
                ready = touch;
                lastNote = note.time;
            }
            lowest = std::max(0.0, std::min(lowest, health));
        }
        mean.accuracy += 100 * points / double(std::max<size_t>(spawned.notes.size(), 1)) / plays;
        mean.lowest += lowest / plays;
    }
    return mean;
}

} // namespace music
