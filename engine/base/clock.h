#pragma once
#include <chrono>
#include <cstdint>
#include <optional>

namespace engine {

using Date = std::chrono::system_clock::time_point;

// All time that the game knows. A headless run advances it by hand, dates included.
class Clock {
public:
    float scale = 1; // 0 freezes game time: waits, tweens and fixed steps

    double game = 0;     // seconds of scaled time
    double unscaled = 0; // seconds of frames, whatever the scale
    double delta = 0;    // scaled length of this frame
    double unscaledDelta = 0;
    double sceneStart = 0; // `game` when the scene was loaded
    double frameStart = 0; // Real() when this frame began
    std::uint64_t frame = 0;

    void Advance(double seconds); // begins the next frame; one counts as at most 0.25 s

    double Real() const; // seconds since the start, also within a frame
    Date UtcNow() const;
    Date LocalNow() const; // what a clock on the wall shows

    void RunByHand(Date from); // from now on real time and dates follow the frames only
    void SetUtcOffset(std::chrono::minutes offset) { utcOffset = offset; }

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    Date firstDate;
    double elapsed = 0;
    bool isByHand = false;
    std::optional<std::chrono::minutes> utcOffset; // none: the system's, or UTC in a run by hand
};

}
