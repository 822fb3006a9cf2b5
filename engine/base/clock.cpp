#include "engine/base/clock.h"
#include <algorithm>
#include <ctime>

namespace engine {

constexpr double LONGEST_FRAME = 0.25; // seconds

void Clock::Advance(double seconds) {
    elapsed += seconds;
    frameStart = Real();
    unscaledDelta = std::clamp(seconds, 0.0, LONGEST_FRAME);
    delta = unscaledDelta * scale;
    unscaled += unscaledDelta;
    game += delta;
    ++frame;
}

double Clock::Real() const {
    if (isByHand) return elapsed;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

Date Clock::UtcNow() const {
    if (!isByHand) return std::chrono::system_clock::now();
    return firstDate + std::chrono::duration_cast<Date::duration>(std::chrono::duration<double>(elapsed));
}

Date Clock::LocalNow() const {
    const Date now = UtcNow();
    if (utcOffset) return now + *utcOffset;
    if (isByHand) return now;
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&seconds, &local);
    return now + std::chrono::seconds(local.tm_gmtoff);
}

void Clock::RunByHand(Date from) {
    isByHand = true;
    firstDate = from;
    elapsed = 0;
}

}
