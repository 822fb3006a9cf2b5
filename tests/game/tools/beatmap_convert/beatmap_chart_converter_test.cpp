#include "engine/base/text.h"
#include "fixtures.h"
#include "game/catalogue/chart_reader.h"
#include "game/tools/beatmap_convert/beatmap_chart_converter.h"
#include "game/tools/beatmap_convert/chart_json_file.h"
#include <gmock/gmock.h>

namespace turnsong {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

const std::string TAPS_AND_A_HOLD = "osu file format v14\n"
                                    "[General]\n"
                                    "AudioFilename: song.ogg\n"
                                    "[Difficulty]\n"
                                    "OverallDifficulty:6\n"
                                    "[TimingPoints]\n"
                                    "0,500,4,1,1,60,1\n"
                                    "[HitObjects]\n"
                                    "512,0,1000,1,8\n"
                                    "100,50,2000,1,8\n"
                                    "200,50,3000,128,8,3600:0:0:0:0:\n";

std::vector<int> Lanes(const std::string& head, const std::string& objects) {
    NewFolder folder;
    BeatmapChartConverter converter(
        folder.Write("map.osu", "[General]\n" + head + "\n[TimingPoints]\n0,500\n[HitObjects]\n" + objects),
        folder.path);
    std::vector<int> lanes;
    for (const auto& object : converter.Beatmap.HitObjects)
        lanes.push_back(converter.ChooseLane(object->Position, object->HitSound));
    return lanes;
}

TEST(BeatmapChartConverter, MakesAChartThatTheGameLoads) {
    NewFolder folder;
    BeatmapChartConverter converter(folder.Write("map.osu", TAPS_AND_A_HOLD), folder.path / "charts");
    EXPECT_EQ(converter.Convert("A Song", "mySong"), folder.path / "charts/mysong.json");
    EXPECT_THAT(folder.List("charts"), ElementsAre("mysong.json"));

    const std::string text = folder.Read("charts/mysong.json");
    EXPECT_THAT(text, HasSubstr("\"song\":\"ASong\",\"player1\":\"bf\",\"player2\":\"gf\",\"needsVoices\":false"));
    const Chart chart = ReadSectionChart(text, 1);
    EXPECT_EQ(chart.bpm, 120);
    EXPECT_EQ(chart.level->song.speed, 2);
    EXPECT_EQ(chart.level->song.notes.size(), 5u);
    std::vector<std::string> notes;
    for (const BoxBaseData& note : chart.notes)
        notes.push_back(Format("{} {} {}", note.start_time, note.note_id, note.length));
    EXPECT_THAT(notes, ElementsAre("1 0 0", "2 0 0", "3 3 0.6"));

    EXPECT_EQ(converter.Convert("A Song", "Élan"), folder.path / "charts/élan.json");
}

TEST(BeatmapChartConverter, LanesFollowThePosition) {
    EXPECT_THAT(Lanes("", "512,0,0,1,0\n100,50,0,1,0\n200,50,0,1,0\n-40,0,0,1,0"), ElementsAre(0, 0, 3, 2));
    EXPECT_THAT(Lanes("", "0,50,0,1,0\n0,384,0,1,0"), ElementsAre(0, 0));
    EXPECT_THAT(Lanes("", "1e-38,3e38,0,1,0"), ElementsAre(testing::AllOf(testing::Ge(0), testing::Lt(4))));
}

TEST(BeatmapChartConverter, FourColumnsStayFourLanes) {
    const std::string objects = "64,192,0,1,0\n192,192,0,1,0\n320,192,0,1,0\n448,192,0,128,0,500:0:0:0:0:";
    EXPECT_THAT(Lanes("Mode:3\n[Difficulty]\nCircleSize:4", objects), ElementsAre(0, 1, 2, 3));
}

TEST(BeatmapChartConverter, ASliderSpeedBeforeTheFirstTempoChangesNothing) {
    NewFolder folder;
    const std::string points = "0,-50,4,1,1,60,0\n100,400,4,1,1,60,1\n";
    const BeatmapChartConverter converter(
        folder.Write("map.osu", "[TimingPoints]\n" + points + "[HitObjects]\n0,0,50,1,0"), folder.path);
    EXPECT_EQ(converter.Beatmap.BPM, 400);
}

TEST(BeatmapChartConverter, LanesOfTaikoFollowTheSound) {
    std::string objects = "0,0,0,1,0\n";
    for (int i = 0; i < 100; ++i) objects += "0,0,0,1,8\n0,0,0,1,0\n0,0,0,1,2\n";
    const std::vector<int> lanes = Lanes("Mode:1", objects);
    EXPECT_EQ(lanes[0], 0);
    for (std::size_t i = 1; i < lanes.size(); i += 3) {
        EXPECT_THAT(lanes[i], testing::AnyOf(3, 4));
        EXPECT_EQ(lanes[i + 1], lanes[i]);
        EXPECT_THAT(lanes[i + 2], testing::AllOf(testing::Ge(1), testing::Le(4)));
    }
}

TEST(BeatmapChartConverter, EachConversionCanHaveAFolderOfItsOwn) {
    NewFolder folder;
    BeatmapChartConverter converter(folder.Write("map.osu", TAPS_AND_A_HOLD), folder.path / "charts");
    const auto file = converter.Convert("A Song", "song", false, 95, {.songFolder = true});
    EXPECT_THAT(file.parent_path().filename().string(), testing::MatchesRegex("Song_[0-9]+"));
    EXPECT_EQ(file.parent_path().parent_path(), folder.path / "charts");
    EXPECT_TRUE(exists(file));
}

TEST(BeatmapChartConverter, HitSoundsBecomeTheVoices) {
    NewFolder folder;
    BeatmapChartConverter converter(folder.Write("map.osu", TAPS_AND_A_HOLD), folder.path / "charts");
    converter.Convert("A Song", "song", true);
    EXPECT_THAT(folder.Read("charts/song.json"), HasSubstr("\"needsVoices\":false"));

    folder.Write("normal-hitclap1.wav", Tone(0.1f, 0.5f));
    EXPECT_THAT(ErrorOf([&] { converter.Convert("A Song", "other", true); }), HasSubstr("ffmpeg couldn't make"));
    EXPECT_THAT(folder.List("charts"), ElementsAre("music", "song.json"));
    EXPECT_THAT(folder.List("charts/music"), testing::IsEmpty());

    folder.Write("song.ogg", Tone(5, 0.5f));
    converter.Convert("A Song", "song", true);
    EXPECT_THAT(folder.Read("charts/song.json"), HasSubstr("\"needsVoices\":true"));
    EXPECT_THAT(folder.List("charts/music"), ElementsAre("Song_Voices.ogg"));
}

TEST(BeatmapChartConverter, AFailureThrowsAndLeavesNoFile) {
    NewFolder folder;
    BeatmapChartConverter converter(folder.Write("map.osu", TAPS_AND_A_HOLD), folder.path / "charts");
    for (const char* name : {"", "../song", "/tmp/song", "a/b", "..", "a\\b"})
        EXPECT_THAT(ErrorOf([&] { converter.Convert("A Song", name); }), HasSubstr("can't be the name of a chart"))
            << name;
    for (int peak : {-1, 101})
        EXPECT_THAT(ErrorOf([&] { converter.Convert("A Song", "song", true, peak); }), HasSubstr("between 0 and 100"));
    EXPECT_THAT(folder.List(), ElementsAre("map.osu"));

    create_directories(folder.path / "charts/song.json");
    EXPECT_THAT(ErrorOf([&] { converter.Convert("A Song", "song"); }), HasSubstr("song.json can't be written"));
    EXPECT_THAT(folder.List("charts"), ElementsAre("song.json"));

    EXPECT_THAT(ErrorOf([&] { BeatmapChartConverter(folder.path / "none.osu", folder.path); }), HasSubstr("none.osu"));
}

TEST(ChartJsonFile, WritesWholeMillisecondsAndNoSpaces) {
    ImportedChart chart{
        .songName = "Ä \"song\"\n\xFF", .speed = 1, .needsVoices = true, .player1 = "b f", .player2 = "gf"};
    Note section;
    section.lengthInSteps = 16.9;
    section.bpm = 120;
    section.changeBPM = true;
    section.sectionNotes.items = {{1500.75, 2, 0.4}, {-0.6, 5, 100}};
    chart.sections = {section};
    const std::string sections = R"([{"lengthInSteps":16,"bpm":120,"changeBPM":true,"mustHitSection":false,)"
                                 R"("typeOfSection":0,"sectionNotes":[]},)"
                                 R"({"lengthInSteps":16,"bpm":120,"changeBPM":true,"mustHitSection":false,)"
                                 R"("typeOfSection":0,"sectionNotes":[[1500,2,0],[0,5,100]]}])";
    EXPECT_EQ(ChartJsonFile::ToText(chart),
              R"({"song":{"song":"Ä\"song\"\n�","player1":"bf","player2":"gf","needsVoices":true,"sectionLengths":[],)"
              R"("sections":1,"notes":)" +
                  sections + R"(,"bpm":120,"speed":1.0},"notes":)" + sections + "}");

    chart.sections[0].sectionNotes.items[0].startTime = 3e9;
    EXPECT_THROW(ChartJsonFile::ToText(chart), std::runtime_error);
    chart.sections.clear();
    EXPECT_THROW(ChartJsonFile::ToText(chart), std::runtime_error);
}

}
}
