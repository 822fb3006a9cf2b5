#pragma once

#include <string_view>
#include <vector>

namespace music {

// The sharps and flats that a key gives to the seven letters, from a to g: +1, 0 or -1.
struct Key {
    int signs[7] = {};
};

// A chord's tones in ascending order, the first between 0 (C) and 11 (B), and the tone that the bass plays.
struct Chord {
    std::vector<int> tones;
    int bass = 0;
};

// All three throw std::invalid_argument if the text can't be read.
Key ReadKey(std::string_view text);     // "F major", "E minor"
Chord ReadChord(std::string_view text); // "Dm7", "Bb", "C/E"

// "c" is middle C, "f#'" an f# in the octave above, "b=," a natural b in the octave below
int ReadPitch(std::string_view text, const Key& key);

} // namespace music
