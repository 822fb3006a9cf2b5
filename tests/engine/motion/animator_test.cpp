#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/draw/drawable.h"
#include "engine/motion/animator.h"
#include "engine/scene/game.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class Listener : public Component {
public:
    std::string heard;
    void Hear(std::string what) { heard += what; }
    void Meet(Ref<Object> whom) { heard += whom ? whom->name : "nobody"; }
    void Watch(std::shared_ptr<AnimationClip> clip) { heard += clip ? "clip" : "nothing"; }

    FIELDS(Listener, Component, heard)
    OPERATIONS(Hear, Meet, Watch)
};
REGISTER(Listener)

std::shared_ptr<AnimationClip> MakeClip(const char* json) {
    auto clip = std::make_shared<AnimationClip>();
    for (const auto& fault : ReadJson(json, *clip)) ADD_FAILURE() << fault;
    return clip;
}

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        game.onMotion.Add(ForEver(), StepAnimators);
        const char* states = R"({
            "states": [
                {"name": "idle", "speedParameter": "IdleSpeed"},
                {"name": "sing", "transitions": [{"to": "idle", "exitTime": 1}]},
                {"name": "long", "transitions": [{"to": "idle", "trigger": "SingEnd", "blend": 0.4}]}],
            "fromAny": [{"to": "sing", "trigger": "Sing"}, {"to": "long", "trigger": "SingLong"}],
            "parameters": [{"name": "IdleSpeed", "value": 1}]})";
        for (const auto& fault : ReadJson(states, *controller)) ADD_FAILURE() << fault;
        controller->states[0].clip = MakeClip(R"({"length": 1, "isLooping": true,
            "curves": [{"object": "body", "value": "position.y", "keys": [[0, 0], [1, 1]]}],
            "events": [{"time": 0, "operation": "Hear", "argument": "a"}, {"time": 0.9, "operation": "Hear", "argument": "b"}]})");
        controller->states[1].clip = MakeClip(R"({"length": 0.5,
            "curves": [{"object": "body", "value": "position.y", "keys": [[0, 5], [0.5, 6]]}],
            "events": [{"time": 0.5, "operation": "Hear", "argument": "!"}]})");
        controller->states[2].clip = MakeClip(R"({"length": 1, "isLooping": true,
            "curves": [{"object": "body", "value": "position.y", "keys": [[0, 10]]}]})");
        animator.SetController(controller);
    }
    void Run(int frames, double frame = 0.1) {
        for (int i = 0; i < frames; ++i) game.Frame(frame);
    }

    Log log;
    Provide<Log> providedLog{log};
    Clock clock;
    Game game{clock};
    std::shared_ptr<AnimationController> controller = std::make_shared<AnimationController>();
    Object& singer = *game.root.AddNew("singer");
    Object& body = *singer.AddNew("body");
    Listener& listener = *singer.Add<Listener>();
    Animator& animator = *singer.Add<Animator>();
};

}

TEST_F(AnimatorTest, TriggersWaitUntilATransitionUsesThem) {
    Run(1);
    EXPECT_EQ(animator.StateName(), "idle");
    EXPECT_TRUE(animator.HasTrigger("Sing"));
    EXPECT_FALSE(animator.HasTrigger("Fly"));
    animator.SetTrigger("Fly");

    animator.SetTrigger("SingEnd"); // idle has no transition for it
    Run(3);
    animator.SetTrigger("SingLong");
    Run(1);
    EXPECT_EQ(animator.StateName(), "long");
    Run(1);
    EXPECT_NEAR(body.position.y, 10, 0.01f);
    Run(3);
    EXPECT_EQ(animator.StateName(), "long") << "until the blend is over";
    EXPECT_LT(body.position.y, 9);
    Run(2);
    EXPECT_EQ(animator.StateName(), "idle");

    animator.SetTrigger("Sing");
    animator.ResetTrigger("Sing");
    Run(1);
    EXPECT_EQ(animator.StateName(), "idle");
    animator.SetTrigger("Sing");
    Run(1);
    EXPECT_EQ(animator.StateName(), "sing");
    EXPECT_EQ(body.position.y, 5);
    Run(5);
    EXPECT_EQ(animator.StateName(), "idle") << "without a trigger, at the end of the clip";
}

TEST_F(AnimatorTest, SkipsTransitionsToUnknownStatesAndLogsThemOnce) {
    auto misspelled = std::make_shared<AnimationController>();
    misspelled->name = "moves";
    misspelled->states = {{.name = "idle", .transitions = {{.to = "sinng"}, {.to = "sing"}}}, {.name = "sing"}};
    animator.SetController(misspelled);
    Run(3);
    EXPECT_EQ(animator.StateName(), "sing");
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(log.lines[0].text, "moves has no state sinng to go to");
}

TEST_F(AnimatorTest, LogsUnknownValuesOfItsClips) {
    auto clip = std::make_shared<AnimationClip>();
    for (const char* value : {"scale.x", "alpha", "Sprite.color.r", "rotatoin", "Sprite.colour.r", "Sprit.color.r"})
        clip->curves.push_back({.value = value, .keys = {{0, 1}}});
    auto misspelled = std::make_shared<AnimationController>();
    misspelled->name = "moves";
    misspelled->states = {{.name = "idle", .clip = clip}};
    animator.SetController(misspelled);
    Run(3);
    ASSERT_EQ(log.lines.size(), 3u);
    EXPECT_EQ(log.lines[0].text, "moves/idle: there is no value rotatoin to animate");
    EXPECT_EQ(log.lines[1].text, "moves/idle: there is no value Sprite.colour.r to animate");
    EXPECT_EQ(log.lines[2].text, "moves/idle: there is no value Sprit.color.r to animate");
}

TEST_F(AnimatorTest, ParametersAndSpeedSetThePlaybackRate) {
    Run(5);
    EXPECT_NEAR(animator.StateTime(), 0.5f, 1e-5f);
    EXPECT_EQ(animator.GetFloat("IdleSpeed"), 1);
    animator.SetFloat("IdleSpeed", 2);
    Run(5);
    EXPECT_NEAR(animator.StateTime(), 1.5f, 1e-5f);
    EXPECT_NEAR(body.position.y, 0.5f, 1e-5f);
    animator.speed = 0;
    animator.PlayAt("idle", 0.25f);
    Run(5);
    EXPECT_EQ(body.position.y, 0.25f) << "one pose, held";
    EXPECT_EQ(animator.ClipLength("sing"), 0.5f);
    EXPECT_EQ(animator.ClipLength("none"), 0);
}

TEST_F(AnimatorTest, CallsEachEventOncePerLoopHoweverLongTheFrames) {
    for (const double frame : {0.01, 0.1, 0.25}) {
        listener.heard.clear();
        animator.Play("idle");
        Run(int(std::lround(2.5 / frame)), frame);
        EXPECT_EQ(listener.heard, "ababa") << frame;
    }
    listener.heard.clear();
    animator.Play("sing");
    Run(20);
    EXPECT_EQ(listener.heard, "!aba");
}

TEST_F(AnimatorTest, EventsCanPassObjectsAndAssets) {
    controller->states = {{.name = "all", .clip = MakeClip(R"({"length": 1, "events": [
        {"time": 0, "operation": "Meet", "to": "body"}, {"time": 0.1, "operation": "Watch", "argument": {"AnimationClip": {}}},
        {"time": 0.2, "operation": "Meet", "to": "ghost"}]})")}};
    animator.SetController(controller);
    Run(5);
    EXPECT_EQ(listener.heard, "bodyclip");
}

TEST_F(AnimatorTest, ReachesTheEndOfAClipHoweverLongTheFrames) {
    const auto arrival = std::make_shared<AnimationController>();
    for (const auto& fault : ReadJson(R"({"states": [{"name": "comes", "transitions": [{"to": "rests", "exitTime": 1}]},
                                                     {"name": "rests"}]})",
                                      *arrival))
        ADD_FAILURE() << fault;
    arrival->states[0].clip = MakeClip(R"({"length": 0.6,
        "curves": [{"object": "body", "value": "scale.x", "keys": [[0, 0], [0.55, 10]]}]})");
    animator.SetController(arrival);
    Run(3, 0.25);
    EXPECT_EQ(animator.StateName(), "rests");
    EXPECT_EQ(body.scale.x, 10);
}

TEST_F(AnimatorTest, FindsChildrenByTheirCurrentNames) {
    Run(5);
    body.name = "other";
    Object& newBody = *singer.AddNew("body");
    Run(1);
    EXPECT_NEAR(body.position.y, 0.5f, 1e-5f);
    EXPECT_NEAR(newBody.position.y, 0.6f, 1e-5f);

    const auto other = std::make_shared<AnimationController>();
    other->states = {{.name = "wave",
                      .clip = MakeClip(R"({"curves": [{"object": "other", "value": "rotation", "keys": [[0, 90]]}]})")}};
    animator.SetTrigger("SingEnd");
    animator.SetController(other);
    Run(1);
    EXPECT_EQ(animator.StateName(), "wave");
    EXPECT_EQ(body.rotation.z, 90);
}

TEST_F(AnimatorTest, StartsAgainWhenItsObjectIsActivatedAgain) {
    animator.Play("long");
    Run(1);
    singer.SetActive(false);
    animator.SetTrigger("Sing"); // remembered, although the object is inactive
    singer.SetActive(true);
    EXPECT_EQ(animator.StateName(), "idle");
    Run(1);
    EXPECT_EQ(animator.StateName(), "sing");
}

TEST_F(AnimatorTest, AnimatesFieldsOfEveryKind) {
    Sprite& sprite = *body.Add<Sprite>();
    body.AddNew("hat");
    const auto clip = MakeClip(R"({"length": 1, "curves": [
        {"object": "body", "value": "alpha", "keys": [[0, 0], [1, 1]]},
        {"object": "body", "value": "scale.x", "keys": [[0, 1], [1, 3]]},
        {"object": "body", "value": "Sprite.color.g", "keys": [[0, 0], [1, 1]]},
        {"object": "body", "value": "Sprite.sortingOrder", "keys": [[0, 10], [1, 20]]},
        {"object": "body", "value": "Sprite.isFlippedX", "keys": [[0, 0], [0.4, 1]], "isStepped": true},
        {"object": "body", "value": "Sprite.pivot.y", "keys": [[0, 0], [1, 1]]},
        {"object": "body/hat", "value": "isActive", "keys": [[0, 1], [0.4, 0]], "isStepped": true},
        {"object": "nobody", "value": "alpha", "keys": [[0, 0]]}]})");
    const auto first = std::make_shared<Picture>(), second = std::make_shared<Picture>();
    clip->pictures = {{.object = "body", .frames = {{0, first}, {0.5f, second}}}};
    controller->states = {{.name = "all", .clip = clip}};
    animator.SetController(controller);
    Run(2);
    EXPECT_EQ(sprite.picture, first);
    EXPECT_FALSE(sprite.isFlippedX);
    Run(3);
    EXPECT_EQ(sprite.picture, second);
    EXPECT_TRUE(sprite.isFlippedX);
    EXPECT_FALSE(body.Child("hat")->IsActive());
    EXPECT_EQ(sprite.sortingOrder, 15);
    for (const float value : {sprite.color.a, sprite.color.g, sprite.pivot.y, body.scale.x / 4})
        EXPECT_NEAR(value, 0.5f, 1e-5f);
}

TEST_F(AnimatorTest, StopsWhileGameTimeIsFrozenUnlessItUsesRealTime) {
    clock.scale = 0;
    Run(3);
    EXPECT_EQ(animator.StateTime(), 0);
    animator.isRealTime = true;
    Run(3);
    EXPECT_NEAR(animator.StateTime(), 0.3f, 1e-5f);
}
