#include "engine/base/text.h"
#include "game/catalogue/chart_reader.h"
#include <gtest/gtest.h>

namespace turnsong {

constexpr float SPEED = 6.25f;

static Chart ReadSections(const std::string& song) { return ReadSectionChart(R"({"song": {)" + song + "}}", SPEED); }

static std::string ShowSpans(const Chart& chart) {
    std::string text;
    for (const BPMInfo& s : chart.tempoChanges) {
        text += Format("{}-{}s {}-{}bpm steps {}-{} beats {}-{}\n", s.startTime, s.endTime, s.fromBpm, s.toBpm,
                       s.curStepAtStartTime, s.curStepAtEndTime, s.curBeatAtStartTime, s.curBeatAtEndTime);
    }
    return text;
}

TEST(ShortKeyChart, ReadsNotesOfAllSegmentsInOrderOfTime) {
    const Chart chart = ReadShortKeyChart(R"({"a1": "x", "c1": 1, "e1": 4, "bpm": 100, "speed_offset": 0.5, "g1": [
        {"o1": [[{"h1": 3, "b1": 2.5, "f1": true, "n1": 0.75, "q1": "b1-boss", "midi": 62, "l1": [{"h1": 1}]}], []]},
        {"notes": [[{"note_id": 1, "start_time": 1, "note_tag": 7}, {"h1": "5.9", "b1": "2.5", "f1": 0, "bpm": null}]]},
        {"speed": 2}]})",
                                          SPEED);

    EXPECT_EQ(chart.minLength, 1);
    EXPECT_EQ(chart.numNote, 4);
    EXPECT_EQ(chart.bpm, 100);
    EXPECT_FLOAT_EQ(chart.offsetSpeed, 0.5f);
    ASSERT_EQ(chart.notes.size(), 3);
    const BoxBaseData &early = chart.notes[0], &held = chart.notes[1], &last = chart.notes[2];
    EXPECT_EQ(early.note_id, 1);
    EXPECT_EQ(early.note_tag, "7");
    EXPECT_FALSE(early.mustHitSection);
    EXPECT_EQ(held.note_id, 3) << "notes at the same time keep the order of the file";
    EXPECT_FLOAT_EQ(held.end_time(), 3.25f);
    EXPECT_EQ(held.note_tag, "start_time-boss") << "short keys are expanded in tags, too";
    EXPECT_EQ(held.midi, 62);
    EXPECT_EQ(last.note_id, 5);
    EXPECT_TRUE(last.mustHitSection) << "any number counts as true, even 0";
    EXPECT_EQ(last.bpm, -1);
}

TEST(ShortKeyChart, TempoRampsFromMarkToMark) {
    const auto spans = [](const std::string& notes) {
        return ShowSpans(ReadShortKeyChart(R"({"bpm": 100, "track_1": [{"notes": [[)" + notes + "]]}]}", SPEED));
    };
    EXPECT_EQ(spans(R"({"b1": 6, "bpm": 120})"), "0-6s 100-120bpm steps 0-40 beats 0-10\n"
                                                 "6-999999s 120-120bpm steps 40-999999 beats 10-999999\n");
    EXPECT_EQ(spans(R"({"b1": 6, "bpm": 120}, {"b1": 6, "bpm": 150}, {"b1": 7, "bpm": 0})"),
              "0-6s 100-120bpm steps 0-40 beats 0-10\n"
              "6-6s 120-150bpm steps 40-40 beats 10-10\n"
              "6-999999s 150-150bpm steps 40-999999 beats 10-999999\n");
    EXPECT_EQ(spans(R"({"b1": 6})"), "");
}

TEST(SectionChart, ReadsNotesWithTheFlagsOfTheirSection) {
    const Chart chart = ReadSections(R"("bpm": 150.5, "speed": 1.4, "needsVoices": true, "notes": [
        {"mustHitSection": true, "gfSection": true, "sectionNotes": [[2000, 1, 500], [1000, 5, 0, "boss", 64]]},
        {"changeBPM": true, "bpm": 180, "sectionNotes": []},
        {"sectionNotes": [[3000, 2, 0, false], [3000, 0, 0]]}])");

    EXPECT_EQ(chart.bpm, 150);
    EXPECT_FLOAT_EQ(chart.offsetSpeed, 2.5f);
    ASSERT_EQ(chart.notes.size(), 4);
    EXPECT_EQ(chart.numNote, 4);
    const BoxBaseData &tagged = chart.notes[0], &held = chart.notes[1], &marked = chart.notes[2];
    EXPECT_FLOAT_EQ(tagged.start_time, 1);
    EXPECT_EQ(tagged.note_tag, "boss");
    EXPECT_EQ(tagged.midi, 64);
    EXPECT_FALSE(tagged.gfSection) << "only lanes below 4 are the companion's";
    EXPECT_TRUE(tagged.mustHitSection);
    EXPECT_FLOAT_EQ(held.length, 0.5f);
    EXPECT_TRUE(held.gfSection);
    EXPECT_EQ(held.midi, 1) << "without a pitch, the lane number is used";
    EXPECT_EQ(marked.bpm, 180) << "the tempo change of an empty section moves to the next note";
    EXPECT_EQ(marked.note_tag, "false");
    EXPECT_EQ(chart.notes[3].note_id, 0);
    EXPECT_EQ(chart.notes[3].bpm, -1);
}

TEST(SectionChart, TempoChangesWithSections) {
    EXPECT_EQ(ShowSpans(ReadSections(R"("bpm": 120, "speed": 1, "notes": [{"sectionBeats": 4}, {},
                                        {"changeBPM": true, "bpm": 240}])")),
              "0-4s 120-120bpm steps 0-32 beats 0-8\n"
              "4-5s 120-240bpm steps 32-999999 beats 8-999999\n");
    EXPECT_EQ(ShowSpans(ReadSections(R"("bpm": 120, "notes": [{"changeBPM": true, "bpm": 60, "sectionBeats": 2},
                                        {"changeBPM": true, "bpm": 60}])")),
              "0-6s 120-60bpm steps 0-999999 beats 0-999999\n")
        << "the same tempo again is no change";
}

TEST(Charts, TempoAndSpeedStayAboveZero) {
    for (const char* value : {"0", "-3", "null", "\"fast\"", "1e300"}) {
        const std::string json = value;
        const Chart sections = ReadSections("\"bpm\": " + json + ", \"speed\": " + json +
                                            ", \"notes\": [{}, {\"changeBPM\": true, \"bpm\": " + json + "}]");
        EXPECT_EQ(sections.bpm, DEFAULT_BPM) << value;
        EXPECT_EQ(sections.offsetSpeed, 0) << value;
        EXPECT_TRUE(sections.tempoChanges.empty()) << value;
        const Chart shortKeys = ReadShortKeyChart("{\"bpm\": " + json + "}", SPEED);
        EXPECT_EQ(shortKeys.bpm, DEFAULT_BPM) << value;
    }
    EXPECT_EQ(ReadShortKeyChart(R"({"speed_offset": -6.25})", SPEED).offsetSpeed, 0);
}

TEST(Charts, AbsurdTimesStayFinite) {
    const Chart chart = ReadSections(R"("bpm": 100, "notes": [{"sectionBeats": 2000000000, "sectionNotes": [
        [1e300, 0, 1e300], [-1e300, 1, -1], ["NaN", 2, "inf"]]}, {"sectionBeats": 2000000000, "changeBPM": true, "bpm": 1}])");
    ASSERT_EQ(chart.notes.size(), 3);
    EXPECT_EQ(chart.notes[0].note_id, 1);
    EXPECT_EQ(chart.notes[1].start_time, 0);
    EXPECT_EQ(chart.notes[2].end_time(), 2 * 999'999);
    EXPECT_EQ(ShowSpans(chart), "0-999999s 100-100bpm steps 0-999999 beats 0-999999\n"
                                "999999-999999s 100-1bpm steps 999999-999999 beats 999999-999999\n");
}

TEST(Charts, InvalidFilesAreRefusedWithAReason) {
    const std::pair<const char*, const char*> files[] = {
        {"", "unexpected end of input"},
        {R"({"track_1": [{"notes": [[{"h1": 1)", "unexpected end of input"},
        {"[1]", "the chart: an object was expected"},
        {R"({"g1": {"o1": 1}})", "the track: a list was expected"},
        {R"({"g1": [[]]})", "a segment: an object was expected"},
        {R"({"g1": [{"o1": [{}]}]})", "a group of notes: a list was expected"},
        {R"({"g1": [{"o1": [[1]]}]})", "a note: an object was expected"}};
    const std::pair<const char*, const char*> sectionFiles[] = {
        {R"({"notes": []})", "the song: an object was expected"},
        {R"({"song": {"notes": 1, "o1": []}})", "the song's notes: a list was expected"},
        {R"({"song": {"notes": [7]}})", "a section: an object was expected"},
        {R"({"song": {"notes": [{"sectionNotes": [8]}]}})", "a note: a list was expected"}};

    const auto check = [](auto read, const char* text, const char* fault) {
        try {
            read(text, SPEED);
            ADD_FAILURE() << text << " was read";
        } catch (const ChartError& error) {
            EXPECT_NE(std::string(error.what()).find(fault), std::string::npos) << text << ": " << error.what();
        }
    };
    for (const auto& [text, fault] : files) check(ReadShortKeyChart, text, fault);
    for (const auto& [text, fault] : sectionFiles) check(ReadSectionChart, text, fault);
    check(ReadSectionChart, std::string(100'000, '[').c_str(), "nested too deep");
}

TEST(Charts, AFileWithoutNotesIsValid) {
    EXPECT_TRUE(ReadShortKeyChart("{}", SPEED).notes.empty());
    EXPECT_TRUE(ReadSections(R"("song": "rest")").notes.empty());
}

}
