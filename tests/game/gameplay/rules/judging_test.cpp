#include "game/gameplay/rules/judging.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(Judging, BandsAroundTheLineAreInclusive) {
    const struct {
        float distance, window;
        BonusState state;
    } cases[] = {
        {0, 1, BonusState::PERFECT},  {0.5f, 1, BonusState::PERFECT}, {-0.5f, 1, BonusState::PERFECT},
        {0.75f, 1, BonusState::GOOD}, {-0.9f, 1, BonusState::COOL},   {0.91f, 1, BonusState::BAD},
        {1.5f, 2, BonusState::GOOD},  {NAN, 1, BonusState::BAD},
    };
    for (const auto& c : cases) EXPECT_EQ(JudgeByDistance(c.distance, c.window), c.state) << c.distance;
}

TEST(Judging, WindowGrowsWithTheSpeedUpToAMaximum) {
    EXPECT_EQ(JudgementWindow(6.25f, 6.25f, 2), 1);
    EXPECT_EQ(JudgementWindow(9.375f, 6.25f, 2), 1.5f);
    EXPECT_EQ(JudgementWindow(25, 6.25f, 2), 2);
}

static RunCounts Counts(int perfect, int good, int cool, int bad, int miss) {
    RunCounts counts;
    counts.perfectCount = perfect, counts.goodCount = good, counts.coolCount = cool, counts.badCount = bad;
    counts.missCount = miss;
    return counts;
}

TEST(RunCounts, AccuracyAndRating) {
    const struct {
        RunCounts counts;
        float accuracy;
        const char* rating;
    } cases[] = {
        {Counts(0, 0, 0, 0, 0), 100, "?"},       {Counts(3, 1, 0, 0, 0), 93.75f, "GFC"},
        {Counts(1, 0, 0, 0, 2), 33.33f, "SDCB"}, {Counts(5, 0, 0, 0, 0), 100, "SFC"},
        {Counts(2, 1, 0, 1, 0), 75, "FC"},       {Counts(0, 0, 1, 0, 0), 50, "FC"},
        {Counts(9, 0, 0, 0, 9), 50, "SDCB"},     {Counts(10, 0, 0, 0, 10), 50, "Clear"},
    };
    for (const auto& c : cases) {
        EXPECT_FLOAT_EQ(c.counts.GetAccuracy(), c.accuracy);
        EXPECT_EQ(c.counts.GetRatingFC(), c.rating);
    }
}

TEST(RunCounts, TopPercentStaysBetween1And99) {
    RunCounts counts = Counts(1, 0, 0, 0, 1);
    EXPECT_EQ(counts.GetTopPercent(), 99); // 200 - 2 * 50 (accuracy) - 0 (no note has passed), but at most 99
    for (int i = 0; i < 5; ++i) counts.countBoxPass(true);
    counts.countBoxPass(false);
    EXPECT_FLOAT_EQ(counts.GetPerfectPercent(), 20);
    EXPECT_EQ(counts.GetTopPercent(), 90);
    EXPECT_EQ(Counts(5, 0, 0, 0, 0).GetTopPercent(), 1);
}

TEST(RunCounts, ThreePerfectShortNotesOnNormalScore567) {
    RunCounts counts;
    std::vector<int> scores;
    for (int i = 0; i < 3; ++i) {
        counts.CountHit(BonusState::PERFECT);
        scores.push_back(ScoreOfShortNote(counts.GetScoreTouchedBonus(BonusState::PERFECT), 1, 1));
    }
    EXPECT_EQ(scores, (std::vector{5, 6, 7}));
}

TEST(HealthOfLength, GrowsWithTheNoteUpToAMaximum) {
    EXPECT_EQ(HealthOfLength(0.1f, 1.6f, 5), 1);
    EXPECT_EQ(HealthOfLength(8, 1.6f, 5), 3);
    EXPECT_EQ(HealthOfLength(100, 1.6f, 5), 5);
}

TEST(RunCounts, OnlyAMissBreaksTheCombo) {
    RunCounts counts;
    counts.CountHit(BonusState::BAD);
    EXPECT_EQ(counts.combo, 1);
    EXPECT_EQ(counts.badCount, 1);
    EXPECT_EQ(ScoreOfShortNote(counts.GetScoreTouchedBonus(BonusState::GOOD), 3, 1), 6);
    EXPECT_EQ(ScoreOfLongNote(counts.GetScoreTouchedBonus(BonusState::BAD), 1, 4, 1.6f), 4);
    EXPECT_EQ(ScoreOfLongNote(counts.GetScoreTouchedBonus(BonusState::GOOD), 1, 4, 1.6f), 6);
    EXPECT_EQ(ScoreOfShortNote(2, 1, 0.8f), 3);
    counts.CountMiss();
    EXPECT_EQ(counts.combo, 0);
    EXPECT_EQ(counts.missCount, 1);
}

}
