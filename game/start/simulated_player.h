#pragma once
#include "engine/app/app.h"
#include <array>
#include <map>
#include <random>

namespace turnsong {
using namespace engine;

// Plays the open song with fingers on the screen, like a person whose touches scatter around the right moment.
class SimulatedPlayer {
public:
    explicit SimulatedPlayer(Input& input, float scatter = 0, std::uint64_t seed = 1)
        : input(input), scatter(scatter), random(seed) {}

    void Step(double frameLength); // before each frame

private:
    struct Hand { // two fingers that take turns on a lane
        int finger = 0;
        bool isDown = false;
        int note = 0;       // the one it pressed
        double seconds = 0; // since then
    };
    void LetGo(Hand&);
    float ErrorOf(int note);

    Input& input;
    const float scatter; // seconds: the standard deviation of a touch
    std::mt19937 random;
    std::map<int, float> errors; // seconds that each note will be touched too early
    std::array<Hand, 4> hands;
};

}
