#include "game/core/game_config.h"
#include "game/modes/duel/duel_score_board.h"
#include <gtest/gtest.h>

namespace turnsong {

static BoxBaseDataPtr Note(bool isPlayer, float length = 0) {
    auto note = std::make_shared<BoxBaseData>();
    note->mustHitSection = isPlayer;
    note->length = length;
    return note;
}

TEST(DuelNoteStats, GiveThePlayerWithFewerNotesMorePointsForEach) {
    Notes notes(100, Note(false));
    notes.insert(notes.end(), 300, Note(true));
    const DuelNoteStats stats(notes, 5, false);
    EXPECT_FLOAT_EQ(stats.PlayerScoreRatio(), 0.5f);
    EXPECT_FLOAT_EQ(stats.OpponentScoreRatio(), 1.5f);
    EXPECT_FLOAT_EQ(DuelNoteStats(notes, 5, true).PlayerScoreRatio(), 1.5f) << "the chart has the sides swapped";
    EXPECT_EQ(DuelNoteStats({}, 5, false).PlayerScoreRatio(), 1);
    EXPECT_EQ(DuelNoteStats({}, 5, false).OpponentScoreRatio(), 1);

    const DuelNoteStats uneven({Note(true), Note(false), Note(false), Note(true), Note(false)}, 5, false);
    EXPECT_EQ(uneven.PlayerScoreRatio(), 1.2f);
    EXPECT_EQ(uneven.OpponentScoreRatio(), 0.8f) << "exactly the ratio that is shown, without a rounding error";

    const DuelNoteStats held({Note(true, 0.3f), Note(false, 1)}, 6.4f, false);
    EXPECT_EQ(held.playerSegments, 1) << "too short for a long note";
    EXPECT_EQ(held.opponentSegments, 4);
}

TEST(DuelPlayerScore, RoundsTheSumAndNotEachHit) {
    for (const auto& [ratio, points] : {std::pair(0.5f, 23), std::pair(1.5f, 69)}) {
        DuelPlayerScore player;
        player.scoreRatio = ratio;
        for (int i = 0; i < 7; ++i) player.RegisterHit(BonusState::PERFECT);
        EXPECT_EQ(player.Score(), points);
    }
}

TEST(DuelPlayerScore, EarnsAHoldForEachNoteHeightThatWasHeld) {
    DuelPlayerScore player;
    for (int i = 0; i < 5; ++i) player.RegisterHit(BonusState::BAD);
    EXPECT_EQ(player.Score(), 5) << "a BAD hit earns as much as a COOL one, and keeps the combo";
    const int each = player.RegisterHit(BonusState::PERFECT);
    EXPECT_EQ(player.Score(), 5 + 8);
    player.RegisterHold(each, 3);
    EXPECT_EQ(player.Score(), 5 + 32);
    player.RegisterMiss();
    player.RegisterHit(BonusState::PERFECT);
    EXPECT_EQ(player.Score(), 5 + 32 + 4);
}

TEST(DuelScoreBoard, KnowsWhoHasMorePoints) {
    DuelScoreBoard board;
    EXPECT_EQ(board.Result(), DuelResult::Draw);
    EXPECT_EQ(board.FirstShare(), 0.5f);
    board.secondPlayer.RegisterHit(BonusState::GOOD);
    EXPECT_EQ(board.Result(), DuelResult::SecondPlayerWin);
    EXPECT_EQ(board.FirstShare(), 0);
    board.firstPlayer.RegisterHit(BonusState::PERFECT);
    EXPECT_EQ(board.Result(), DuelResult::FirstPlayerWin);
}

}
