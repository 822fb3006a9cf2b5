#include "game/gameplay/stage/color_from_video.h"
#include "game/gameplay/stage/music_effects.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

class MusicEffects : public testing::Test {
protected:
    App app{{.hasWindow = false, .seed = 1, .sound = {.isSilent = true}}};
    Object& stage = *app.game.root.AddNew("stage");
};

TEST_F(MusicEffects, EchoesFadeBehindTheirSubjectAndAreUsedAgain) {
    Object& subject = *stage.AddNew("sprite");
    subject.Add<Sprite>()->sortingOrder = 5;
    subject.scale = {2, 2, 1};
    EchoFX& trail = *stage.Add<EchoFX>();
    trail.subject = &subject;
    trail.timeBtwSpawns = 0.1f;
    trail.timeExist = 0.3f;
    trail.colorChange = {1, 0, 0, 0.5f};
    trail.material = std::make_shared<Material>();
    std::vector<int> comes;
    for (int frame = 1; frame <= 12; ++frame) {
        const auto before = stage.children.size();
        app.Frame(0.03);
        if (stage.children.size() > before) comes.push_back(frame);
    }
    EXPECT_EQ(comes, (std::vector{4, 8, 12})) << "time beyond the interval isn't carried over";
    const Object& echo = *stage.children[1];
    EXPECT_EQ(echo.Get<Sprite>()->sortingOrder, 4);
    EXPECT_EQ(echo.scale.x, 2);
    EXPECT_EQ(echo.Need<Tint>().material, trail.material);
    EXPECT_LT(echo.Get<Sprite>()->color.a, 0.2f);
    for (int i = 0; i < 200; ++i) app.Frame(0.03);
    EXPECT_LE(stage.children.size(), 5u);

    auto copy = Clone(stage);
    EchoFX::RemoveFrom(*copy);
    EXPECT_EQ(copy->children.size(), 1u);
    EXPECT_FALSE(copy->Get<EchoFX>());
}

TEST_F(MusicEffects, BarsRiseAFifthOfTheWayEachTime) {
    SpectrumEffects& bars = *stage.Add<SpectrumEffects>();
    bars.height = 10;
    for (int i = 0; i < 2; ++i) bars.cubeList.push_back(stage.AddNew("bar"));
    for (const auto& bar : bars.cubeList) bar->scale.y = 0;
    for (const float height : {2.0f, 3.6f, 4.88f}) {
        bars.OnSpectrum(std::array{1.0f, 0.5f, 1.0f}); // more bands than bars
        EXPECT_FLOAT_EQ(bars.cubeList[0]->scale.y, height);
        EXPECT_FLOAT_EQ(bars.cubeList[1]->scale.y, height / 2);
    }
    bars.OnSpectrum(std::array{1.0f}); // fewer bands than bars
    EXPECT_FLOAT_EQ(bars.cubeList[1]->scale.y, 2.44f);
}

TEST(SpectrumEffects, DanceToTheSongOfARun) {
    SongRun run({.notes = {{20, 0}}});
    MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    for (std::size_t i = 0; i < stage.musicInst->Samples().size(); ++i)
        stage.musicInst->Samples()[i] = std::int16_t(12000 * std::sin(double(i) * 0.05));
    auto& bars = *stage.object->Add<SpectrumEffects>();
    bars.cubeList.assign(16, Ref<Object>());
    for (auto& bar : bars.cubeList) bar = stage.object->AddNew("bar");
    run.RunTo(2);
    const auto& dancing = run.game->mapData->object->Get<SpectrumEffects>()->cubeList;
    float highest = 0;
    for (const auto& bar : dancing) highest = std::max(highest, bar->scale.y);
    EXPECT_GT(highest, 0.6f);
    EXPECT_LT(dancing.back()->scale.y, highest / 2);
}

TEST(ColorFromVideo, AveragesInWholeNumbers) {
    Image32 large{.width = 5000, .height = 4000, .pixels = std::vector<std::uint8_t>(4 * 5000 * 4000, 200)};
    EXPECT_EQ(ColorFromVideo::ComputeAverageColor(large).g, 200 / 255.0f);
    const Color both =
        ColorFromVideo::ComputeAverageColor({.width = 2, .height = 1, .pixels = {0, 10, 255, 0, 255, 11, 255, 9}});
    EXPECT_EQ(both.r, 127 / 255.0f);
    EXPECT_EQ(both.g, 10 / 255.0f);
    EXPECT_EQ(both.b, 1);
    EXPECT_EQ(both.a, 1);
}

}
