#pragma once

#include "engine/base/record.h"
#include "workshop/music/instrument.h"

#include <string>

namespace music {

// A voice. Times are seconds.
struct Singer {
    std::string name;
    std::string syllables; // what it sings where the score has no words

    float size = 1;    // of the mouth; a larger one sounds darker
    float edge = 3000; // hertz up to which the vocal cords are bright
    float reed = 0;    // how pinched it sounds
    float breath = 0.02f;
    float scoop = 60;         // cents below its pitch at which a tone begins
    float vibrato = 25;       // cents
    float vibratoRate = 5.4f; // hertz
    float attack = 0.02f, release = 0.06f;
    float doubling = 0; // cents between two copies that sing together; 0 for a single voice
    float thin = 0;     // hertz below which nothing is heard, as from a small horn; 0 for none
    float gain = 0;     // decibels
    float pan = 0;      // -1 left to 1 right
    float room = 0.2f, echo = 0.08f;

    FIELDS(Singer, engine::NoBase, name, syllables, size, edge, reed, breath, scoop, vibrato, vibratoRate, attack,
           release, doubling, thin, gain, pan, room, echo)
};

// All singers.
struct Choir {
    std::vector<Singer> singers;

    const Singer& Find(std::string_view name) const; // throws std::invalid_argument for an unknown name

    FIELDS(Choir, engine::NoBase, singers)
};

// Throws std::runtime_error with the place of a fault.
Choir ReadChoir(std::string_view text, const std::string& fileName);

std::vector<std::string> SyllablesOf(const Singer&); // for tones without words in the score
void CheckSyllable(std::string_view);                // throws std::invalid_argument if it can't be sung

// The vowel begins at the tone's start. A consonant before it sounds a little earlier.
void SingTone(const Singer& singer, const Tone& tone, const std::string& syllable, Track& out);

} // namespace music
