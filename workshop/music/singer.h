#pragma once

#include "engine/base/record.h"
#include "workshop/music/instrument.h"

#include <string>

namespace music {

// The voice of a singer. Times are seconds.
struct Singer {
    std::string name;
    std::string syllables; // sung if the score has no words

    float size = 1;    // size of the mouth; a larger one sounds darker
    float edge = 3000; // hertz; overtones above this are weak, so a higher value sounds brighter
    float reed = 0;    // how pinched the voice sounds, from 0 to 1
    float breath = 0.02f;
    float scoop = 60;         // cents below its pitch at which a tone begins
    float vibrato = 25;       // cents
    float vibratoRate = 5.4f; // hertz
    float attack = 0.02f, release = 0.06f;
    float doubling = 0; // cents between two copies that sing together; 0 for a single voice
    float thin = 0;     // hertz below which nothing is heard, as from a small horn; 0 for no such limit
    float gain = 0;     // decibels
    float pan = 0;      // -1 left to 1 right
    float room = 0.2f, echo = 0.08f;

    FIELDS(Singer, engine::NoBase, name, syllables, size, edge, reed, breath, scoop, vibrato, vibratoRate, attack,
           release, doubling, thin, gain, pan, room, echo)
};

// The singers of singers.json.
struct Choir {
    std::vector<Singer> singers;

    const Singer& Find(std::string_view name) const; // throws std::invalid_argument for an unknown name

    FIELDS(Choir, engine::NoBase, singers)
};

// Throws std::runtime_error if the text is faulty, and says where.
Choir ReadChoir(std::string_view text, const std::string& fileName);

std::vector<std::string> SyllablesOf(const Singer&); // for tones without words in the score
void CheckSyllable(std::string_view);                // throws std::invalid_argument if it can't be sung

// The vowel begins at the tone's start. A consonant before it sounds a little earlier.
void SingTone(const Singer& singer, const Tone& tone, const std::string& syllable, Track& out);

} // namespace music
