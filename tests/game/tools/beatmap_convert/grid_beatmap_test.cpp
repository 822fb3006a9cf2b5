#include "engine/base/text.h"
#include "fixtures.h"
#include "game/tools/beatmap_convert/decimal.h"
#include "game/tools/beatmap_convert/grid_beatmap_builder.h"
#include "game/tools/beatmap_convert/osu_file_parser.h"
#include <gmock/gmock.h>

namespace turnsong {
namespace {

using testing::HasSubstr;

GridBeatmap Build(const std::string& head, const std::string& points, const std::string& objects) {
    OsuFileBeatmap beatmap;
    OsuFileParser(beatmap).Parse("[General]\n" + head + "\n[TimingPoints]\n" + points + "\n[HitObjects]\n" + objects);
    return GridBeatmapBuilder::Build(std::move(beatmap));
}

std::string Buttons(const GridBeatmap& beatmap) {
    std::string buttons;
    for (const auto& object : beatmap.HitObjects) buttons += char(object->Button);
    return buttons;
}

TEST(UnsignedDecimal, CountsInDecimalPlaces) {
    const auto of = [](float value) { return UnsignedDecimal(value); };
    EXPECT_EQ((of(110) / (of(1.1f) * of(100)) * of(500)).Truncated(), 500);
    EXPECT_EQ((of(1) / of(3) * of(3)).Truncated(), 0);
    EXPECT_EQ((of(2) / of(3) * of(-3)).Truncated(), 2);
    EXPECT_EQ((of(1000) / of(333.33f) * of(60)).Rounded(), 180);
    EXPECT_EQ((of(5) / of(2)).Rounded(), 2);
    EXPECT_EQ((of(7) / of(2)).Rounded(), 4);
    EXPECT_EQ((of(1e20f) / of(1e18f)).Truncated(), 100);
    EXPECT_EQ((of(1e-40f) * of(5)).Rounded(), 0);
    EXPECT_THROW(of(1) / of(0), std::domain_error);
    EXPECT_THROW(of(1e30f), std::overflow_error);
    EXPECT_THROW(of(1e20f) / of(1e-20f), std::overflow_error);
    EXPECT_THROW(of(1e20f) * of(1e20f), std::overflow_error);
    EXPECT_THROW(of(1e20f).Truncated(), std::overflow_error);
}

TEST(GridBeatmap, FindsTimingPoints) {
    GridBeatmap beatmap;
    EXPECT_EQ(beatmap.LatestTimingPoint(0), nullptr);
    EXPECT_EQ(beatmap.NextTimingPoint(0), nullptr);
    EXPECT_THROW(beatmap.TimingPointAt(5, true), std::runtime_error);

    beatmap.TimingPoints.Add({.Time = 0, .BeatLength = 500, .SampleSet = 2, .Uninherited = true});
    beatmap.TimingPoints.Add({.Time = 1000, .BeatLength = -50, .SampleSet = 3});
    beatmap.TimingPoints.Add({.Time = 2000, .BeatLength = 400, .Uninherited = true});
    EXPECT_EQ(beatmap.TimingPointAt(1500, false).Time, 0);
    EXPECT_EQ(beatmap.TimingPointAt(2000, false).Time, 2000);
    EXPECT_EQ(beatmap.TimingPointAt(-5, false).Time, 0);
    EXPECT_EQ(beatmap.TimingPointAt(1500, true).SampleSet, 3);
    EXPECT_EQ(beatmap.TimingPointAt(0, true).BeatLength, -100);
    EXPECT_EQ(beatmap.TimingPointAt(0, true).SampleSet, 2);
    EXPECT_EQ(beatmap.LatestTimingPoint(1500)->Time, 1000);
    EXPECT_EQ(beatmap.FirstInheritedFrom(500)->Time, 1000);
    EXPECT_EQ(beatmap.FirstInheritedFrom(1001), nullptr);
    EXPECT_EQ(beatmap.NextTimingPoint(1500)->Time, 2000);
    EXPECT_EQ(beatmap.NextTimingPoint(2500)->Time, 2000);
    EXPECT_EQ(beatmap.NextTimingPoint(-5)->Time, 0);
}

TEST(GridBeatmap, TheLastListedPointCountsWhateverTheOrder) {
    BeatmapTimingPoints points;
    for (int time : {300, 100, 200, 100, 50, 400}) points.Add({.Time = time, .Line = int(points.List().size())});
    const std::pair<int, int> cases[] = {{20, 0}, {50, 4}, {399, 4}, {400, 5}};
    for (const auto& [time, line] : cases) EXPECT_EQ(points.At(time).Line, line) << time;
}

TEST(GridBeatmap, LoadsItsOwnFiles) {
    const std::string head =
        R"("approachRate":"1.5","HPDrain":"2","sleep":0,"overallDifficulty":"3","videoStartUp":"7")";
    const std::string tap = R"({\"type\":\"Hit\",\"start\":\"10\",\"location\":3})";
    const std::string hold = R"({\"type\":\"Hold\",\"start\":20,\"end\":30,\"length\":\"10\",\"location\":4})";
    NewFolder folder;
    const auto file = folder.Write("map.json", "{" + head + R"(,"title":"T","objects":"[)" + tap + "," + hold + "]\"}");
    const GridBeatmap beatmap = GridBeatmap::LoadJson(file);
    EXPECT_EQ(beatmap.ApproachRate, 1.5f);
    EXPECT_EQ(beatmap.VideoStartUp, 7);
    EXPECT_EQ(beatmap.CircleSize(), 3);
    ASSERT_EQ(beatmap.HitObjects.size(), 2u);
    EXPECT_TRUE(dynamic_cast<BeatmapTapObject*>(beatmap.HitObjects[0].get()));
    EXPECT_EQ(beatmap.HitObjects[0]->EndTime(), 10);
    EXPECT_EQ(beatmap.HitObjects[1]->EndTime(), 30);
    EXPECT_EQ(beatmap.HitObjects[1]->Button, 4);
    EXPECT_THAT(beatmap.Describe(), testing::StartsWith("Title: T Artist:  Creator: "));
    EXPECT_THAT(beatmap.Describe(), testing::EndsWith(" FilePath: " + file.string()));

    EXPECT_TRUE(GridBeatmap::ReadJson("{" + head + R"(,"objects":"[]"})").HitObjects.empty());
    for (const std::string& wrong :
         {"{" + head + "}", "{" + head + R"(,"objects":[]})", "{" + head + R"(,"objects":"{}"})",
          "{" + head + R"(,"objects":"[{\"type\":\"Hit\",\"start\":1}]"})",
          "{" + head + R"(,"sleep":1.5,"objects":"[]"})", std::string("[]"), std::string("{")})
        EXPECT_ANY_THROW(GridBeatmap::ReadJson(wrong)) << wrong;
}

TEST(GridBeatmap, HitObjectsKnowWhetherTheyWereHit) {
    BeatmapHoldObject hold;
    hold.MarkHit(1234);
    EXPECT_TRUE(hold.IsHit && !hold.IsActive && hold.HitTime == 1234);
    hold.ResetState();
    EXPECT_TRUE(!hold.IsHit && hold.IsActive && hold.HitTime == 0);
}

TEST(GridBeatmapBuilder, LaysObjectsOnTheGrid) {
    const std::string source = "Source:nonagrid", tempo = "0,500,4,2,1,60,1";
    EXPECT_EQ(Buttons(Build(source, tempo, "100,100,0,1,0\n256,192,500,1,0\n500,380,1000,1,0\n426,320,1500,1,0")),
              "gecc");
    EXPECT_EQ(Buttons(Build(source, tempo, "0,0,0,1,0\n0,0,200,1,0\n0,0,400,1,0")), "ggg");
    EXPECT_EQ(Buttons(Build(source, tempo, "256,192,0,8,0,50\n256,192,100,8,0,150\n256,192,200,8,0,250")), "eee");

    const std::string crowded = Buttons(Build(source, tempo, "0,0,0,1,0\n0,0,100,1,0\n0,0,200,1,0"));
    EXPECT_EQ(crowded.substr(0, 2), "gg");
    EXPECT_NE(crowded[2], 'g');

    std::string objects;
    for (int i = 0; i < 100; ++i) objects += Format("0,0,{},1,0\n", i * 1000);
    const std::string random = Buttons(Build("", tempo, objects));
    EXPECT_EQ(random.find_first_not_of("abcdefghi"), random.npos);
    for (std::size_t i = 1; i < random.size(); ++i) EXPECT_NE(random[i], random[i - 1]);
}

TEST(GridBeatmapBuilder, HoldsLastAsLongAsTheirSliders) {
    struct Case {
        const char *multiplier, *points, *object;
        std::int64_t length, end;
    };
    const Case cases[] = {
        {"1.4", "0,500,4,2,1,60,1", "0,0,1000,2,0,L|9:9,1,100", 357, 1357},
        {"1.4", "0,500,4,2,1,60,1\n0,-50,4,2,1,60,0", "0,0,1000,2,0,L|9:9,1,100", 178, 1178},
        {"1.4", "0,500,4,2,1,60,1\n0,-33.3333333333333,4,2,1,60,0", "0,0,1000,2,0,L|9:9,1,420", 500, 1500},
        {"1.1", "0,500,4,2,1,60,1", "0,0,1000,2,0,L|9:9,2,110", 1000, 2000},
        {"0", "0,500,4,2,1,60,1", "0,0,1000,2,0,L|9:9,1,100", 500, 1500},
        {"1.4", "0,500,4,2,1,60,1", "0,0,1000,8,0,3000", 2000, 3000},
        {"1.4", "0,500,4,2,1,60,1", "0,0,1000,128,0,1750:0:0:0:0:", 750, 1750},
    };
    for (const Case& c : cases) {
        const GridBeatmap beatmap = Build(std::string("SliderMultiplier:") + c.multiplier, c.points, c.object);
        const auto& hold = dynamic_cast<const BeatmapHoldObject&>(*beatmap.HitObjects.at(0));
        EXPECT_EQ(hold.Duration, c.length) << c.object;
        EXPECT_EQ(hold.EndTime(), c.end) << c.object;
    }
}

TEST(GridBeatmapBuilder, AChartHasOneTempo) {
    const std::pair<const char*, float> cases[] = {
        {"100,500,4,2,1,60,1\n200,400,4,2,1,60,1", 400},
        {"100,500,4,2,1,60,1\n100,-50,4,2,1,60,0", 500},
        {"0,500,4,2,1,60,1\n200,400,4,2,1,60,1", 500},
        {"100,500,4,2,1,60,1", 500},
    };
    for (const auto& [points, beat] : cases)
        EXPECT_EQ(Build("", points, "0,0,50,1,0\n0,0,900,1,0").BPM, beat) << points;
    EXPECT_EQ(Build("", "0,500", "").HitObjects.size(), 1u);
}

TEST(GridBeatmapBuilder, ReportsTheLineThatCantBeConverted) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"", "", "no timing point"},
        {"0,0,4,2,1,60,1", "0,0,0,1,0", "line 4: a beat of 0 ms"},
        {"0,-100,4,2,1,60,0", "0,0,0,1,0", "line 4: a beat of -100 ms"},
        {"0,500,4,2,1,60,1\n50,0,4,2,1,60,1", "0,0,0,1,0\n0,0,60,2,0,L|9:9,1,100", "line 8: a slider at a tempo of 0"},
        {"0,500", "0,0,0,2,0,L|9:9,2147483647,999999", "line 6: a hold that is too long"},
        {"0,500\n0,-9e30", "0,0,0,2,0,L|9:9,1,100", "line 7: "},
    };
    for (const auto& [points, objects, message] : cases)
        EXPECT_THAT(ErrorOf([&, p = points, o = objects] { Build("", p, o); }), HasSubstr(message));
}

}
}
