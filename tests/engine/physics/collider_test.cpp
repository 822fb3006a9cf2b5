#include "engine/base/register.h"
#include "engine/physics/collider.h"
#include "engine/scene/game.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class Greeter : public Component, public ICollisionListener {
public:
    std::string met;
    void OnCollisionBegin(Collider& other) override { met += "+" + other.object->name; }
    void OnCollisionEnd(Collider& other) override { met += "-" + other.object->name; }

    FIELDS(Greeter, Component, met)
};
REGISTER(Greeter)

class Colliders : public testing::Test {
protected:
    Collider& Add(const char* name, Vec3 place, Vec3 size, bool isRound = false) {
        Object& object = *game.root.AddNew(name);
        object.position = place;
        Collider& collider = *object.Add<Collider>();
        collider.size = size;
        collider.isRound = isRound;
        return collider;
    }

    Clock clock;
    Game game{clock};
};

}

TEST_F(Colliders, KnowTheirBoundsAndWhatIsWithin) {
    Collider& box = Add("box", {1, 2, 5}, {2, 1, 0});
    box.object->scale = {2, 2, 0}; // flat objects often have a depth scale of 0
    EXPECT_EQ(box.WorldBounds(), (Box{{-1, 1}, {3, 3}}));
    EXPECT_TRUE(box.Contains({2.9f, 2.9f}));
    EXPECT_FALSE(box.Contains({3.1f, 2}));

    box.object->rotation.z = 45;
    EXPECT_FALSE(box.Contains({2.9f, 1.1f})) << "a corner of the box before it was rotated";
    EXPECT_TRUE(box.Contains({2.3f, 3.3f}));

    const Collider& circle = Add("circle", {}, {2, 0, 0}, true);
    EXPECT_TRUE(circle.Contains({0.7f, 0.7f}));
    EXPECT_FALSE(circle.Contains({0.8f, 0.8f}));
}

TEST_F(Colliders, ReportWhichOthersTheyTouchAndLeave) {
    Collider& ball = Add("ball", {-5, 0}, {1, 1, 0});
    Greeter& greeter = *ball.object->Add<Greeter>();
    Collider& star = Add("star", {0, 0, 9}, {1, 1, 0});
    Collider& coin = Add("coin", {0, 0, 9}, {1, 0, 1}, true);
    Add("deep", {0, 0, 9}, {1, 1, 1});
    ball.size.z = 1;
    const auto step = [&](float x) {
        greeter.met.clear();
        ball.object->position.x = x;
        game.Frame(0.02);
        return greeter.met;
    };
    EXPECT_EQ(step(-5), "");
    EXPECT_EQ(step(-0.9f), "+star") << "the others have a depth and lie behind it";
    EXPECT_EQ(step(-0.8f), "");
    ball.object->position.z = 9;
    EXPECT_EQ(step(-0.9f), "+coin+deep");
    star.object->SetActive(false);
    EXPECT_EQ(step(0), "-star");
    star.object->SetActive(true);
    EXPECT_EQ(step(0), "+star");
    coin.object->Destroy();
    EXPECT_EQ(step(0), "");
    EXPECT_EQ(step(5), "-deep-star");
}

TEST_F(Colliders, AreFoundByRaysAndWithinASphere) {
    Collider& ground = Add("ground", {0, -1, 50}, {20, 0.5f, 200});
    ground.object->layer = LayerNamed("Ground");
    Collider& ball = Add("ball", {0, 0, 10}, {2, 0, 2}, true);
    Add("wide", {30, 0, 10}, {1, 1, 1});

    EXPECT_EQ(CastRay({0, 0, 0}, {0, 0, 3}, 100).collider, &ball);
    EXPECT_NEAR(CastRay({0, 0, 0}, {0, 0, 3}, 100).distance, 9, 1e-4f);
    EXPECT_EQ(CastRay({0, 0, 0}, {0, 0, 3}, 8.9f).collider, nullptr);
    EXPECT_EQ(CastRay({0, 0, 20}, {0, 0, 1}, 100).collider, nullptr) << "the ball lies behind the start of the ray";
    const RayHit hit = CastRay({0, 4.25f, 0}, {0, -1, 1}, 100, {"Ground"});
    EXPECT_EQ(hit.collider, &ground);
    EXPECT_NEAR(hit.place.z, 5, 1e-4f);
    EXPECT_NEAR(hit.place.y, -0.75f, 1e-4f);

    EXPECT_EQ(CollidersWithin({0, 0, 8.6f}, 0.5f), std::vector{&ball});
    EXPECT_EQ(CollidersWithin({0, -0.3f, 30}, 0.5f), std::vector{&ground});
    EXPECT_TRUE(CollidersWithin({0, -0.3f, 30}, 0.5f, {"Default"}).empty());
    ball.object->Destroy();
    EXPECT_TRUE(CollidersWithin({0, 0, 8.6f}, 0.5f).empty()) << "gone as soon as Destroy returns";
}
