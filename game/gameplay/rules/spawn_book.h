#pragma once
#include <array>
#include <string>
#include <unordered_map>

namespace turnsong {

// How close notes may follow one another, in seconds.
struct SpawnLimits {
    float sameLane = 0.01f;   // a plain note of the player after the last one on its lane
    float anyLane = 0;        // a plain note of the player after the player's last note
    float special = 0;        // a special note of the player after the last one of its tag
    float afterPlayer = 0.5f; // an opponent's note after the end of the player's last one, to be shown
    bool showsOpponent = true;
    bool isDuel = false; // both sides are players: all notes are shown
};

// A chart note that is due.
struct DueNote {
    float start = 0, length = 0; // seconds
    int lane = 0;
    bool isPlayer = false;
    bool isPlain = true; // not special by its tag
    bool isLong = false; // on screen
    std::string tag;
};

// Thins a chart that is too dense to play, and hides the opponent's notes where the player is busy.
// Notes come in the order of their start.
class SpawnBook {
public:
    struct Verdict {
        enum { Dropped, Hidden, Shown } choice;
        bool cutsLastOnLane = false; // the long note before this one on its lane ends where this one starts
    };

    Verdict Enter(const DueNote&, const SpawnLimits&);
    bool IsDoubled(const DueNote& ofOpponent); // he has a note there already: nobody would see or hear another
    void Clear() { *this = {}; }

private:
    struct Last {
        float start = -10, length = -10;
        bool isLong = false, isSet = false;
        float End() const { return start + length; }
    };

    bool IsTooClose(const DueNote&, const SpawnLimits&) const;

    std::array<Last, 4> lanes, opponentLanes;
    Last last;                                            // of the player, on any lane
    std::unordered_map<std::string, float> specialStarts; // by tag
};

}
