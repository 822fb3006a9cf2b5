#pragma once
#include "game/core/judgements.h"

namespace turnsong {

// The window grows with the scroll speed, so that in seconds it stays the same, up to `most` units.
float JudgementWindow(float boxSpeed, float defaultBoxSpeed, float most);
BonusState JudgeByDistance(float distance, float window);

// What a run has counted so far, and the figures that are made of it.
class RunCounts : public HitCounts {
public:
    int score = 0;
    int combo = 0;           // hits since the last miss, bad ones too
    int passedNoteCount = 0; // notes of both sides that have left the screen
    int passedPlayerNoteCount = 0;

    void CountHit(BonusState);
    void CountMiss();
    void countBoxPass(bool isPlayerNote);

    int GetScoreTouchedBonus(BonusState) const;
    float GetAccuracy() const;       // percent, cut to two decimals; 100 before the first judgement
    float GetPerfectPercent() const; // of the player's notes that have left the screen
    int GetTopPercent() const;       // 1, the best, to 99
};

// Points of a note at its release. `speedRate` is that of the boosts in use.
int ScoreOfShortNote(int touchedBonus, int difficulty, float speedRate);
int ScoreOfLongNote(int touchedBonus, int difficulty, float heldLength, float boxSize);

// What a long note of this length is worth in health, from 1 to `most`.
int HealthOfLength(float length, float boxSize, int most);

}
