#include "engine/base/log.h"
#include "game/tools/atlas/vesk_sprite_converter.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(VeskSpriteConverter, CutsTheFramesThatAreInThePicture) {
    Log log;
    const Provide<Log> provided(log);
    Picture atlas;
    atlas.size = {256, 512};
    const auto frames = VeskSpriteConverter::Convert(atlas, R"(<TextureAtlas><group>
        <SubTexture name="first" x="10.7" y="0" width="20" height="100" frameX="-5"/>
        <SubTexture name="the same place" x="10.2" y="0" width="30" height="50"/></group>
        <SubTexture name="without x" y="128" width="256" height="128"/>
        <SubTexture name="outside" x="250" y="0" width="20" height="20"/>
        <SubTexture name="nothing" x="60" y="words"/></TextureAtlas>)");
    ASSERT_EQ(frames.size(), 2u);
    EXPECT_EQ(frames[0]->size, (Vec2{20, 100}));
    EXPECT_EQ(frames[1]->part, (Box{{0, 0.25f}, {1, 0.5f}}));
    for (const char* told : {"first", "the same place", "frame outside isn't", "frame nothing isn't"})
        EXPECT_TRUE(log.Has(told)) << told;

    EXPECT_TRUE(VeskSpriteConverter::Convert(atlas, "<TextureAtlas/>").empty());
    EXPECT_TRUE(VeskSpriteConverter::Convert(atlas, "no list at all").empty());
    EXPECT_TRUE(log.Has("is no XML"));
}

}
