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
    double level = 0; // decibels that its section is louder
    std::string word; // the syllable that is sung, or the drum that is struck
};

// What one instrument or singer plays in the whole piece, in order of time.
struct Part {
    std::string name;
    std::vector<Note> notes;
};

bool IsSung(std::string_view part); // else an instrument plays it
bool IsOfPlayer(std::string_view part);

constexpr double toneShare = 0.94; // of its time that a tone is held

// Beats are counted on from bar to bar, whatever their tempo.
struct Bar {
    double start = 0; // beats from the beginning of the piece
    int beats = 4;
    int tempo = 120;    // beats a minute
    double swing = 0.5; // where the second half of a beat begins
    double seconds = 0; // when it begins
};

// A section where it is played.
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
    int place = -1;    // on the way through the story; extra songs have none
    double scroll = 1; // how fast the notes fall on hard
    // Shortest time between notes on easy, normal, hard and hell (s). 0: as quick as can be
    std::array<double, 4> gaps = {0.5, 0.25, 0.08, 0};
    double room = 1;  // 0 is dry, 2 twice as far away
    double level = 0; // of an effect, in decibels
    std::vector<Bar> bars;
    std::vector<Passage> passages;
    std::vector<Part> parts;
    std::string text; // as it stands in the score

    const Bar& BarAt(double beat) const;
    double Seconds(double beat) const;
    double Length() const; // of all bars (s)
    const Part* Find(std::string_view part) const;
};

std::vector<std::string> SingersOf(const Piece& piece, std::string_view part);

// All pieces of a score. Throws std::runtime_error with file and line when it can't be read.
std::vector<Piece> ReadScore(std::string_view text, const std::string& fileName);

} // namespace music
