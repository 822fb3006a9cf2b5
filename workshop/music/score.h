#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

// Scores as text. content/scores/README.md explains how to write them.
namespace music {

// One tone or stroke. Times are beats from the beginning of the piece.
struct Note {
    double start = 0;
    double length = 0;
    int pitch = 60;    // 60 is middle C
    int endPitch = 60; // differs from pitch in a slide
    float strength = 1;
    double level = 0; // decibels by which its section is louder
    std::string word; // the syllable that is sung, or the drum that is struck
};

// What one instrument or singer plays in the whole piece, in order of time.
struct Part {
    std::string name;
    std::vector<Note> notes;
};

bool IsSung(std::string_view part); // false for instruments and drums
bool IsOfPlayer(std::string_view part);

constexpr double toneShare = 0.94; // share of its length for which a tone sounds

struct Bar {
    double start = 0; // beats from the beginning of the piece
    int beats = 4;
    int tempo = 120;    // beats a minute
    double swing = 0.5; // where the second half of a beat begins, from 0 to 1
    double seconds = 0; // from the beginning of the piece
};

// A stretch of the piece that plays a section. The same section can be played several times.
struct Passage {
    std::string name;
    double start = 0, end = 0; // beats
};

enum class PieceKind { Song, Loop, Effect };

struct Piece {
    PieceKind kind = PieceKind::Song;
    std::string id;
    std::string title;
    std::string opponent; // names of singers
    std::string player;
    std::vector<std::string> guests;
    int place = -1;    // in the story; -1 for extra songs
    double scroll = 1; // factor of the scroll speed on hard and hell
    // Shortest time between notes on easy, normal, hard and hell (s); 0 for the shortest possible
    std::array<double, 4> gaps = {0.5, 0.25, 0.08, 0};
    double room = 1;  // amount of reverb and echo: 0 is dry, 2 is twice the default
    double level = 0; // loudest sample of an effect, in decibels
    std::vector<Bar> bars;
    std::vector<Passage> passages;
    std::vector<Part> parts;
    std::string text; // the piece's lines in the score, without comments

    const Bar& BarAt(double beat) const;
    double Seconds(double beat) const;
    double Length() const; // length of all bars (s)
    const Part* Find(std::string_view part) const;
};

std::vector<std::string> SingersOf(const Piece& piece, std::string_view part);

// Returns all pieces of a score. Throws std::runtime_error with file and line if it can't be read.
std::vector<Piece> ReadScore(std::string_view text, const std::string& fileName);

} // namespace music
