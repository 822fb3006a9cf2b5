#pragma once
#include <vector>

namespace turnsong {

// The speed at which notes travel, and how it changes over time.
class ScrollSpeed {
public:
    static constexpr float slowest = 0.5f; // units per second; above 0, so that notes always arrive

    float boxSpeed = 0;            // units per second
    float defaultBoxSpeed = 6.25f; // the speed at which the speed rate is 1
    float distanceMoving = 0;      // units between the place where notes appear and their judgement line
    float timeMoving = 1;          // seconds that notes need for this distance

    void SetDistance(float distance);
    void SetSpeed(float speed);
    void ChangeSpeedTo(float speed, float seconds); // linearly, or immediately if `seconds` is 0

    bool StepSpeed(float seconds); // returns true if the speed changed
    float GetSpeedRate() const;    // relative to the default speed, truncated to one decimal for display

private:
    struct Change {
        float from, to, duration, elapsed = 0;
    };
    std::vector<Change> changes; // in progress; they can overlap, and the newest wins
};

// The speed at which a song begins.
struct StartSpeed {
    float defaultSpeed = 6.25f;
    float chartOffset = 0;
    float songFactor = 1; // the song's factor for the chosen difficulty
    float boostRate = 1;
    float minRate = 0; // the stage's minimum, relative to the default speed; 0 for none

    float Get() const;
};

}
