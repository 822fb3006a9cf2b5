#include "game/gameplay/rules/judging.h"

namespace turnsong {

// Truncated to two decimals, so that 99.999 % isn't shown as 100 %.
static float Percent(float share) { return std::trunc(share * 10000) / 100; }

float JudgementWindow(float boxSpeed, float defaultBoxSpeed, float most) {
    return std::min(most, boxSpeed / defaultBoxSpeed);
}

BonusState JudgeByDistance(float distance, float window) {
    for (const Judgement& judgement : JUDGEMENTS)
        if (std::abs(distance) <= judgement.window * window) return judgement.state;
    return std::rbegin(JUDGEMENTS)->state;
}

void RunCounts::CountHit(BonusState state) {
    ++(*this)[state];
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
    const int points = JUDGEMENTS[std::size_t(state)].points;
    return state == BonusState::PERFECT ? combo - 1 + points : points;
}

float RunCounts::GetAccuracy() const {
    const int total = TotalNote();
    if (total == 0) return 100;
    float worth = 0;
    for (const Judgement& judgement : JUDGEMENTS) worth += judgement.worth * float(this->*judgement.count);
    return Percent(worth / total);
}

float RunCounts::GetPerfectPercent() const {
    return passedPlayerNoteCount ? Percent(float(perfectCount) / passedPlayerNoteCount) : 0;
}

int RunCounts::GetTopPercent() const {
    if (TotalNote() == 0) return 99; // no note was judged yet
    return std::clamp(int(200 - 2 * GetAccuracy() - GetPerfectPercent() * 0.5f), 1, 99);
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
