#include "workshop/music/drums.h"

#include <map>

namespace music {

namespace {

// A drum is a skin that is struck (a tone that falls), and something that rattles (filtered noise).
struct Drum {
    // The skin's tone falls from `drop` octaves above `pitch` (hertz) to `pitch`. `dropTime` is the time constant (s).
    float pitch = 0, drop = 0, dropTime = 0.03f;
    float skin = 0, skinTime = 0.1f; // loudness of the skin; seconds until it has died away
    float click = 0;                 // loudness of the stick
    float rattle = 0, rattleTime = 0.1f;
    float rattleFrom = 1000, rattleTo = 9000; // hertz
    int claps = 1;                            // number of quick strokes in a row
    float metal = 0;                          // share of the rattle that rings like metal
    float drive = 1;                          // above 1, the drum is distorted and sounds harder
    float pan = 0, gain = 0;                  // -1 left to 1 right; decibels
};

const std::map<std::string, Drum> drums = {
    {"kick",
     {.pitch = 52, .drop = 2.6f, .dropTime = 0.022f, .skin = 1, .skinTime = 0.3f, .click = 0.35f, .drive = 2.2f, .gain = -4}},
    {"thump",
     {.pitch = 55, .drop = 1.3f, .dropTime = 0.03f, .skin = 1, .skinTime = 0.24f, .click = 0.08f, .drive = 1.3f, .gain = -5}},
    {"snare",
     {.pitch = 185,
      .drop = 0.9f,
      .dropTime = 0.015f,
      .skin = 0.7f,
      .skinTime = 0.13f,
      .click = 0.3f,
      .rattle = 0.8f,
      .rattleTime = 0.2f,
      .rattleFrom = 1300,
      .rattleTo = 9500,
      .drive = 2,
      .gain = -6}},
    {"rim",
     {.pitch = 820,
      .drop = 0.5f,
      .dropTime = 0.004f,
      .skin = 0.8f,
      .skinTime = 0.045f,
      .click = 0.6f,
      .rattle = 0.2f,
      .rattleTime = 0.03f,
      .rattleFrom = 2500,
      .pan = -0.15f,
      .gain = -2}},
    {"clap",
     {.rattle = 1,
      .rattleTime = 0.16f,
      .rattleFrom = 900,
      .rattleTo = 5200,
      .claps = 3,
      .drive = 1.5f,
      .pan = 0.1f,
      .gain = -8}},
    {"hat",
     {.rattle = 1, .rattleTime = 0.05f, .rattleFrom = 7500, .rattleTo = 16000, .metal = 0.5f, .pan = 0.3f, .gain = -5}},
    {"open",
     {.rattle = 1, .rattleTime = 0.3f, .rattleFrom = 6500, .rattleTo = 16000, .metal = 0.6f, .pan = 0.3f, .gain = -9}},
    {"shaker",
     {.rattle = 1, .rattleTime = 0.07f, .rattleFrom = 5000, .rattleTo = 12000, .claps = 2, .pan = -0.45f, .gain = -5}},
    {"crash",
     {.rattle = 1, .rattleTime = 1.6f, .rattleFrom = 3500, .rattleTo = 15000, .metal = 0.45f, .pan = -0.3f, .gain = -10}},
    {"tom",
     {.pitch = 105,
      .drop = 0.8f,
      .dropTime = 0.05f,
      .skin = 1,
      .skinTime = 0.3f,
      .click = 0.2f,
      .drive = 1.5f,
      .pan = 0.3f,
      .gain = -7}},
    {"floor",
     {.pitch = 72,
      .drop = 0.8f,
      .dropTime = 0.06f,
      .skin = 1,
      .skinTime = 0.4f,
      .click = 0.2f,
      .drive = 1.6f,
      .pan = -0.3f,
      .gain = -6}},
    {"tick",
     {.pitch = 1850, .drop = 0.3f, .dropTime = 0.003f, .skin = 1, .skinTime = 0.035f, .click = 0.3f, .pan = 0.4f, .gain = -5}},
    {"tock",
     {.pitch = 1230,
      .drop = 0.3f,
      .dropTime = 0.003f,
      .skin = 1,
      .skinTime = 0.045f,
      .click = 0.3f,
      .pan = -0.4f,
      .gain = -4}},
    {"splash",
     {.rattle = 1, .rattleTime = 0.5f, .rattleFrom = 600, .rattleTo = 5000, .claps = 2, .pan = 0.2f, .gain = -11}},
    {"creak",
     {.pitch = 210,
      .drop = -0.5f,
      .dropTime = 0.12f,
      .skin = 0.5f,
      .skinTime = 0.2f,
      .rattle = 0.1f,
      .rattleTime = 0.15f,
      .rattleFrom = 300,
      .rattleTo = 1200,
      .drive = 3,
      .pan = -0.5f,
      .gain = -14}},
    {"boom",
     {.pitch = 41, .drop = 1.8f, .dropTime = 0.03f, .skin = 1, .skinTime = 0.8f, .click = 0.15f, .drive = 1.8f, .gain = -4}},
    {"conga",
     {.pitch = 240,
      .drop = 0.35f,
      .dropTime = 0.012f,
      .skin = 1,
      .skinTime = 0.16f,
      .click = 0.25f,
      .pan = 0.35f,
      .gain = -7}},
    {"bongo",
     {.pitch = 410, .drop = 0.3f, .dropTime = 0.008f, .skin = 1, .skinTime = 0.08f, .click = 0.3f, .pan = -0.4f, .gain = -8}},
    {"clave", {.pitch = 2350, .skin = 1, .skinTime = 0.06f, .click = 0.2f, .pan = 0.3f, .gain = -9}},
    {"castanet",
     {.pitch = 1650,
      .skin = 0.5f,
      .skinTime = 0.025f,
      .click = 0.7f,
      .rattle = 0.7f,
      .rattleTime = 0.03f,
      .rattleFrom = 2600,
      .rattleTo = 9000,
      .claps = 2,
      .pan = 0.45f,
      .gain = -1}},
    {"cowbell",
     {.pitch = 560,
      .skin = 0.6f,
      .skinTime = 0.16f,
      .click = 0.2f,
      .rattle = 0.35f,
      .rattleTime = 0.14f,
      .rattleFrom = 800,
      .rattleTo = 3200,
      .metal = 1,
      .drive = 2,
      .pan = -0.4f,
      .gain = -13}},
    {"brush",
     {.rattle = 1, .rattleTime = 0.16f, .rattleFrom = 1800, .rattleTo = 11000, .claps = 3, .pan = -0.1f, .gain = -9}},
    {"ride",
     {.pitch = 3100,
      .skin = 0.12f,
      .skinTime = 0.3f,
      .rattle = 1,
      .rattleTime = 0.5f,
      .rattleFrom = 5000,
      .rattleTo = 14000,
      .metal = 0.8f,
      .pan = 0.4f,
      .gain = -14}},
    {"jingle",
     {.rattle = 1,
      .rattleTime = 0.12f,
      .rattleFrom = 6000,
      .rattleTo = 15000,
      .claps = 2,
      .metal = 0.7f,
      .pan = 0.4f,
      .gain = -10}},
    {"bubble",
     {.pitch = 980, .drop = -1.4f, .dropTime = 0.035f, .skin = 0.8f, .skinTime = 0.08f, .pan = -0.5f, .gain = -12}},
};

constexpr float clapDistance = 0.011f;                                  // seconds
constexpr float metalPitches[6] = {2053, 3042, 3697, 5225, 5403, 7999}; // hertz, none in tune with another

float Press(float sample, float drive) { return drive > 1 ? std::tanh(sample * drive) / std::tanh(drive) : sample; }

} // namespace

bool IsDrum(const std::string& name) { return drums.contains(name); }

Track StrikeDrum(const std::string& name) {
    const Drum& drum = drums.at(name);
    const float seconds = std::max(drum.skinTime, drum.rattle > 0 ? drum.rattleTime : 0) * 1.6f + 0.03f;
    Track out(size_t(seconds * sampleRate));
    Noise noise(uint32_t(name[0] * 256 + name[1]));
    Filter from, to;
    from.Tune(drum.rattleFrom, 0.8);
    to.Tune(drum.rattleTo, 0.7);
    const float place = (drum.pan + 1) / 8;
    const float left = FromDecibels(drum.gain) * Sine(0.25f + place), right = FromDecibels(drum.gain) * Sine(place);

    float phase = 0;
    for (size_t i = 0; i < out.Length(); ++i) {
        const float time = float(i) / sampleRate;
        const float closing = std::min(1.0f, (seconds - time) / 0.02f); // a fade-out, so that the end doesn't click
        phase += drum.pitch * std::exp2(drum.drop * std::exp(-time / drum.dropTime)) / sampleRate;
        float sample = drum.skin * Sine(phase) * std::exp(-4 * time / drum.skinTime);
        sample += drum.click * noise.Next() * std::exp(-time / 0.0012f);

        if (drum.rattle > 0) {
            // Each of several claps starts again at full loudness, and only the last one dies away.
            const float clap = std::min(std::floor(time / clapDistance), float(drum.claps - 1));
            const float since = time - clap * clapDistance;
            float metal = 0;
            for (const float pitch : metalPitches) metal += Sine(time * pitch) > 0 ? 0.3f : -0.3f;
            from.Feed(noise.Next() * (1 - drum.metal) + metal * drum.metal);
            to.Feed(from.high);
            sample += drum.rattle * to.low * std::exp(-4 * since / drum.rattleTime);
        }
        sample = Press(sample, drum.drive) * closing;
        out.left[i] = sample * left;
        out.right[i] = sample * right;
    }
    return out;
}

} // namespace music
