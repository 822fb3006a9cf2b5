#include "game/modes/duel/duel_score_board.h"
#include "engine/base/text.h"
#include "game/core/game_config.h"
#include "game/gameplay/rules/note_place.h"

namespace turnsong {

int SegmentsOf(float height) { return std::max(int(std::ceil(height / GameConfig::DEFAULT_BOX_SIZE)), 1); }

DuelNoteStats::DuelNoteStats(const Notes& notes, float boxSpeed, bool isSwapped) {
    for (const BoxBaseDataPtr& note : notes) {
        if (note->isSkip || note->note_id < 0) continue;
        const float height = note->length * boxSpeed;
        const int segments = height >= NotePlace::longHeight ? SegmentsOf(height) : 1;
        (note->mustHitSection != isSwapped ? playerSegments : opponentSegments) += segments;
    }
}

int DuelNoteStats::PlayerPercent() const {
    const int all = playerSegments + opponentSegments;
    return all ? int(std::lround(200.0 * opponentSegments / all)) : 100;
}

int DuelPlayerScore::RegisterHit(BonusState state) {
    ++(*this)[state];
    ++combo;
    ++hitBalance;
    const int worth = std::max(JUDGEMENTS[std::size_t(state)].points, 1);
    const int each = worth + (state == BonusState::PERFECT ? std::min(combo, GameConfig::MAX_COMBO_SCORE_BONUS) : 0);
    points += each;
    return each;
}

void DuelPlayerScore::RegisterHold(int each, int moreSegments) {
    points += each * moreSegments;
    hitBalance += moreSegments;
}

void DuelPlayerScore::RegisterMiss() {
    ++missCount;
    --hitBalance;
    combo = 0;
}

int DuelPlayerScore::Score() const { return int(std::lround(scoreRatio * float(points))); }

std::string DuelPlayerScore::ToString() const {
    return Format("miss: {}, hit: {}, perfect: {}, total notes: {}, note score: {}", missCount, hitBalance,
                  perfectCount, segmentCount, float(GameConfig::TWO_ZORBEL_MAX_HEALTH) / float(segmentCount));
}

DuelResult DuelScoreBoard::Result() const {
    const int first = firstPlayer.Score(), second = secondPlayer.Score();
    return first == second  ? DuelResult::Draw
           : first > second ? DuelResult::FirstPlayerWin
                            : DuelResult::SecondPlayerWin;
}

float DuelScoreBoard::FirstShare() const {
    const int first = firstPlayer.Score(), second = secondPlayer.Score();
    return first + second ? float(first) / float(first + second) : 0.5f;
}

}
