#include "engine/draw/camera.h"
#include "engine/motion/animator.h"
#include "engine/motion/skeleton.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {
using namespace engine;

// The mean difference between the colour values of two pictures, from 0 to 1. Values that are 0 in both don't count.
static double Difference(const Image32& a, const Image32& b) {
    double all = 0, count = 0;
    for (std::size_t i = 0; i < a.pixels.size(); i += 4) {
        int difference = 0;
        for (std::size_t part = i; part < i + 3; ++part) {
            difference += std::abs(a.pixels[part] - b.pixels[part]);
            count += (a.pixels[part] || b.pixels[part]) ? 1.0 : 0.0;
        }
        all += difference;
    }
    return all / 255 / count;
}

// The workshop cuts each drawing into the parts of a skeleton. In every pose they should look like the drawing again.
TEST(Skeletons, LookLikeTheirDrawings) {
    for (const std::string singer : {"tumble", "squeeze"}) {
        Stage stage("characters/" + singer);
        stage.Find<Animator>()->SetEnabled(false);
        auto& skeleton = *stage.Find<Skeleton>();
        skeleton.swing = 0;
        auto* drawn = skeleton.object->Add<Sprite>();
        drawn->pivot = skeleton.pivot;
        stage.Find<Camera>()->background = {0, 0, 0, 1};
        for (const FigurePose& pose : skeleton.figure->poses) {
            skeleton.GlideTo(pose.name, 0);
            stage.Frame();
            drawn->isVisible = false;
            skeleton.isVisible = true;
            const Image32 inParts = stage.app.renderer.TakePicture(stage.game);
            drawn->picture = stage.app.resources.Find<Picture>("art/singers/" + singer + "/" + pose.name);
            drawn->isVisible = true;
            skeleton.isVisible = false;
            const Image32 whole = stage.app.renderer.TakePicture(stage.game);
            const double difference = Difference(inParts, whole);
            EXPECT_LT(difference, 0.07) << singer << " " << pose.name;
        }
    }
}

}
