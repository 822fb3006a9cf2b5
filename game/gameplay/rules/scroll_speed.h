#pragma once
#include <vector>

namespace turnsong {

// How fast notes travel, and its changes over time.
class ScrollSpeed {
public:
    static constexpr float slowest = 0.5f; // units a second: notes always arrive

    float boxSpeed = 0;            // units a second
    float defaultBoxSpeed = 6.25f; // where the speed rate is 1
    float distanceMoving = 0;      // from where notes appear to their line
    float timeMoving = 1;          // seconds they need for it

    void SetDistance(float distance);
    void SetSpeed(float speed);
    void ChangeSpeedTo(float speed, float seconds); // evenly; at once when there is no time

    bool StepSpeed(float seconds); // true when it changed
    float GetSpeedRate() const;    // as shown: cut to one decimal

private:
    struct Change {
        float from, to, duration, elapsed = 0;
    };
    std::vector<Change> changes; // a new one doesn't end the others; the newest wins
};

// The speed at which a song begins.
struct StartSpeed {
    float defaultSpeed = 6.25f;
    float chartOffset = 0;
    float songFactor = 1; // of the difficulty
    float boostRate = 1;
    float leastRate = 0; // of the stage, 0 for none

    float Get() const;
};

}
