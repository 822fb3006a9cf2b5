#pragma once
#include <array>
#include <limits>
#include <string>
#include <unordered_map>

namespace turnsong {

// The least time between notes, in seconds.
struct SpawnLimits {
    float sameLane = 0.01f;   // between any note of the player and the next plain one on its lane
    float anyLane = 0;        // between any note of the player and the next plain one on any lane
    float special = 0;        // between special notes of the player with the same tag
    float afterPlayer = 0.5f; // an opponent's note is hidden if the player's last one ended less than this before it
    bool showsOpponent = true;
    bool isDuel = false; // both sides are players, so all notes are shown
};

// A note of the chart that is about to appear.
struct DueNote {
    float start = 0, length = 0; // seconds
    int lane = 0;
    bool isPlayer = false;
    bool isPlain = true; // its tag doesn't make it a special note
    bool isLong = false; // drawn as a long note
    std::string tag;
};

// Thins out a chart that is too dense to play, and hides the opponent's notes while the player is busy. The notes must
// be passed in the order of their start.
class SpawnFilter {
public:
    struct Verdict {
        enum { Dropped, Hidden, Shown } choice;
        bool cutsLastOnLane = false; // the previous long note on this lane has to end where this one starts
    };

    Verdict Decide(const DueNote&, const SpawnLimits&);
    // Whether another note of the opponent already covers this one, so that it would be neither seen nor heard.
    bool IsRedundant(const DueNote& ofOpponent);
    void Clear() { *this = {}; }

private:
    struct Last {
        float start = -std::numeric_limits<float>::infinity(); // until there is a note
        float length = 0;
        bool isLong = false;
        float End() const { return start + length; }
    };

    bool IsTooClose(const DueNote&, const SpawnLimits&) const;

    std::array<Last, 4> lanes, opponentLanes;
    Last last;                                            // the player's last note on any lane
    std::unordered_map<std::string, float> specialStarts; // start times by tag
};

}
