#pragma once
#include <chrono>
#include <cstdint>
#include <optional>

namespace engine {

using Date = std::chrono::system_clock::time_point;

// The game's only source of time. In a headless run, time and dates advance only with the frames.
class Clock {
public:
    float scale = 1; // 0 freezes game time: waits, tweens and fixed steps

    double game = 0;     // seconds of scaled time
    double unscaled = 0; // seconds of all frames, regardless of `scale`
    double delta = 0;    // scaled length of this frame
    double unscaledDelta = 0;
    double sceneStart = 0; // `game` when the scene was loaded
    double frameStart = 0; // Real() when this frame began
    std::uint64_t frame = 0;

    void Advance(double seconds); // begins the next frame; one that took longer than 0.25 s counts as 0.25 s

    double Real() const; // seconds since the start; with a window it also advances during a frame
    Date UtcNow() const;
    Date LocalNow() const; // in the player's time zone

    void RunByHand(Date from); // from now on, Real() and all dates advance only with the frames
    void SetUtcOffset(std::chrono::minutes offset) { utcOffset = offset; }

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    Date firstDate;
    double elapsed = 0;
    bool isByHand = false;
    std::optional<std::chrono::minutes> utcOffset; // empty: the system's time zone, or UTC after RunByHand
};

}
