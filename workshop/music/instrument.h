#pragma once

#include "workshop/music/signal.h"

#include <string_view>

namespace music {

// The sound of an instrument. Times are seconds.
struct Instrument {
    const char* name;
    int low; // lowest pitch of chords, and of tones that the score gives by number (1 3 5)

    // Sources of the tone, with their loudness.
    float saw = 0, pulse = 0, sine = 0, breath = 0;
    float pulseWidth = 0.5f;
    int voices = 1;      // copies that play together, slightly out of tune
    float detune = 0;    // cents between the lowest and the highest copy
    float bellRatio = 0; // frequency modulation of the sine: the modulator's frequency as a multiple of the tone's
    float bellDepth = 0;
    float bellDecay = 1;

    // The low-pass filter.
    float cutoff = 18000; // hertz
    float sweep = 0;      // octaves above the cutoff at which the filter starts
    float sweepTime = 0.1f;
    float resonance = 0.7f;

    // The loudness over time, and the vibrato.
    float attack = 0.003f, decay = 0.3f, sustain = 0.7f, release = 0.08f;
    float vibrato = 0; // cents

    // Its place in the mix.
    float gain = 0;     // decibels
    float pan = 0;      // -1 left to 1 right
    float room = 0.15f; // share that goes to the reverb
    float echo = 0;     // share that goes to the echo
};

// Throws std::invalid_argument for an unknown name.
const Instrument& FindInstrument(std::string_view name);

struct Tone {
    double start = 0, length = 0; // seconds
    double pitch = 60, endPitch = 60;
    float strength = 1;
};

void PlayTone(const Instrument& instrument, const Tone& tone, Track& out);

} // namespace music
