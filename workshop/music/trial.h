#pragma once

#include "workshop/music/chart.h"

namespace music {

// What the game makes of a chart's notes, by its own rules.
struct Spawned {
    std::vector<ChartNote> notes; // the player's
    std::vector<double> blows;    // when the opponent's notes cost him health, on hell
    int dropped = 0;              // too close to another one
    int leftToChance = 0;         // in groups of which the game keeps two at random
    int hiddenCalls = 0;          // the opponent's notes that aren't shown, because the player has only just sung
};
Spawned Spawn(const Chart& chart);

// How a chart feels, in numbers. Times are seconds.
struct Measures {
    int notes = 0, chords = 0, holds = 0;
    double perSecond = 0;        // while the player sings; rests and held tones count for a breath
    double busiest = 0;          // notes a second in the busiest four seconds
    double shortestGap = 99;     // between notes that aren't struck together
    double shortestLaneGap = 99; // from the end of a note to the next one of its lane
    double longestRun = 0;       // without a rest
    double ending = 0;           // music after the last note
    double firstNote = 0;        // when the player begins
    double longestWait = 0;      // between his notes
};
Measures Measure(const Chart& chart, const Spawned& spawned);

// How somebody does whose touches scatter by so many seconds (standard deviation): the mean of several plays.
struct Outcome {
    double accuracy = 0; // percent, as the game counts it
    double lowest = 0;   // health at its worst, of 30; at 0 the run is over
    double passed = 0;   // share of the plays that weren't over before the song
};
Outcome TryOut(const Spawned& spawned, double scatter);

} // namespace music
