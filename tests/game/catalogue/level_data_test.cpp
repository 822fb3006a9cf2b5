#include "game/catalogue/level_data.h"
#include "tests/game/catalogue/session_test.h"

namespace turnsong {

class LoadedChart : public SessionTest {
protected:
    LoadedChart() { session.gameDifficultMode = DifficultMode::hard; }

    static std::shared_ptr<TextAsset> Text(const std::string& text, const char* name = "chart") {
        auto asset = std::make_shared<TextAsset>();
        asset->name = name;
        asset->text = text;
        return asset;
    }
    // A chart with notes of the player, each as [start in ms, lane, length in ms, tag].
    static std::shared_ptr<TextAsset> Chart(const std::string& notes) {
        return Text(R"({"song": {"bpm": 120, "notes": [{"mustHitSection": true, "sectionNotes": [)" + notes + "]}]}}");
    }
    std::string Show(bool BoxBaseData::* flag) const {
        std::string text;
        for (const BoxBaseDataPtr& note : data.boxes) text += (*note).*flag ? '1' : '0';
        return text;
    }
    std::string Lanes() const {
        std::string text;
        for (const BoxBaseDataPtr& note : data.boxes)
            text += Format("{}{} ", note->mustHitSection ? "" : "op", note->note_id);
        return text;
    }

    LevelController& session = Start();
    LevelData data;
};

TEST_F(LoadedChart, ComesFromTheStageOrADownloadOrTheGameInThisOrder) {
    const auto withBpm = [](int bpm) { return Format(R"({{"bpm": {}}})", bpm); };
    Resources& resources = The<Resources>();
    resources.Add("Level/tutorial", Text(withBpm(1)));
    EXPECT_TRUE(data.Init("mic-hard"));
    EXPECT_EQ(data.bpm, 1);
    EXPECT_TRUE(log.Has("Khong tim thay Level mic-hard"));

    resources.Add("Level/mic-hard", Text(withBpm(2)));
    resources.Add("LevelCharacterTest/mic-hard", Text(withBpm(3)));
    data.Init("mic-hard");
    EXPECT_EQ(data.bpm, 2);
    session.gameMode = GameMode::CharacterTest;
    data.Init("mic-hard");
    EXPECT_EQ(data.bpm, 3);

    files.Write("Fetched/mic-hard.json", withBpm(4));
    data.Init("mic-hard");
    EXPECT_EQ(data.bpm, 4);

    const std::vector stage{Text(withBpm(5)), std::shared_ptr<TextAsset>(), Text(withBpm(7))};
    session.gameDifficultMode = DifficultMode::hell;
    data.Init("mic-hard", stage);
    EXPECT_EQ(data.bpm, 7) << "hell plays the hardest chart there is";
    session.gameDifficultMode = DifficultMode::normal;
    data.Init("mic-hard", stage);
    EXPECT_EQ(data.bpm, 4) << "the stage has none for normal";
}

TEST_F(LoadedChart, AnUnreadableOneIsLoggedAndLeavesNoNotes) {
    EXPECT_TRUE(data.Init(*Chart("[0, 1, 0]")));
    EXPECT_FALSE(data.Init(*Text(R"({"song": {"notes": [{"sectionNotes": [)", "maps/mic")));
    EXPECT_TRUE(log.Has("Wrong format of level data: maps/mic: ")) << log.lines.back().text;
    EXPECT_TRUE(data.boxes.empty() && data.boxesOriginal.empty());
    EXPECT_GT(data.TimePerBeat(), 0);
    EXPECT_FALSE(data.Init("gone")) << "not even the tutorial is there";
    files.Write("secret.json", "{}");
    EXPECT_FALSE(data.Init("charts/../secret")) << "only plain names lead to files";
}

TEST_F(LoadedChart, AStageRewritesNotes) {
    auto mapping = std::make_shared<NoteMappingData>();
    const auto rule = [](int id, const char* tag, int side, int newId, const char* newTag, int newSide) {
        NoteMappingItem item;
        item.id = id, item.tag = tag, item.noteType = side;
        item.mappingId = newId, item.mappingTag = newTag, item.mappingNoteType = newSide;
        return item;
    };
    mapping->isConvertBfToOpId4_7 = true;
    mapping->list = {rule(NoteMatch::ANY_ID, "boss", 0, 3, "", 0), rule(0, "", 2, NoteMatch::ANY_ID, "low", 1),
                     rule(2, "", 0, 2, "", -1)};
    const auto load = [&] {
        data.Init("", {nullptr, nullptr, Chart(R"([1, 0, 0], [2, 1, 0], [3, 5, 0], [4, 2, 0], [5, 0, 0, "boss"])")},
                  mapping);
    };
    load();
    EXPECT_EQ(Lanes(), "op0 1 op5 2 3 ");
    EXPECT_EQ(Show(&BoxBaseData::isSkip), "00010");
    EXPECT_EQ(data.boxes[0]->note_tag, "low");
    EXPECT_EQ(data.boxesOriginal[0].note_tag, "") << "the original notes are kept";

    mapping->listRuntime = {rule(0, "boss", 0, NoteMatch::ANY_ID, "", 1)};
    data.boxes[0]->isGenerate = true;
    data.ProcessData();
    EXPECT_EQ(Lanes(), "op0 1 op5 2 op0 ")
        << "each rule applies to the original note, not to the result of another rule";
}

TEST_F(LoadedChart, ChordsAreThinnedOnEasyAndNormalOnly) {
    const auto chart = Chart("[1000, 0, 0], [1000, 1, 0], [1000, 2, 0], [1500, 3, 0]");
    data.Init(*chart);
    EXPECT_EQ(Show(&BoxBaseData::isSkip), "0000");
    session.gameDifficultMode = DifficultMode::normal;
    data.Init(*chart);
    EXPECT_EQ(Show(&BoxBaseData::isCombineNote), "1110");
    session.isSwapCharacter = true;
    data.Init(*chart);
    EXPECT_EQ(Show(&BoxBaseData::isCombineNote), "0000") << "these are the opponent's now";
    session.isSwapCharacter = false;
    settings.SetInt("is_combine_note", 0);
    data.Init(*chart);
    EXPECT_EQ(Show(&BoxBaseData::isCombineNote), "0000");
}

TEST_F(LoadedChart, TheMultiNoteEffectCanBeSwitchedWhilePlaying) {
    data.Init(*Chart("[1000, 0, 0], [1000, 1, 500]"));
    EXPECT_EQ(Show(&BoxBaseData::isMainNote), "01");
    settings.SetInt("multi_note_hit_effect", 0);
    data.SetupNoteMainOrSub();
    EXPECT_EQ(Show(&BoxBaseData::isMainNote), "11");
}

TEST_F(LoadedChart, KnowsItsTempoAndAverageGap) {
    data.Init(*Text(
        R"({"bpm": 100, "g1": [{"o1": [[{"b1": 0, "bpm": 90}, {"b1": 10, "bpm": 110}, {"b1": 10, "bpm": 140}]]}]})"));
    const std::pair<float, float> tempos[] = {{-1, 100}, {0, 90}, {5, 100}, {10, 110}, {10.5f, 140}, {500, 140}};
    for (const auto& [time, bpm] : tempos) EXPECT_FLOAT_EQ(data.BpmByTime(time), bpm) << time;

    data.Init(*Chart("[1000, 0, 0], [1500, 1, 0], [3000, 2, 0], [9000, -1, 0]"));
    EXPECT_FLOAT_EQ(data.BpmByTime(3), 120);
    EXPECT_FLOAT_EQ(data.CalculateAvarageTimeBetweenTwoNote(), 1);
    data.Init(*Chart("[1000, 0, 0]"));
    EXPECT_FLOAT_EQ(data.CalculateAvarageTimeBetweenTwoNote(), 0.5f) << "a single note has no gap, so a beat is used";
    data.Init(*Chart("[1000, 0, 0], [1000, 1, 0]"));
    EXPECT_GT(data.CalculateAvarageTimeBetweenTwoNote(), 0);
}

TEST_F(LoadedChart, ReturnsEachDueNoteOnce) {
    data.Init(*Chart("[1000, 0, 0], [2000, 1, 0], [2000, 2, 0], [3000, 3, 0]"));
    data.boxes[1]->isGenerate = true;
    std::string counts;
    for (float time : {0.5f, 1.0f, 0.0f, 2.5f, 9.0f, 9.0f}) counts += std::to_string(data.GetNextNote(time).size());
    EXPECT_EQ(counts, "010110");
}

TEST_F(LoadedChart, PitchesChooseLanesAndVoices) {
    data.Init(*Chart(R"([1000, 0, 0, "", 62], [2000, 1, 0, "", 65], [5000, 1, 0, "", 2147483647])"));
    LevelData voices;
    voices.Init(*Chart(R"([950, 0, 0, "", 60], [2100, 0, 0, "", 71], [8000, 0, 0, "", 40])"));
    const auto pitches = [&](bool isSwapped) {
        voices.PrepareVoiceData(data, 0.2f, 0.5f, isSwapped);
        return std::pair(voices.averageBfMidi, voices.averageOpMidi);
    };
    EXPECT_EQ(pitches(false), std::pair(57, 0));
    EXPECT_EQ(pitches(true), std::pair(0, 57)) << "with swapped sides, the opponent sings the player's part";
    data.boxes[1]->mustHitSection = false;
    EXPECT_EQ(pitches(false), std::pair(60, 55))
        << "all tones are on one side, so they are shared out by the song's notes";
    data.boxes[1]->mustHitSection = true;
    voices.boxes[0]->mustHitSection = false;
    EXPECT_EQ(pitches(false), std::pair(55, 60)) << "tones on both sides keep their own";

    data.boxes.pop_back();
    data.CaculateMidi();
    EXPECT_EQ(Lanes(), "2 1 ");
    EXPECT_EQ(data.averageBfMidi, 63);
}

TEST_F(LoadedChart, DrawsEarlierNotesOnTopIfTheyOverlap) {
    data.Init(*Chart("[1000, 0, 0], [1200, 0, 0]"));
    data.CalculateOffsetSortingOrderForEachNote(6.25f);
    EXPECT_EQ(data.boxes[0]->offsetSortingOrder, 1);
    EXPECT_EQ(data.boxes[1]->offsetSortingOrder, 0);
}

// Comparing every note with every other would take far too long here.
TEST_F(LoadedChart, AHundredThousandSimultaneousNotesLoadQuickly) {
    session.gameDifficultMode = DifficultMode::easy;
    std::string notes;
    for (int i = 0; i < 100'000; ++i)
        notes += Format(R"({}{{"b1":1,"q1":"{}","bpm":{}}})", i ? "," : "", i % 2 ? i : 0, 100 + i % 50);
    ASSERT_TRUE(data.Init(*Text(R"({"g1":[{"o1":[[)" + notes + "]]}]}")));
    EXPECT_EQ(data.boxes.size(), 100'000);
}

}
