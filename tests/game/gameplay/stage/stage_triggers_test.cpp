#include "engine/base/json.h"
#include "engine/base/register.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/stage/map_data.h"
#include "game/gameplay/stage/stage_triggers.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Counter : public DoTrigger {
public:
    int count = 0;
    void Trigger() override { ++count; }

    FIELDS(Counter, DoTrigger)
};
REGISTER(Counter)

class StageTriggers : public testing::Test {
protected:
    App app{{.hasWindow = false, .seed = 1, .sound = {.isSilent = true}}};
    Object& object = *app.game.root.AddNew("object");
};

}

TEST_F(StageTriggers, AKeyCountsOnceAPressAndNotInATextField) {
    Counter& counter = *object.Add<Counter>();
    object.Add<ButtonTrigger>()->listTrigger = {&counter, nullptr};
    for (const char* typed : {"a", "", "b", "A"}) {
        app.input.Type(typed);
        app.Frame(0.1);
    }
    EXPECT_EQ(counter.count, 2);
    app.input.isTextWanted = true;
    app.input.Type("a");
    app.Frame(0.1);
    EXPECT_EQ(counter.count, 2);
}

TEST_F(StageTriggers, AQualityTriggerFiresOnlyAtItsLevels) {
    std::string fired;
    for (int quality = 0; quality < 4; ++quality) {
        SettingController::SetQuality(quality);
        auto& trigger = *object.AddNew("part")->Add<QualityTrigger>();
        trigger.qualityLevels = {QualityLevel::Low, QualityLevel::High};
        trigger.OnTrigger.Add(&trigger, [&] { fired += std::to_string(quality); });
        app.Frame(0.1);
    }
    EXPECT_EQ(fired, "13");
}

TEST_F(StageTriggers, AnimationsAreChosenAtRandomEachTime) {
    const auto moves = std::make_shared<AnimationController>();
    const auto clip = std::make_shared<AnimationClip>();
    clip->length = 10;
    moves->states = {{.name = "jump", .clip = clip}};
    auto& trigger = *object.Add<AnimationClipTrigger>();
    for (int i = 0; i < 5; ++i) trigger.animations.push_back(object.AddNew("one")->Add<Animator>());
    for (const auto& one : trigger.animations) one->SetController(moves);
    const auto play = [&](int count) {
        trigger.numAnimationRandom = count;
        for (const auto& one : trigger.animations) one->PlayAt("jump", 0.5f);
        trigger.Trigger();
        return std::ranges::count_if(trigger.animations, [](const auto& one) { return one->StateTime() == 0; });
    };
    EXPECT_EQ(play(0), 5);
    EXPECT_EQ(play(2), 2);
    EXPECT_EQ(play(9), 5);
    EXPECT_EQ(trigger.numAnimationRandom, 5);
}

TEST_F(StageTriggers, ATextComesLineByLineOnTheBeat) {
    Label& label = *object.AddNew("text")->Add<Label>();
    Ref<SetUITextFromFile> text = object.AddNew("lines")->Add<SetUITextFromFile>();
    text->uiText = &label;
    text->bpm = 120;
    text->textFile = std::make_shared<TextAsset>();
    text->textFile->text = "one--two\n--three";
    const std::tuple<double, const char*> cases[] = {
        {0.1, "\nONE"}, {1.35, "\nONE"}, {0.1, "\nONE\nTWO"}, {0.5, "\nTHREE"}};
    for (const auto& [seconds, shown] : cases) {
        for (int i = 0; i < int(std::lround(seconds * 100)); ++i) app.Frame(0.01);
        EXPECT_EQ(label.text, shown);
    }
    text->OnClick();
    EXPECT_EQ(label.text, "THREE") << "the last line again";
    for (int i = 0; i < 100; ++i) app.Frame(0.01);
    EXPECT_FALSE(text);
}

TEST_F(StageTriggers, PartsKeepToTheEdgesOfTheStage) {
    Camera& camera = *app.game.root.AddNew("MapCamera")->Add<Camera>();
    camera.size = 5;
    const float right = 5 * ScreenSize().x / ScreenSize().y;
    const std::tuple<ScreenAnchor, Vec2> cases[] = {{ScreenAnchor::TOP_RIGHT, {right - 1, 4}},
                                                    {ScreenAnchor::TOP_CENTER, {7, 4}},
                                                    {ScreenAnchor::MIDDLE_LEFT, {-right - 1, 8}},
                                                    {ScreenAnchor::MIDDLE_CENTER, {7, 8}},
                                                    {ScreenAnchor::BOTTOM_CENTER, {7, -6}}};
    for (const auto& [anchor, place] : cases) {
        Object& part = *app.game.root.AddNew("part");
        part.position = {7, 8, 9};
        auto& placed = *part.Add<WorldObjectPositionController>();
        placed.anchor = anchor;
        placed.SetOffsetPosition({1, 1});
        placed.OnUpdatePosition();
        placed.OnUpdatePosition(); // another call doesn't move the part any further
        EXPECT_NEAR(part.position.x, place.x, 1e-4f) << int(anchor);
        EXPECT_NEAR(part.position.y, place.y, 1e-4f) << int(anchor);
        EXPECT_EQ(part.position.z, 9);
    }
}

TEST_F(StageTriggers, PartsThatAppearLaterKeepTheirPlaceToo) {
    app.game.root.AddNew("MapCamera")->Add<Camera>()->size = 5;
    for (const bool isActive : {true, false}) {
        Template stage;
        stage.object = std::make_unique<Object>();
        stage.object->Add<MapData>();
        Object& original = *stage.object->AddNew("part");
        original.position = {7, 8, 9};
        original.SetActive(isActive);
        original.Add<WorldObjectPositionController>()->anchor = ScreenAnchor::TOP_CENTER;

        Object& made = *Instantiate(*stage.object, &app.game.root);
        made.scale = {0.7f, 0.7f, 1}; // on a wide screen
        Object& part = *made.Child("part");
        part.Get<WorldObjectPositionController>()->OnUpdatePosition();
        part.SetActive(true);
        part.Get<WorldObjectPositionController>()->OnUpdatePosition(); // the window has another shape now
        EXPECT_LT((part.WorldPosition() - Vec3(7, 5, 9)).Length(), 1e-4f) << isActive;
    }
}

}
