#include "game/modes/hop/camera_follow.h"
#include "game/modes/hop/game_theme.h"
#include "game/modes/hop/move_to_lane.h"
#include "game/modes/hop/player.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

struct Road : testing::Test {
    BareGame game;
    Random random{1};
    Provide<Random> provided{random};
    Tweens tweens{game.clock};
    Provide<Tweens> providedTweens{tweens};
    Object& scene = *game.game.root.AddNew("scene");

    template<class T> T* Make() { return scene.AddNew("part")->Add<T>(); }
};

TEST_F(Road, ChangesLanesByAsMuchAsTheTimeAllows) {
    const LevelGenerator& road = *Make<LevelGenerator>();
    Platform &from = *Make<Platform>(), &to = *Make<Platform>();
    EXPECT_EQ(road.ChooseLane(nullptr, to), 2);
    const struct {
        int lane, fromNote, toNote;
        float gap;
        std::vector<int> lanes;
    } cases[] = {{0, 1, 2, 1, {0}},    {3, 2, 1, 1, {3}},       {1, 3, 3, 1, {1}},       {0, 0, 3, 0.1f, {1}},
                 {0, 0, 3, 0.3f, {2}}, {0, 0, 3, 0.7f, {2, 3}}, {0, 0, 3, 0.9f, {3, 4}}, {4, 3, 0, 0.9f, {0, 1}},
                 {3, 0, 3, 0.3f, {4}}, {1, 3, 0, 0.3f, {0}}};
    for (const auto& one : cases) {
        from.currentLane = one.lane, from.noteID = one.fromNote, to.noteID = one.toNote, to.timePlay = one.gap;
        std::set<int> seen;
        for (int i = 0; i < 50; ++i) seen.insert(road.ChooseLane(&from, to));
        EXPECT_EQ(std::vector(seen.begin(), seen.end()), one.lanes) << one.fromNote << one.toNote << " " << one.gap;
    }
}

TEST_F(Road, MovingPlatformsGetMoreLikelyUntilThereIsOne) {
    LevelGenerator& road = *Make<LevelGenerator>();
    EXPECT_FALSE(road.IsProbabilityMovingNote(1));
    EXPECT_FALSE(road.IsProbabilityMovingNote(31));
    EXPECT_FALSE(road.IsProbabilityMovingNote(61));
    EXPECT_TRUE(road.IsProbabilityMovingNote(90));
    EXPECT_FALSE(road.IsProbabilityMovingNote(31)) << "the chance starts from the beginning again";
}

TEST_F(Road, AHopIsHalfAsHighAsItIsLongUpToALimit) {
    const Player& flame = *Make<Player>();
    EXPECT_FLOAT_EQ(flame.HopHeight({0, 0, 4}, 0.5f), 2);
    EXPECT_FLOAT_EQ(flame.HopHeight({0, 0, 10}, 0.5f), 4);
    EXPECT_FLOAT_EQ(flame.HopHeight({0, 0, 10}, 0.4f), 4) << "at the limit, a hop is flat on top";
    EXPECT_NEAR(flame.HopHeight({3, 0, 4}, 0), 0, 1e-5f);
    EXPECT_NEAR(flame.HopHeight({3, 0, 4}, 1), 0, 1e-5f);
}

TEST_F(Road, APoolReusesTheItemThatWasReturnedFirst) {
    Pool& pool = *scene.AddNew("pool")->Add<Pool>();
    pool.itemTemplate = std::make_shared<Template>();
    pool.itemTemplate->object = std::make_unique<Object>("platform");
    Object &a = *pool.GetItem(), &b = *pool.GetItem();
    EXPECT_TRUE(a.IsActive());
    EXPECT_EQ(pool.CountFree(), 0);
    b.name = "used";
    pool.ReturnItem(b, false);
    pool.ReturnItem(a, false);
    pool.ReturnItem(a, false);
    EXPECT_EQ(pool.CountFree(), 2) << "an item that is returned twice is free once";
    EXPECT_EQ(b.name, "platform");
    EXPECT_EQ(pool.GetItem(), &b);
    EXPECT_EQ(pool.GetItem(), &a);
}

TEST_F(Road, ARingGrowsAndReturnsToItsPool) {
    auto ring = std::make_shared<Template>();
    ring->object = std::make_unique<Object>("ring");
    ring->object->Add<Sprite>();
    ring->object->Add<RoundRingEffect>()->time = 1;
    Pool& pool = *scene.AddNew("pool")->Add<Pool>();
    pool.itemTemplate = ring;
    for (int turn = 0; turn < 2; ++turn) {
        Object& shown = *pool.GetItem();
        shown.Get<RoundRingEffect>()->Init(pool, {1, 0, 0, 0.2f});
        const auto run = [&](int frames) {
            while (frames-- > 0) game.game.Frame(0.1), tweens.Step();
        };
        run(5);
        EXPECT_GT(shown.scale.x, 3);
        EXPECT_EQ(shown.Get<Sprite>()->color.r, 1);
        EXPECT_LT(shown.Get<Sprite>()->color.a, 0.9f);
        run(7);
        EXPECT_FALSE(shown.IsActive());
        EXPECT_EQ(pool.CountFree(), 1);
    }
}

TEST_F(Road, HasOtherColoursInEachRun) {
    GameTheme& theme = *Make<GameTheme>();
    theme.platformShaderList = {std::make_shared<Material>()};
    theme.bgList = {nullptr};
    std::set<int> seen;
    for (int run = 0; run < 100; ++run) {
        const int before = theme.currentThemeIndex;
        theme.RandomTheme();
        EXPECT_NE(theme.currentThemeIndex, before);
        seen.insert(theme.currentThemeIndex);
    }
    EXPECT_EQ(seen.size(), 4);
    theme.SetTheme(2);
    for (int i = 0; i < 25; ++i) game.game.Frame(0.1), tweens.Step();
    EXPECT_FLOAT_EQ(theme.platformShaderList[0]->color.b, 1.3f) << "brighter than the road";
}

TEST_F(Road, MoveToLaneMovesItsObjectOnlySideways) {
    MoveToLane& thumb = *Make<MoveToLane>();
    Object& there = *scene.AddNew("there");
    there.position = {4, 5, 6};
    thumb.object->position = {1, 2, 3};
    thumb.timeMove = 1;
    thumb.MoveToLaneX(2);
    EXPECT_EQ(tweens.Count(), 0) << "no song is played";
    thumb.MoveToTarget(&there);
    game.game.Frame(0), tweens.Step();
    game.game.Frame(0.25), tweens.Step();
    EXPECT_EQ(thumb.object->position, Vec3(1.75f, 2, 3)) << "at an even speed, and only sideways";
}

TEST_F(Road, TheCameraFollowsAlikeAtAnyFrameRate) {
    const auto follow = [&](int framesASecond) {
        Object& target = *scene.AddNew("target");
        Object& camera = *scene.AddNew("camera");
        camera.position = {0, 7, -13};
        camera.SetActive(false);
        camera.Add<CameraFollow>()->target = &target;
        camera.SetActive(true);
        for (int i = 1; i <= framesASecond; ++i) {
            target.position.z = 15.0f * float(i) / float(framesASecond);
            game.game.Frame(1.0 / framesASecond);
        }
        return camera.position.z;
    };
    const float slow = follow(30), fast = follow(144);
    EXPECT_NEAR(slow, fast, 0.4f);
    EXPECT_NEAR(fast, 15 - 13 - 7.5f, 0.6f) << "it lags half a second behind";
}

}
