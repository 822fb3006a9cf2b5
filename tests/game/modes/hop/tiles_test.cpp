#include "game/modes/hop/plinkaro_music_controller.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

struct Tiles : testing::Test {
    // Loads notes of the player and the opponent, each as [start in ms, lane, length in ms, tag].
    bool Load(const std::string& notes, const std::string& theirs = "") {
        return Read(R"({"song": {"bpm": 120, "speed": 1, "notes": [{"mustHitSection": true, "sectionNotes": [)" +
                    notes + R"(]}, {"mustHitSection": false, "sectionNotes": [)" + theirs + "]}]}}");
    }
    bool Read(const std::string& text) {
        TextAsset chart;
        chart.text = text;
        const bool isRead = data->Init(chart);
        music->levelData = data;
        return isRead;
    }
    std::string Times() const {
        std::string times;
        for (const auto& tile : data->listNotesData) times += Format("{:0.00} ", tile->startTime);
        return times;
    }

    BareGame game;
    PlinkaroLevelData* data = game.game.root.AddNew("chart")->Add<PlinkaroLevelData>();
    PlinkaroMusicController* music = game.game.root.AddNew("music")->Add<PlinkaroMusicController>();
};

TEST_F(Tiles, AreCutFromLongNotes) {
    const std::pair<const char*, const char*> notes[] = {
        {"[1000,1,0]", "1.00 "},
        {"[1000,1,390]", "1.00 "},
        {"[1000,1,400]", "1.00 1.20 "},
        {"[1000,1,600]", "1.00 1.20 1.40 "},
        {"[1000,1,1000]", "1.00 1.20 1.40 1.60 1.80 "},
        {"[1000,-1,0]", ""},
        {"[1000,1,600],[1100,2,0]", "1.00 1.10 1.20 1.40 "},
    };
    for (const auto& [chart, tiles] : notes) {
        ASSERT_TRUE(Load(chart));
        EXPECT_EQ(Times(), tiles) << chart;
        EXPECT_TRUE(data->boxes.empty()) << "there are no lanes";
    }
}

TEST_F(Tiles, KnowTheirNoteAndItsOtherPieces) {
    ASSERT_TRUE(Load("[1000,5,600,\"gf\"],[1300,0,0]"));
    const auto& tiles = data->listNotesData;
    EXPECT_EQ(tiles[0]->noteId, 5);
    EXPECT_EQ(tiles[0]->noteTag, "gf");
    EXPECT_FALSE(tiles[0]->isContinuation || tiles[0]->isLastPiece);
    EXPECT_TRUE(tiles[1]->isContinuation && !tiles[1]->isLastPiece);
    EXPECT_TRUE(tiles[3]->isContinuation && tiles[3]->isLastPiece);
    EXPECT_EQ(tiles[1]->next, tiles[3].get())
        << "the next piece of the same note, though another note comes in between";
    EXPECT_EQ(tiles[0]->previous, nullptr);
}

TEST_F(Tiles, AnUnreadableFileHasNone) {
    ASSERT_TRUE(Load("[1000,1,0]"));
    EXPECT_FALSE(Read(R"({"song": {"notes": [{"sectionNotes": [)"));
    EXPECT_TRUE(data->listNotesData.empty());
}

TEST_F(Tiles, AreHandedOutOnceToEachSide) {
    ASSERT_TRUE(Load("[1000,0,0],[3000,1,0],[5000,2,0]", "[2000,0,0],[2000,1,0],[4000,2,0]"));
    music->resetData();
    const auto timeOf = [](const TileNode* tile) { return tile ? tile->startTime : -1; };
    EXPECT_EQ(timeOf(music->GetNextNote(true)), 1);
    EXPECT_EQ(timeOf(music->GetNextNoteTemp(true)), 3);
    EXPECT_EQ(timeOf(music->GetNextNote(true)), 3);
    EXPECT_EQ(music->GetOpNoteByTime(2, true), nullptr) << "a note is due only after its time";
    EXPECT_EQ(timeOf(music->GetOpNoteByTime(2.1f, true)), 2);
    EXPECT_EQ(timeOf(music->GetOpNoteByTime(2.1f, true)), 2) << "the other one of the chord";
    EXPECT_EQ(music->GetOpNoteByTime(2.1f, true), nullptr);

    music->SkipNoteToTime(4.5f);
    EXPECT_EQ(music->GetOpNoteByTime(10, true), nullptr);
    EXPECT_EQ(timeOf(music->GetNextNote(true)), 5);
    EXPECT_EQ(music->GetNextNote(true), nullptr);

    data->SwapData();
    music->resetData();
    EXPECT_EQ(timeOf(music->GetNextNote(true)), 2);

    data->startTime = 3;
    music->resetData();
    EXPECT_EQ(timeOf(music->GetNextNote(true)), 4) << "the flame waits until the `startTime`";
}

}
