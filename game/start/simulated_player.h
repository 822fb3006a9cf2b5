#pragma once
#include "engine/input/input.h"
#include <array>
#include <map>
#include <random>

namespace turnsong {
using namespace engine;

class BoxBase;
class GameController;
class PlinkaroGameController;

// Plays the current song with simulated touches, which scatter around the right moment like those of a person.
class SimulatedPlayer {
public:
    explicit SimulatedPlayer(Input& input, float scatter = 0) : input(input), scatter(scatter) {}

    // If true, touches when a note is seen on the line, otherwise when it is due in the music
    bool isPlayingBySight = false;

    void Step(double frameLength); // call this before each frame

private:
    struct Hand { // two fingers that take turns on a lane
        int finger = 0;
        bool isDown = false;
        int note = 0;       // id of the note that it pressed last
        double seconds = 0; // since that touch began
    };
    static bool IsHolding(const GameController&, const Hand&);
    static bool IsPlayed(const BoxBase&);
    double SecondsAhead(const GameController&, const BoxBase&) const;
    float ErrorFor(const BoxBase&);
    void Press(Hand&, GameController&, const BoxBase&, double at);
    void LetGo(Hand&);
    void Aim(const GameController&);                               // aims a slingshot with the lane keys
    void PointAt(int lane);                                        // presses the key of this lane; -1 for none
    void Steer(const PlinkaroGameController&, double frameLength); // steers a flame with one thumb

    Input& input;
    const float scatter; // standard deviation of `errors`, in seconds
    std::mt19937 random{1};
    std::map<int, float> errors; // how much too early each note is touched, in seconds
    std::array<Hand, 8> hands;   // one for each lane of each line
    Hand thumb;
    int aimedLane = -1;
    float wanted = 0; // where the finger steers the flame, in units from the road's middle
};

}
