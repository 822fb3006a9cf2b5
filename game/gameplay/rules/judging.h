#pragma once
#include "game/core/judgements.h"

namespace turnsong {

// The judgement window as a distance, in world units. It grows with the scroll speed up to `most`, so that it stays the
// same in seconds.
float JudgementWindow(float boxSpeed, float defaultBoxSpeed, float most);
BonusState JudgeByDistance(float distance, float window);

// The counters of a run, and the statistics computed from them.
class RunCounts : public HitCounts {
public:
    int score = 0;
    int combo = 0;                 // hits since the last miss, including BAD ones
    int passedNoteCount = 0;       // notes of both sides that have left the screen
    int passedPlayerNoteCount = 0; // the player's notes among them, except untouched ones that needn't be hit

    void CountHit(BonusState);
    void CountMiss();
    void countBoxPass(bool isPlayerNote);

    int GetScoreTouchedBonus(BonusState) const;
    float GetAccuracy() const;       // percent, truncated to two decimals; 100 before the first judgement
    float GetPerfectPercent() const; // percentage of PERFECT hits among the notes in `passedPlayerNoteCount`
    int GetTopPercent() const;       // from 1 (best) to 99
};

// Points for a note. A short note gives them when it is touched, a long note when it is released. `speedRate` is the
// factor of the active speed boosts.
int ScoreOfShortNote(int touchedBonus, int difficulty, float speedRate);
int ScoreOfLongNote(int touchedBonus, int difficulty, float heldLength, float boxSize);

// How much health a long note of this length gives when it is held, and costs when it is missed: from 1 to `most`.
int HealthOfLength(float length, float boxSize, int most);

}
