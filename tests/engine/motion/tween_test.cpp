#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/drawable.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class TweenTest : public testing::Test {
protected:
    TweenTest() {
        game.onMotion.Add(ForEver(), [this] { tweens.Step(); });
    }

    void Run(double seconds, double frame = 0.1) {
        for (double left = seconds; left > 1e-6; left -= frame) game.Frame(frame);
    }

    Log log;
    Provide<Log> providedLog{log};
    Random random{5};
    Provide<Random> providedRandom{random};
    Clock clock;
    Game game{clock};
    Tweens tweens{clock};
    Provide<Tweens> provided{tweens};
    Object& object = *game.root.AddNew("object");
    std::string told; // a letter for each callback, in the order of the calls
    std::function<void()> Tell(char what) {
        return [this, what] { told += what; };
    }
};

}

TEST_F(TweenTest, ReadsItsStartAfterTheDelayAndLandsExactly) {
    MoveLocal(object, {3, 1}, 1).SetEase(Ease::Linear).SetDelay(0.5f);
    Run(0.4);
    object.position = {1, 1}; // still counts, because the start is read after the delay
    Run(0.2);
    EXPECT_NEAR(object.position.x, 1.2f, 1e-5f);
    Run(2, 0.3);
    EXPECT_EQ(object.position, Vec3(3, 1));
    EXPECT_EQ(tweens.Count(), 0u);
}

TEST_F(TweenTest, TheNewestTweenWinsAndOlderOnesContinue) {
    MoveLocalX(object, 10, 1).SetEase(Ease::Linear);
    MoveLocalX(object, -10, 0.5f).SetEase(Ease::Linear);
    Run(0.5);
    EXPECT_EQ(object.position.x, -10);
    Run(0.1);
    EXPECT_NEAR(object.position.x, 6, 1e-4f);
}

TEST_F(TweenTest, ATweenOfLength0EndsInTheSameFrameEvenWhileTimeIsFrozen) {
    clock.scale = 0;
    MoveLocalX(object, 5, 0).OnDone(ForEver(), [this] { MoveLocalY(object, 7, 0); });
    EXPECT_EQ(object.position.x, 0) << "not within the call";
    Run(0.1);
    EXPECT_EQ(object.position, Vec3(5, 7));

    Delayed(ForEver(), 0.2f, Tell('g'));
    Delayed(ForEver(), 0.2f, Tell('r')).SetRealTime();
    Run(0.3);
    EXPECT_EQ(told, "r");
}

TEST_F(TweenTest, RunsOnInactiveObjectsAndEndsSilentlyWhenTheyAreDestroyed) {
    Object& other = *game.root.AddNew("other");
    MoveLocalX(other, 5, 1).OnDone(ForEver(), Tell('x'));
    MoveLocalX(object, 5, 1).OnDone(&other, Tell('y')); // never called: its owner, `other`, is destroyed first
    object.SetActive(false);
    Run(0.5);
    other.Destroy();
    Run(1);
    EXPECT_EQ(object.position.x, 5);
    EXPECT_EQ(told, "");
}

TEST_F(TweenTest, IsKilledByTargetOrIdWithOrWithoutCompletion) {
    tweens.Kill(nullptr);
    Object id;
    const struct {
        const Thing* by;
        bool completes;
        float x;
        const char* told;
    } cases[] = {
        {&object, false, 2, ""},
        {&object, true, 10, "d"},
        {&id, false, 2, ""},
        {&id, true, 10, "d"},
    };
    for (const auto& c : cases) {
        object.position = {};
        told.clear();
        MoveLocalX(object, 10, 1).SetEase(Ease::Linear).SetId(&id).OnDone(ForEver(), Tell('d'));
        Run(0.2);
        EXPECT_TRUE(tweens.IsTweening(c.by));
        tweens.Kill(c.by, c.completes);
        EXPECT_FALSE(tweens.IsTweening(c.by));
        Run(0.3);
        EXPECT_NEAR(object.position.x, c.x, 1e-5f);
        EXPECT_EQ(told, c.told);
    }
}

TEST_F(TweenTest, LoopsFromTheStartOrThereAndBack) {
    MoveLocalX(object, 10, 1).SetEase(Ease::Linear).SetLoops(3);
    MoveLocalY(object, 10, 1).SetEase(Ease::Linear).SetLoops(2, true).OnDone(ForEver(), Tell('d'));
    const Tween endless = RotateTo(object, {0, 0, 720}, 1).SetEase(Ease::Linear).SetLoops(-1);
    Run(1.2);
    EXPECT_NEAR(object.position.x, 2, 1e-4f);
    EXPECT_NEAR(object.position.y, 8, 1e-4f);
    EXPECT_NEAR(object.rotation.z, 144, 1e-2f);
    Run(2);
    EXPECT_EQ(object.position, Vec3(10, 0));
    EXPECT_EQ(told, "d");
    Run(100);
    EXPECT_TRUE(endless.IsRunning());
}

TEST_F(TweenTest, SequencesKeepTheirOrderHoweverLongTheFrames) {
    for (const double frame : {0.01, 0.1, 0.25}) {
        told.clear();
        object.position = {};
        Sequence sequence;
        sequence.AppendInterval(0.1f)
            .Append(MoveLocalX(object, 1, 0.2f).OnDone(ForEver(), Tell('a')))
            .Join(Delayed(ForEver(), 0.1f, Tell('j')))
            .AppendCall(ForEver(), Tell('b'))
            .Append(MoveLocalX(object, 0, 0.2f).OnDone(ForEver(), Tell('c')))
            .Insert(0.05f, Delayed(ForEver(), 0, Tell('i')));
        sequence.SetLoops(3).OnDone(ForEver(), Tell('!'));
        Run(0.5, frame);
        Run(1.2, frame);
        EXPECT_EQ(told, "ijabcijabcijabc!") << frame;
        EXPECT_EQ(object.position.x, 0);
        EXPECT_EQ(tweens.Count(), 0u);
    }
}

TEST_F(TweenTest, CompletingASequenceFinishesItsLoopAndKillingStopsIt) {
    const auto begin = [&](int loops) {
        Sequence sequence;
        sequence.Append(MoveLocalX(object, 1, 1).OnDone(ForEver(), Tell('a'))).AppendCall(ForEver(), Tell('b'));
        sequence.SetLoops(loops).SetId(&object);
    };
    begin(-1);
    Run(0.3);
    tweens.Kill(&object, true);
    EXPECT_EQ(told, "ab");
    EXPECT_EQ(object.position.x, 1);
    begin(1000);
    Run(0.3);
    tweens.Kill(&object);
    Run(2);
    EXPECT_EQ(told, "ab");
}

TEST_F(TweenTest, AnEndlessSequenceEndsWhenAllItsTargetsAreDestroyed) {
    Object* moved[] = {game.root.AddNew("a"), game.root.AddNew("b")};
    Sequence sequence;
    sequence.AppendInterval(0.1f).Append(MoveLocalX(*moved[0], 1, 0.1f)).Append(MoveLocalX(*moved[1], 1, 0.1f));
    sequence.SetLoops(-1);
    Run(0.5);
    moved[0]->Destroy();
    Run(0.5);
    EXPECT_TRUE(sequence.IsRunning());
    moved[1]->Destroy();
    Run(0.5);
    EXPECT_EQ(tweens.Count(), 0u);
}

TEST_F(TweenTest, ShakesStayWithinTheirStrengthAndEndWhereTheyBegan) {
    object.position = {1, 2};
    object.rotation = {0, 0, 30};
    ShakePosition(object, 1, {0.5f, 0.5f});
    ShakeRotation(object, 1, {0, 0, 70}, 10, 0, false);
    ShakeScale(object, 1, {0.3f, 0.3f});
    float farthest = 0, widest = 0, largest = 0;
    for (int i = 0; i < 99; ++i) {
        Run(0.01, 0.01);
        farthest = std::max(farthest, std::abs(object.position.x - 1));
        widest = std::max(widest, std::abs(object.rotation.z - 30));
        largest = std::max(largest, std::abs(object.scale.x - 1));
    }
    EXPECT_GT(farthest, 0.1f);
    EXPECT_LE(farthest, 0.5f);
    EXPECT_NEAR(widest, 70, 1);
    EXPECT_GT(largest, 0.1f);
    EXPECT_LE(largest, 0.3f);
    Run(0.1);
    EXPECT_EQ(object.position, Vec3(1, 2));
    EXPECT_EQ(object.rotation, Vec3(0, 0, 30));
    EXPECT_EQ(object.scale, Vec3(1, 1, 1));
}

TEST_F(TweenTest, ChangesFieldsOfAnyKind) {
    Sprite& sprite = *object.Add<Sprite>();
    ChangeTo(&sprite, sprite.sortingOrder, 10, 1).SetEase(Ease::Linear);
    ChangeTo(&sprite, sprite.size, {4, 2}, 1).SetEase(Ease::Linear);
    ColorTo(sprite, {0, 1, 1, 0}, 1).SetEase(Ease::Linear);
    Run(0.5);
    EXPECT_EQ(sprite.sortingOrder, 5);
    EXPECT_EQ(sprite.size, Vec2(2, 1));
    EXPECT_EQ(sprite.color, (Color{0.5f, 1, 1, 0.5f}));
}

TEST_F(TweenTest, AnExceptionEndsOnlyItsOwnTween) {
    Animate(nullptr, 1, [](float) { throw std::runtime_error("broken"); });
    Sequence().AppendCall(ForEver(), [] { throw std::runtime_error("lost"); }).Append(MoveLocalX(object, 1, 0.1f));
    Run(0.2);
    EXPECT_TRUE(log.Has("broken"));
    EXPECT_TRUE(log.Has("lost"));
    EXPECT_EQ(object.position.x, 1);
}

TEST_F(TweenTest, ACallbackThatSchedulesItselfDoesNotHangTheFrame) {
    int count = 0;
    std::function<void()> again = [&] { ++count, Delayed(&object, 0, again); };
    again();
    Run(0.1);
    EXPECT_GT(count, 1);
    object.Destroy();
}

TEST(Ease, GoesFrom0To1AndInOutIsSymmetric) {
    for (const auto& name : NamesOf(Ease())) {
        const auto ease = Ease(&name - NamesOf(Ease()).data());
        EXPECT_EQ(Eased(ease, 0), 0) << name;
        EXPECT_EQ(Eased(ease, 1), 1) << name;
        EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.02f) << name;
        EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.02f) << name;
        if (name.starts_with("InOut")) EXPECT_NEAR(Eased(ease, 0.5f), 0.5f, 1e-5f) << name;
    }
    const struct {
        Ease ease;
        float t, value;
    } cases[] = {
        {Ease::OutQuad, 0.5f, 0.75f},    {Ease::InCubic, 0.5f, 0.125f},    {Ease::InOutQuad, 0.25f, 0.125f},
        {Ease::OutBack, 0.5f, 1.0877f},  {Ease::OutBounce, 0.5f, 0.7656f}, {Ease::OutExpo, 0.5f, 0.96875f},
        {Ease::OutElastic, 0.1f, 1.25f}, {Ease::InCirc, 0.6f, 0.2f},       {Ease::OutSine, 0.5f, 0.70711f},
    };
    for (const auto& c : cases) EXPECT_NEAR(Eased(c.ease, c.t), c.value, 0.001f) << NamesOf(c.ease)[int(c.ease)];
}
