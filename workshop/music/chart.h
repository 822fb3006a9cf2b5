#pragma once

#include "workshop/music/score.h"

namespace music {

enum Difficulty { Easy, Normal, Hard, Hell };
constexpr const char* difficultyNames[] = {"easy", "normal", "hard", "hell"};

std::vector<Difficulty> DifficultiesOf(const Piece& song);

struct ChartNote {
    double time = 0;   // seconds
    double length = 0; // seconds that it is held; 0 for a tap
    int lane = 0;      // 0 to 3, low tones on the left
    int pitch = 60;
    bool isPlayer = false;
    double beat = 0;
    std::string tag; // of singers other than the stage's main ones
};

// The notes of a song in order of time.
struct Chart {
    const Piece* song = nullptr;
    Difficulty difficulty = Normal;
    double speed = 1; // of the falling notes
    std::vector<ChartNote> notes;
};

// Every note stands where a syllable begins. Easier charts keep the ones on the stronger beats.
Chart MakeChart(const Piece& song, Difficulty difficulty);

// All that is sung on both sides, each tone as long as it is: for singers with voices of their own.
Chart MakeVoiceChart(const Piece& song);

// Both sides as one melody, which a single singer can sing: each tone as long as it is, and never two at once.
Chart MakeTune(const Piece& song, Difficulty difficulty);

// The chart as the game reads it.
std::string WriteChart(const Chart& chart);

} // namespace music
