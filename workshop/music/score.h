#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

// Scores in text. How they are written: content/scores/README.md.
namespace music {

// One tone or stroke. Times are beats from the beginning of the piece.
struct Note {
    double start = 0;
    double length = 0;
    int pitch = 60;    // 60 is middle C
    int endPitch = 60; // differs from pitch in a slide
    float strength = 1;
    std::string word; // the syllable that is sung, or the drum that is struck
};

// What one instrument or singer plays in the whole piece, in order of time.
struct Part {
    std::string name;
    std::vector<Note> notes;
};

bool IsSung(std::string_view part); // by the opponent or the player; else an instrument plays it

enum class PieceKind { Song, Loop, Effect };

struct Piece {
    PieceKind kind = PieceKind::Song;
    std::string id;
    std::string title;
    std::string opponent; // names of singers
    std::string player;
    int place = 0;   // in the week; the tutorial is 0
    int tempo = 120; // beats a minute
    int beatsInBar = 4;
    double swing = 0.5;                             // where the second half of a beat begins
    double scroll = 1;                              // how fast the notes fall on hard
    std::array<double, 3> gaps = {0.5, 0.25, 0.08}; // shortest time between notes on easy, normal, hard (s)
    double room = 1;                                // 0 is dry, 2 twice as far away
    double level = 0;                               // of an effect, in decibels
    int bars = 0;
    std::vector<Part> parts;

    double Seconds(double beat) const;
    const Part* Find(std::string_view part) const;
};

// All pieces of a score. Throws std::runtime_error with file and line when it can't be read.
std::vector<Piece> ReadScore(std::string_view text, const std::string& fileName);

} // namespace music
