#include "game/gameplay/rules/judging.h"

namespace turnsong {

// A share as percent, cut to two decimals.
static float Percent(float share) { return std::trunc(share * 10000) / 100; }

float JudgementWindow(float boxSpeed, float defaultBoxSpeed, float most) {
    return std::min(most, boxSpeed / defaultBoxSpeed);
}

BonusState JudgeByDistance(float distance, float window) {
    const float off = std::abs(distance);
    if (off <= PERFECT_WINDOW_RATIO * window) return BonusState::PERFECT;
    if (off <= GOOD_WINDOW_RATIO * window) return BonusState::GOOD;
    if (off <= COOL_WINDOW_RATIO * window) return BonusState::COOL;
    return BonusState::BAD;
}

void RunCounts::CountHit(BonusState state) {
    int* const counts[] = {&perfectCount, &goodCount, &coolCount, &badCount};
    ++*counts[int(state)];
    ++combo;
}

void RunCounts::CountMiss() {
    ++missCount;
    combo = 0;
}

void RunCounts::countBoxPass(bool isPlayerNote) {
    ++passedNoteCount;
    if (isPlayerNote) ++passedPlayerNoteCount;
}

int RunCounts::GetScoreTouchedBonus(BonusState state) const {
    switch (state) {
    case BonusState::PERFECT: return combo + SCORE_TOUCHED_PERFECT - 1;
    case BonusState::GOOD: return SCORE_TOUCHED_GOOD;
    case BonusState::COOL: return SCORE_TOUCHED_COOL;
    default: return 0;
    }
}

float RunCounts::GetAccuracy() const {
    const int total = perfectCount + goodCount + coolCount + badCount + missCount;
    if (total == 0) return 100;
    const float worth = 0.75f * goodCount + perfectCount + 0.5f * coolCount + 0.25f * badCount;
    return Percent(worth / total);
}

float RunCounts::GetPerfectPercent() const {
    return passedPlayerNoteCount ? Percent(float(perfectCount) / passedPlayerNoteCount) : 0;
}

int RunCounts::GetTopPercent() const {
    return std::clamp(int(200 - 2 * GetAccuracy() - GetPerfectPercent() * 0.5f), 1, 99);
}

std::string RunCounts::GetRatingFC() const {
    if (missCount >= 10) return "Clear";
    if (missCount > 0) return "SDCB";
    if (coolCount > 0 || badCount > 0) return "FC";
    if (goodCount > 0) return "GFC";
    return perfectCount > 0 ? "SFC" : "?";
}

int ScoreOfShortNote(int touchedBonus, int difficulty, float speedRate) {
    return int(speedRate * (touchedBonus + difficulty + 1));
}

int ScoreOfLongNote(int touchedBonus, int difficulty, float heldLength, float boxSize) {
    return int(std::ceil(heldLength / boxSize)) + touchedBonus + difficulty;
}

int HealthOfLength(float length, float boxSize, int most) {
    return std::clamp(int(std::ceil(length / boxSize * 0.5f)), 1, most);
}

}
