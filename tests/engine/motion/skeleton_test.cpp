#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/motion/skeleton.h"
#include "tests/engine/draw/pixels.h"

using namespace engine;

namespace {

// A red body, and a green arm that begins in its middle and points to the right.
constexpr const char* FIGURE = R"({"size": [100, 100],
    "bones": [
        {"joint": [50, 100], "height": 80, "pictures": [{"from": [40, 20], "to": [60, 100], "cells": [1, 8]}]},
        {"parent": 0, "attachment": "Rigid", "joint": [50, 60], "pictures": [{"look": 1, "from": [50, 55], "to": [90, 65], "onSheet": [100, 0]}]}],
    "poses": [
        {"name": "aside", "changes": [{}, {}], "looks": [0, 1]},
        {"name": "up", "changes": [{}, {"turn": -90}], "looks": [0, 1]},
        {"name": "leaning", "changes": [{"bend": 90}, {}], "looks": [0, 1]},
        {"name": "without", "changes": [{}, {}], "looks": [0, 0]}]})";

class SkeletonTest : public Pixels {
protected:
    SkeletonTest() {
        for (const auto& fault : ReadJson(FIGURE, *figure)) ADD_FAILURE() << fault;
        skeleton.figure = figure;
        Image32 sheet{200, 100, {}};
        for (int i = 0; i < 200 * 100; ++i)
            for (const bool part : {i % 200 < 100, i % 200 >= 100, false, true}) sheet.pixels.push_back(part ? 255 : 0);
        skeleton.picture = MakePicture(std::move(sheet));
    }

    std::shared_ptr<Figure> figure = std::make_shared<Figure>();
    Skeleton& skeleton = *game.root.AddNew("skeleton")->Add<Skeleton>();
};

constexpr Vec3 BODY{0, -0.4f}, ASIDE{0.3f, -0.1f}, ABOVE{0, 0.22f};

}

TEST_F(SkeletonTest, MovesFromItsCurrentPoseAndStopsInTheNewOne) {
    EXPECT_EQ(Seen(BODY), RED);
    EXPECT_EQ(Seen(ASIDE), GREEN) << "begins in the first pose";
    skeleton.GlideTo("up", 0.2f);
    skeleton.GlideTo("a pose that it lacks", 0.2f);
    game.Frame(0.05);
    EXPECT_EQ(Seen(ASIDE), BLACK);
    EXPECT_NE(Seen(ABOVE), GREEN) << "still moving";
    skeleton.GlideTo("aside", 0.2f);
    for (int i = 0; i < 30; ++i) game.Frame(0.02);
    EXPECT_EQ(Seen(ASIDE), GREEN);
    skeleton.GlideTo("up", 0.2f);
    game.Frame(0.25);
    EXPECT_EQ(Seen(ABOVE), GREEN) << "one long frame leads to the same pose as many short ones";
}

TEST_F(SkeletonTest, BendsAndSwitchesItsPictures) {
    skeleton.GlideTo("leaning", 0);
    game.Frame(0.02);
    EXPECT_EQ(Seen({0.4f, 0}), RED) << "the upper end of the body";
    EXPECT_EQ(Seen({0, 0.2f}), BLACK);
    skeleton.GlideTo("without", 0);
    game.Frame(0.02);
    EXPECT_EQ(Seen(ASIDE), BLACK);
    EXPECT_EQ(Seen(BODY), RED);
}

TEST_F(SkeletonTest, FadesAsASinglePicture) {
    skeleton.color = {1, 1, 1, 0.5f};
    EXPECT_EQ(Seen(BODY), (Color{0.5f, 0, 0, 1}));
    EXPECT_EQ(Seen({0.05f, -0.1f}), (Color{0, 0.5f, 0, 1})) << "the body doesn't shine through the arm";
}

TEST_F(SkeletonTest, ABrokenFigureIsLoggedOnceAndNotShown) {
    const std::function<void(Figure&)> faults[] = {
        [](Figure& broken) { broken.bones[0].parent = 1; },
        [](Figure& broken) { broken.bones[1].height = 0; },
        [](Figure& broken) { broken.bones[1].limb = {{1, 1}}; },
        [](Figure& broken) { broken.poses[1].changes.pop_back(); },
        [](Figure& broken) { broken.poses.clear(); },
    };
    for (const auto& breakIt : faults) {
        Log log;
        const Provide<Log> provided(log);
        skeleton.figure = std::make_shared<Figure>();
        for (const auto& fault : ReadJson(FIGURE, *skeleton.figure)) ADD_FAILURE() << fault;
        breakIt(*skeleton.figure);
        skeleton.GlideTo("up", 0);
        game.Frame(0.02);
        EXPECT_EQ(Seen(BODY), BLACK);
        EXPECT_EQ(log.lines.size(), 1u) << "logged once";
    }
}
