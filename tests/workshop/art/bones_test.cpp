#include "engine/base/json.h"
#include "workshop/art/bones.h"
#include <gtest/gtest.h>

namespace art {
namespace {

const Palette PALETTE{{"ink", {"#000000", "#000000"}}, {"red", {"#ff0000", "#880000"}}};

engine::Box PlaceOnSheet(const engine::BonePicture& picture) {
    return {picture.onSheet, picture.onSheet + picture.to - picture.from};
}

// One pose says where the arm reaches. So all poses store the arm's points, and its outline is a separate picture
// behind it.
TEST(Bones, HaveAllPosesOfADrawingExceptItsViews) {
    const Drawing drawing = ReadDrawings(R"(
scale 0.5
picture 200,200
part body at 100,100
    red box 80,20 40,80
part arm in body at 100,50
    red limb 10,10 100,50 150,50
part face in body at 100,30
    as calm
    ink bare box 95,25 10,10
    as tired
    ink bare box 90,25 20,10
pose idle
pose up
    arm reach 120,20
    body turn 10
pose icon
    view 0,0 50,50
    face as tired
)",
                                         "test", PALETTE)
                                .at(0);
    const Skeleton skeleton = MakeSkeleton(drawing, PALETTE);
    engine::Figure figure;
    EXPECT_TRUE(engine::ReadJson(skeleton.figure, figure).empty());
    EXPECT_EQ(figure.Fault(), "");
    EXPECT_EQ(figure.size, (Point{100, 100}));

    ASSERT_EQ(figure.poses.size(), 2u);
    const std::size_t arm = 2;
    EXPECT_EQ(figure.bones[arm].parent, 1);
    EXPECT_EQ(figure.poses[0].changes[arm].limbPoints, std::vector<Point>{Point(75, 25)});
    EXPECT_EQ(figure.poses[1].changes[arm].limbPoints, std::vector<Point>{Point(60, 10)});
    EXPECT_EQ(figure.bones[arm].pictures.size(), 2u);
    EXPECT_EQ(figure.bones[arm + 1].pictures.size(), 1u) << "no pose shows the tired face";

    std::vector<engine::Box> places;
    for (const engine::Bone& bone : figure.bones)
        for (const engine::BonePicture& picture : bone.pictures) places.push_back(PlaceOnSheet(picture));
    for (std::size_t i = 0; i < places.size(); ++i)
        for (std::size_t j = 0; j < i; ++j) EXPECT_FALSE(places[i].Overlaps(places[j])) << i << " " << j;
}

}
}
