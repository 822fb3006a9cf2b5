#pragma once

#include "workshop/music/chart.h"

namespace music {

// The notes that the game creates from a chart, by the game's rules.
struct Spawned {
    std::vector<ChartNote> notes; // the player's notes
    std::vector<double> blows;    // times at which the opponent's notes cost the player health, on hell
    int dropped = 0;              // notes that are left out, because they are too close to another one
    int leftToChance = 0;         // notes in crowded groups, of which the game keeps two at random
    int hiddenCalls = 0;          // the opponent's notes that aren't shown, because the player has only just sung
};
Spawned Spawn(const Chart& chart);

// Measurements of how hard a chart is. Times are seconds.
struct Measures {
    int notes = 0, chords = 0, holds = 0;
    double perSecond = 0;        // notes per second; no gap counts as more than 0.9 s
    double busiest = 0;          // notes per second in the busiest four seconds
    double shortestGap = 99;     // between notes that don't come at the same time
    double shortestLaneGap = 99; // between the end of a note and the next one on its lane
    double longestRun = 0;       // longest time without a rest
    double ending = 0;           // music after the last note
    double firstNote = 0;        // when the player begins
    double longestWait = 0;      // between two of the player's notes
};
Measures Measure(const Chart& chart, const Spawned& spawned);

// The mean result of several simulated plays, with touches that scatter by this many seconds (standard deviation).
struct Outcome {
    double accuracy = 0; // percent, as the game counts it
    double lowest = 0;   // lowest health, of 30; at 0 the run is lost
    double passed = 0;   // share of the plays that reached the end of the song
};
Outcome SimulatePlays(const Spawned& spawned, double scatter);

} // namespace music
