#include "engine/store/files.h"
#include "workshop/music/chart.h"
#include "workshop/music/check.h"
#include "workshop/music/trial.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <iostream>

namespace music {
namespace {

using testing::ElementsAre;

// Three bars at 120 beats per minute: the player sings quick tones, the opponent answers, and the player holds a tone.
Piece Song() {
    return ReadScore("song x\ntempo 120\ngaps 0.5 0.25 0.1\nscroll 1.5\n"
                     "player | [c d] e+g [[a a] b] c' | . | c' - - . |\nopponent | . | c - d e | . |\n"
                     "descant | . | . | [. g'] g' . . |\n",
                     "test")
        .at(0);
}

std::vector<double> PlayerTimes(const Chart& chart) {
    std::vector<double> times;
    for (const ChartNote& note : chart.notes) {
        if (note.isPlayer) times.push_back(note.time);
    }
    return times;
}

TEST(Chart, EasierChartsKeepTheStrongerBeats) {
    const Piece song = Song();
    EXPECT_THAT(PlayerTimes(MakeChart(song, Easy)), ElementsAre(0, 0.5, 1, 1.5, 4));
    EXPECT_THAT(PlayerTimes(MakeChart(song, Normal)), ElementsAre(0, 0.25, 0.5, 0.5, 1, 1.25, 1.5, 4));
    EXPECT_THAT(PlayerTimes(MakeChart(song, Hard)), ElementsAre(0, 0.25, 0.5, 0.5, 1, 1.125, 1.25, 1.5, 4, 4.25, 4.5));
}

TEST(Chart, LanesFollowTheMelody) {
    const Piece song = ReadScore("song x\ngaps 0 0 0\nplayer | c d e d | c c g - |\n", "test").at(0);
    std::vector<int> lanes;
    for (const ChartNote& note : MakeChart(song, Normal).notes) lanes.push_back(note.lane);
    EXPECT_THAT(lanes, ElementsAre(0, 2, 3, 2, 0, 0, 3));
}

TEST(Chart, IsWrittenInSectionsThatBelongToOneSide) {
    const Piece song = Song();
    const auto json = nlohmann::json::parse(WriteChart(MakeChart(song, Hard)))["song"];
    EXPECT_EQ(json["bpm"], 120);
    EXPECT_EQ(json["speed"], 1.5);
    ASSERT_EQ(json["notes"].size(), 3);
    const bool sides[] = {true, false, true};
    for (size_t bar = 0; bar < 3; ++bar) {
        EXPECT_EQ(json["notes"][bar]["mustHitSection"], sides[bar]);
        EXPECT_EQ(json["notes"][bar]["sectionBeats"], 4);
    }
    const auto held = json["notes"][2]["sectionNotes"][0]; // time, lane, length, tag, pitch
    EXPECT_EQ(held[0], 4000);
    EXPECT_EQ(held[2], 1380);
    EXPECT_EQ(held[3], "");
    EXPECT_EQ(held[4], 72);
}

TEST(Chart, MarksChangesOfTempoAndMetre) {
    const Piece song =
        ReadScore("song x\ntempo 60\nguests Marl\nsection a\nplayer | c |\nsection b\nmeter 3\ntempo 120\n"
                  "transpose 2\nplayer | c d e |\nsection c\nguests | c | c |\n",
                  "test")
            .at(0);
    const auto bars = nlohmann::json::parse(WriteChart(MakeChart(song, Hard)))["song"]["notes"];
    ASSERT_EQ(bars.size(), 4);
    EXPECT_FALSE(bars[0].contains("changeBPM"));
    EXPECT_EQ(bars[1]["bpm"], 120);
    EXPECT_EQ(bars[1]["sectionBeats"], 3);
    EXPECT_EQ(bars[1]["sectionNotes"][1][0], 4500);
    EXPECT_EQ(bars[1]["sectionNotes"][1][4], 64);
    EXPECT_EQ(bars[2]["bpm"], 60);
    EXPECT_EQ(bars[3]["sectionNotes"][0][0], 9500);
    EXPECT_EQ(bars[3]["sectionNotes"][0][3], "guests");
    EXPECT_FALSE(bars[3].contains("changeBPM"));
}

TEST(Trial, FindsNotesThatTheGameWouldDropOrLeaveToChance) {
    const Piece song = ReadScore("song x\ntempo 120\nplayer | c |\n", "test").at(0);
    Chart chart{.song = &song, .difficulty = Easy};
    chart.notes = {{.time = 3, .lane = 0, .isPlayer = true},
                   {.time = 3.1, .lane = 1, .isPlayer = true}, // on easy, too soon after the note before
                   {.time = 3.15, .lane = 2, .isPlayer = true},
                   {.time = 4, .length = 1, .lane = 0, .isPlayer = true},
                   {.time = 4.5, .lane = 0, .isPlayer = true},              // inside a hold
                   {.time = 6, .length = 0.4, .lane = 3, .isPlayer = true}, // too short to be held
                   {.time = 6.8, .lane = 3}, // the opponent's first note: hidden, as it follows the player too soon
                   {.time = 7, .lane = 3}};
    const Spawned easy = Spawn(chart);
    EXPECT_EQ(easy.dropped, 3);
    EXPECT_EQ(easy.leftToChance, 3);
    EXPECT_EQ(easy.hiddenCalls, 1);
    ASSERT_EQ(easy.notes.size(), 3);
    EXPECT_EQ(easy.notes[1].length, 1);
    EXPECT_EQ(easy.notes[2].length, 0);

    chart.difficulty = Hard;
    EXPECT_EQ(Spawn(chart).dropped, 1);
    EXPECT_EQ(Spawn(chart).leftToChance, 0);
}

TEST(Trial, LessPreciseTouchesScoreLess) {
    Spawned slow, fast;
    for (int i = 0; i < 100; ++i) {
        slow.notes.push_back({.time = i * 1.0});
        fast.notes.push_back({.time = i * 0.15});
    }
    EXPECT_GT(SimulatePlays(slow, 0.015).accuracy, 99.9);
    EXPECT_GT(SimulatePlays(slow, 0.060).accuracy, 90);
    EXPECT_LT(SimulatePlays(slow, 0.060).accuracy, 97);
    EXPECT_GT(SimulatePlays(fast, 0.015).accuracy, 99.9);
    EXPECT_EQ(SimulatePlays(fast, 0.060).lowest, 0);
}

TEST(Scores, HaveChartsWithoutFaults) {
    std::vector<Piece> songs;
    for (const auto& entry : std::filesystem::directory_iterator("content/scores")) {
        if (entry.path().extension() != ".score") continue;
        for (const Piece& piece : ReadScore(engine::ReadFile(entry.path()), entry.path().string())) {
            if (piece.kind == PieceKind::Song) songs.push_back(piece);
        }
    }
    EXPECT_FALSE(songs.empty());
    EXPECT_TRUE(CheckCharts(songs, std::cout));
}

} // namespace
} // namespace music
