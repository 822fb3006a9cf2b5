#pragma once
#include "engine/base/record.h"
#include <string>

namespace turnsong {
using namespace engine;

// How well a note was hit.
enum class BonusState { PERFECT, GOOD, COOL, BAD };
NAMED_VALUES(BonusState, PERFECT, GOOD, COOL, BAD)

// Half the width of each band around the line, as a share of the judgement window. Beyond the last one a hit is BAD.
inline constexpr float PERFECT_WINDOW_RATIO = 0.5f;
inline constexpr float GOOD_WINDOW_RATIO = 0.75f;
inline constexpr float COOL_WINDOW_RATIO = 0.9f;

// The window grows with the scroll speed, so that in seconds it stays the same, up to `most` units.
float JudgementWindow(float boxSpeed, float defaultBoxSpeed, float most);
BonusState JudgeByDistance(float distance, float window);

// What a run has counted so far, and the figures that are made of it.
class RunCounts {
public:
    static inline int SCORE_TOUCHED_PERFECT = 3, SCORE_TOUCHED_GOOD = 2, SCORE_TOUCHED_COOL = 1;

    int score = 0;
    int combo = 0; // hits since the last miss, bad ones too
    int perfectCount = 0, goodCount = 0, coolCount = 0, badCount = 0;
    int missCount = 0;       // wrong presses too
    int passedNoteCount = 0; // notes of both sides that have left the screen
    int passedPlayerNoteCount = 0;

    void CountHit(BonusState);
    void CountMiss();
    void countBoxPass(bool isPlayerNote);

    int GetScoreTouchedBonus(BonusState) const;
    float GetAccuracy() const;       // percent, cut to two decimals; 100 before the first judgement
    float GetPerfectPercent() const; // of the player's notes that have left the screen
    int GetTopPercent() const;       // 1, the best, to 99
    std::string GetRatingFC() const;
};

// Points of a note at its release. `speedRate` is that of the boosts in use.
int ScoreOfShortNote(int touchedBonus, int difficulty, float speedRate);
int ScoreOfLongNote(int touchedBonus, int difficulty, float heldLength, float boxSize);

// What a long note of this length is worth in health, from 1 to `most`.
int HealthOfLength(float length, float boxSize, int most);

}
