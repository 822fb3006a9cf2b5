#include "game/gameplay/rules/scroll_speed.h"
#include <algorithm>
#include <cmath>

namespace turnsong {

void ScrollSpeed::SetDistance(float distance) {
    distanceMoving = distance;
    if (boxSpeed > 0) timeMoving = distanceMoving / boxSpeed;
}

void ScrollSpeed::SetSpeed(float speed) {
    boxSpeed = std::max(speed, slowest);
    timeMoving = distanceMoving / boxSpeed;
}

void ScrollSpeed::ChangeSpeedTo(float speed, float seconds) {
    if (seconds > 0) changes.push_back({boxSpeed, speed, seconds});
    else SetSpeed(speed);
}

bool ScrollSpeed::StepSpeed(float seconds) {
    if (changes.empty()) return false;
    for (Change& change : changes) {
        change.elapsed = std::min(change.elapsed + seconds, change.duration);
        SetSpeed(std::lerp(change.from, change.to, change.elapsed / change.duration));
    }
    std::erase_if(changes, [](const Change& change) { return change.elapsed >= change.duration; });
    return true;
}

float ScrollSpeed::GetSpeedRate() const { return std::trunc(boxSpeed / defaultBoxSpeed * 10) / 10; }

float StartSpeed::Get() const {
    return std::max((defaultSpeed + chartOffset) * songFactor * boostRate, minRate * defaultSpeed);
}

}
