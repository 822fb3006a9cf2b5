#pragma once

#include "workshop/music/signal.h"

#include <string_view>

namespace music {

// The sound of an instrument. Times are seconds.
struct Instrument {
    const char* name;
    int low; // chords given by number are built from this pitch upwards

    // What the tone is made of.
    float saw = 0, pulse = 0, sine = 0, breath = 0;
    float pulseWidth = 0.5f;
    int voices = 1;      // this many, a little out of tune with one another
    float detune = 0;    // cents between the outermost
    float bellRatio = 0; // a second sine that shakes the first one, so many times as high
    float bellDepth = 0;
    float bellDecay = 1;

    // How its brightness moves.
    float cutoff = 18000; // hertz
    float sweep = 0;      // octaves above that at the beginning
    float sweepTime = 0.1f;
    float resonance = 0.7f;

    // How its loudness moves.
    float attack = 0.003f, decay = 0.3f, sustain = 0.7f, release = 0.08f;
    float vibrato = 0; // cents

    // Its place in the mix.
    float gain = 0;     // decibels
    float pan = 0;      // -1 left to 1 right
    float room = 0.15f; // how much goes to the reverb
    float echo = 0;     // and to the echo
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
