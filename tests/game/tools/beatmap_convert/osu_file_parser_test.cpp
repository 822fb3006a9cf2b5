#include "fixtures.h"
#include "game/tools/beatmap_convert/osu_file_parser.h"
#include <gmock/gmock.h>

namespace turnsong {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

OsuFileBeatmap Parse(std::string_view text, bool loadHitObjects = true) {
    OsuFileBeatmap beatmap;
    beatmap.LoadHitObjects = loadHitObjects;
    OsuFileParser(beatmap).Parse(text);
    return beatmap;
}

template<class T> const T& Object(const OsuFileBeatmap& beatmap, std::size_t i) {
    return dynamic_cast<const T&>(*beatmap.HitObjects.at(i));
}

TEST(OsuFileParser, ReadsNumbersAsTheFormatWritesThem) {
    const std::pair<const char*, int> whole[] = {{" +12 ", 12}, {"-7", -7},  {"100.5", 100}, {"-0.5", 0},
                                                 {"", 0},       {"abc", 0},  {"1e3", 0},     {"2147483648", 0},
                                                 {"5.x", 0},    {"1.2.3", 0}};
    for (const auto& [text, value] : whole) EXPECT_EQ(OsuFileParser::ParseInt(text), value) << text;
    const std::pair<const char*, float> broken[] = {{" 1.5 ", 1.5f}, {"2E+2", 200}, {"1e99", 0},
                                                    {"nan", 0},      {"inf", 0},    {"", 0}};
    for (const auto& [text, value] : broken) EXPECT_EQ(OsuFileParser::ParseFloat(text), value) << text;
}

TEST(OsuFileParser, ReadsTheValuesOfAFile) {
    const OsuFileBeatmap beatmap = Parse("\xEF\xBB\xBFosu file format v9\r\n"
                                         "\r\n"
                                         "[General]\r\n"
                                         "AudioFilename: the song.mp3\r\n"
                                         "PreviewTime: 500\r\n"
                                         "CircleSize:4\r\n"
                                         "[Editor]\r\n"
                                         "no colon here\r\n"
                                         "[METADATA]\r\n"
                                         "Title:Re:Zero\r\n"
                                         "Tags: Foo  Bar\r\n"
                                         "[General] \r\n"
                                         "Title:passed over\r\n"
                                         "[Events]\r\n"
                                         "//Background and Video events\r\n"
                                         "0,0,\"bg.JPG\",0,0\r\n"
                                         "0,0,clip.avi\r\n"
                                         "Video,250,clip.mp4\r\n"
                                         "1,0,other.mp4\r\n"
                                         "2,100,900\r\n");
    EXPECT_EQ(beatmap.FormatVersion, 9);
    EXPECT_EQ(beatmap.AudioFileName, "the song.mp3");
    EXPECT_EQ(beatmap.CircleSize, 4);
    EXPECT_EQ(beatmap.Title, "Re");
    EXPECT_THAT(beatmap.Tags, ElementsAre("foo", "", "bar"));
    EXPECT_EQ(beatmap.Background, "bg.JPG");
    EXPECT_EQ(beatmap.Video, "clip.mp4");
    EXPECT_EQ(beatmap.VideoStartUp, 250);
    ASSERT_EQ(beatmap.Breaks.size(), 1u);
    EXPECT_EQ(beatmap.Breaks[0].Duration(), 800);
    EXPECT_THAT(beatmap.Describe(), testing::StartsWith("FormatVersion: 9\nAudioFileName: the song.mp3\n"));
}

TEST(OsuFileParser, ReadsTimingPoints) {
    struct Case {
        const char* line;
        bool isTempo, isKiai;
    };
    const Case cases[] = {{"0,500", false, false},
                          {"0,500,4,2,0,60", true, false},
                          {"0,-50,4,2,0,60", false, false},
                          {"0,500,4,2,0,60,0", false, false},
                          {"0,500,4,2,0,60,1,1", true, true},
                          {"0,500,4,2,0,60,1,8", true, false}};
    for (const Case& c : cases) {
        const BeatmapTimingPoint point = Parse(std::string("[TimingPoints]\n") + c.line).TimingPoints.First();
        EXPECT_EQ(point.Uninherited, c.isTempo) << c.line;
        EXPECT_EQ(point.Kiai, c.isKiai) << c.line;
    }
}

TEST(OsuFileParser, ReadsHitObjects) {
    const OsuFileBeatmap beatmap = Parse("[TimingPoints]\n0,500,4,2,1,60,1\n400,-50,4,2,1,60,0\n600,-25,4,2,1,60,0\n"
                                         "[HitObjects]\n"
                                         "256,192,500,5,0\n"
                                         "64,40,500,3,0\n"
                                         "1,2,3,0,0\n"
                                         "1,2,3,16,0\n"
                                         "1,2,3,1\n"
                                         "448,340,500,12,2,900\n"
                                         "100,100,500,2,0,B|200:100|300:150:7,2,140.0000012\n"
                                         "64,192,500,128,0,750:0:0:0:0:\n"
                                         "1E+5,2E+2,100,2,0\n");
    ASSERT_EQ(beatmap.HitObjects.size(), 6u);
    EXPECT_TRUE(Object<OsuHitCircle>(beatmap, 0).NewCombo);
    EXPECT_FALSE(Object<OsuHitCircle>(beatmap, 1).NewCombo);
    EXPECT_TRUE(Object<OsuSpinner>(beatmap, 2).NewCombo);
    EXPECT_EQ(Object<OsuSpinner>(beatmap, 2).EndTime, 900);

    const OsuSlider& slider = Object<OsuSlider>(beatmap, 3);
    EXPECT_EQ(slider.CurveType, CurveType::BREZIER);
    EXPECT_THAT(slider.CurvePoints, ElementsAre(Vec2{200, 100}));
    EXPECT_EQ(slider.Repeat, 2);
    EXPECT_EQ(slider.PixelLength, 140);
    EXPECT_EQ(slider.TimingPoint.BeatLength, -50);

    EXPECT_EQ(Object<OsuSlider>(beatmap, 4).CurveType, CurveType::LONGNOTE);
    EXPECT_EQ(Object<OsuSlider>(beatmap, 4).EndTime, 750);
    EXPECT_EQ(Object<OsuSlider>(beatmap, 5).CurveType, CurveType::NONE);
    EXPECT_EQ(Object<OsuSlider>(beatmap, 5).Position, (Vec2{1, 200}));
    EXPECT_EQ(Object<OsuSlider>(beatmap, 5).TimingPoint.BeatLength, 500);
    EXPECT_EQ((std::vector{beatmap.MinX, beatmap.MaxX, beatmap.MinY, beatmap.MaxY}),
              (std::vector<float>{0, 448, 0, 340}));
}

TEST(OsuFileParser, CanStopBeforeTheHitObjects) {
    const OsuFileBeatmap beatmap = Parse("[TimingPoints]\n0,500\n[HitObjects]\n1,2,3,1,0\n[General]\nMode: 1\n", false);
    EXPECT_EQ(beatmap.TimingPoints.List().size(), 1u);
    EXPECT_TRUE(beatmap.HitObjects.empty());
    EXPECT_EQ(beatmap.Mode, 0);
}

TEST(OsuFileParser, ReportsTheLineThatCantBeRead) {
    const std::pair<const char*, const char*> cases[] = {
        {"osu file format vX\n", "line 1: "},
        {"osu file format v14\r\n\r\n[General]\rTitle\n", "line 4: "},
        {"[TimingPoints]\n0,500\n0\n", "line 3: "},
        {"[TimingPoints]\n0,500,4,2,0\n", "line 2: "},
        {"[HitObjects]\n1,2,3,1,0\n[TimingPoints]\n0,500\n", "line 2: "},
    };
    for (const auto& [text, place] : cases)
        EXPECT_THAT(ErrorOf([&, text = text] { Parse(text); }), HasSubstr(place)) << text;
}

}
}
