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
    std::string tag; // "guests", or the tag of an extra note (see main/laid_notes.h); empty for the two main singers
};

// The notes of a song in order of time.
struct Chart {
    const Piece* song = nullptr;
    Difficulty difficulty = Normal;
    double speed = 1; // factor of the scroll speed
    std::vector<ChartNote> notes;
};

// A note starts where a syllable begins. Easier charts leave out notes, first those on weak beats. On hard and hell,
// the player also gets notes of the band.
Chart MakeChart(const Piece& song, Difficulty difficulty);

// All sung notes of both sides at their full length, for singers whose voices the game plays live.
Chart MakeVoiceChart(const Piece& song);

// Both sides as one melody for a single singer: notes at their full length, and never two at the same time.
Chart MakeTune(const Piece& song, Difficulty difficulty);

// The chart as JSON, as the game reads it.
std::string WriteChart(const Chart& chart);

} // namespace music
