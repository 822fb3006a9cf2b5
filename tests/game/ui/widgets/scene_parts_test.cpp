// Tests of small components that scenes are made of.
#include "engine/physics/collider.h"
#include "game/core/setting_controller.h"
#include "game/services/remote/remote_config.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/check_box_animation.h"
#include "game/ui/widgets/collider_detectors.h"
#include "game/ui/widgets/custom_select_option_ui.h"
#include "game/ui/widgets/dances_to_music.h"
#include "game/ui/widgets/line_path_ui.h"
#include "game/ui/widgets/logic_trigger.h"
#include "game/ui/widgets/motion_loops.h"
#include "game/ui/widgets/object_animations.h"
#include "game/ui/widgets/object_enable.h"
#include "game/ui/widgets/random_enable.h"
#include "game/ui/widgets/rate_popup.h"
#include "game/ui/widgets/sound_components.h"
#include "game/ui/widgets/ui_object_utils.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class SceneParts : public testing::Test {
protected:
    SceneParts() {
        GameConfig::Reset();
        canvas->Add<Canvas>();
    }
    Object& Make(const char* name = "part") { return *canvas->AddNew(name); }
    template<class T> T& Make() { return *Make().Add<T>(); }
    std::vector<Ref<Object>> MakeObjects(int count) {
        std::vector<Ref<Object>> made;
        for (int i = 0; i < count; ++i) made.push_back(&Make());
        return made;
    }
    static int CountActive(const std::vector<Ref<Object>>& objects) {
        return int(std::ranges::count_if(objects, [](const auto& one) { return one->IsActive(); }));
    }

    Stage stage;
    Object* canvas = stage.game.root.AddNew("canvas");
};

struct Counted : DoTrigger {
    int times = 0;
    Callback<> onTrigger;
    void Trigger() override {
        ++times;
        onTrigger();
    }
    FIELDS(Counted, DoTrigger)
};
REGISTER(Counted)

// A content author may forget a component that another one needs on the same object.
TEST_F(SceneParts, WithoutAComponentThatTheyNeedAreLoggedAndDoNothing) {
    Object& alone = *stage.game.root.AddNew("alone");
    alone.Add<DancesToMusic>();
    alone.Add<MovingLopUI>();
    stage.Run(0.5);
    EXPECT_TRUE(stage.Logged("DancesToMusic on alone: alone has no Animator"));
    EXPECT_TRUE(stage.Logged("MovingLopUI on alone: alone has no RectArea"));
}

// ---- what is shown

TEST_F(SceneParts, FlagsShowAndHideAnObjectAlsoWhenTheyArriveLate) {
    stage.game.root.AddNew("configuration")->Add<RemoteConfig>();
    auto& flag = Make<ObjectEnableController>();
    flag.name = FeatureFlag::FOOD_MODE;
    flag.DEFAULT = 0;
    auto& group = Make<GroupObjectEnableController>();
    group.name = FeatureFlag::FOOD_MODE;
    group.objectEnableConfigValues = {0, 2};
    group.DEFAULT = 0;
    stage.Frame();
    EXPECT_FALSE(flag.object->IsActive());
    EXPECT_TRUE(group.object->IsActive());
    for (const auto& [value, isShown, isInGroup] :
         {std::tuple{"1", true, false}, {"2", true, true}, {"-1", false, false}}) {
        stage.app.analytics.SetValue("FOOD_MODE", value);
        stage.app.analytics.LoadValues("/there is no such file");
        RemoteConfig::ins->onRemoteConfigLoad.Invoke();
        EXPECT_EQ(flag.object->IsActive(), isShown) << value;
        EXPECT_EQ(group.object->IsActive(), isInGroup) << value;
    }
}

TEST_F(SceneParts, ConfigurationValuesAreCombinedWithAndOr) {
    GameConfig::SETTING_LANGUAGE_ENABLE = 2;
    GameConfig::PP_RANKING_ENABLE = 0;
    const struct {
        std::vector<std::string> names;
        bool isAnd, isOr;
    } cases[] = {{{}, true, false},
                 {{"SETTING_LANGUAGE_ENABLE", "PP_RANKING_ENABLE"}, false, true},
                 {{"SETTING_LANGUAGE_ENABLE", "NOBODY_KNOWS_THIS"}, true, true},
                 {{"NOBODY_KNOWS_THIS"}, true, false}};
    auto& condition = Make<ObjectEnableByMultiGameConfig>();
    for (const auto& [names, isAnd, isOr] : cases) {
        condition.gameConfigVariableName = names;
        condition.conditionMode = ConditionMode::AND;
        EXPECT_EQ(condition.IsEnabled(), isAnd);
        condition.conditionMode = ConditionMode::OR;
        EXPECT_EQ(condition.IsEnabled(), isOr);
    }
}

TEST_F(SceneParts, OneOfSeveralIsShown) {
    auto& random = Make<RandomEnable>();
    random.RandomEnableObject(); // must not fail without objects
    random.objects = MakeObjects(3);
    random.timeDelays = {0.5f, 0.5f, 0.5f};
    random.RandomEnableObject();
    EXPECT_EQ(CountActive(random.objects), 1);
    for (const auto& one : random.objects) one->SetActive(false);
    random.RandomEnableObjectDelay();
    EXPECT_EQ(CountActive(random.objects), 0);
    stage.Run(0.6);
    EXPECT_EQ(CountActive(random.objects), 1);
}

TEST_F(SceneParts, OptionsAreBrowsedToTheEndOrInACircle) {
    for (const bool isRound : {false, true}) {
        auto& options = Make<CustomSelectOptionUI>();
        options.optionObjs = MakeObjects(3);
        options.btnNext = Make().Add<Button>();
        options.btnPrevious = Make().Add<Button>();
        options.isCircleLoop = isRound;
        std::string heard;
        options.onNextAction = {ForEver(), [&](int index) { heard += std::to_string(index); }};
        stage.Frame();
        EXPECT_EQ(options.GetCurrentSelection(), 0);
        EXPECT_EQ(options.btnPrevious->object->IsActive(), isRound);
        for (int i = 0; i < 4; ++i) options.btnNext->Click();
        EXPECT_EQ(heard, isRound ? "1201" : "12");
        EXPECT_EQ(CountActive(options.optionObjs), 1);
        options.SetCurrentSelection(7);
        EXPECT_EQ(options.GetCurrentSelection(), isRound ? 1 : 2);
    }
}

TEST_F(SceneParts, ACheckBoxSkipsItsAnimationDuringAPause) {
    Pictures on{std::make_shared<Picture>(), std::make_shared<Picture>()}, off = on;
    auto& box = Make<CheckBoxAnimation>();
    const auto animate = [&](const Pictures& pictures) {
        Object& object = Make();
        object.Add<Image>();
        auto* animation = object.Add<ImageAnimate>();
        animation->spriteList = pictures;
        animation->timeChange = 0.1f;
        animation->isLoop = animation->autoPlay = false;
        return animation;
    };
    box.enable = animate(on);
    box.disable = animate(off);
    box.Init(false);
    EXPECT_FALSE(box.enable->object->IsActive());
    EXPECT_EQ(box.disable->object->Get<Image>()->picture, off[1]);
    box.Toggle();
    EXPECT_EQ(box.enable->object->Get<Image>()->picture, on[0]) << "the animation begins";
    box.Toggle();
    stage.clock.scale = 0;
    box.Toggle();
    EXPECT_EQ(box.enable->object->Get<Image>()->picture, on[1]);
}

// ---- what moves

TEST_F(SceneParts, LoopsSwingWithinTheirRangeAndRestWithoutSpeed) {
    auto& loop = Make<MovingLoop>();
    auto& still = Make<MovingLoop>();
    still.speed = 0;
    still.object->position = {5, 1};
    float least = 0, most = 0;
    for (int i = 0; i < 400; ++i) {
        stage.Frame();
        least = std::min(least, loop.object->WorldPosition().x);
        most = std::max(most, loop.object->WorldPosition().x);
    }
    EXPECT_NEAR(least, -3, 0.01);
    EXPECT_NEAR(most, 3, 0.01);
    EXPECT_EQ(still.object->position, Vec3(5, 1));
}

TEST_F(SceneParts, ARotationFiresItsTriggerEachTimeItEnds) {
    auto& turning = Make<GameObjectAnimation>();
    auto& trigger = Make<Counted>();
    turning.SetLogicTrigger(&trigger);
    turning.RotateObject("0,0,90:0.2:2");
    stage.Run(0.6);
    EXPECT_NEAR(turning.object->rotation.z, 90, 0.01);
    EXPECT_EQ(trigger.times, 2);
    turning.RotateObjectByValue("0,0,45:0.1:1");
    turning.RotateObject("as you like"); // ignored: invalid
    turning.RotateObject("0,0:0.1:1:1"); // ignored: an angle is missing
    stage.Run(0.3);
    EXPECT_NEAR(turning.object->rotation.z, 135, 0.01);
    turning.RotateObject("0,0,10,99:0.1:1"); // a surplus angle isn't taken for the duration
    stage.Run(0.2);
    EXPECT_NEAR(turning.object->rotation.z, 10, 0.01);
}

// ---- collisions

TEST_F(SceneParts, DetectorsFireOnceForEachMeeting) {
    const auto make = [&](const char* id, const char* other) {
        Object& object = *stage.game.root.AddNew(id);
        object.Add<Collider>()->size = {2, 2};
        auto* detector = object.Add<UIColliderDetector>();
        detector->myID = id;
        detector->otherIDs = {other};
        return detector;
    };
    UIColliderDetector *fish = make("fish", "hook"), *hook = make("hook", "whale");
    auto& trigger = Make<Counted>();
    fish->triggers = {&trigger};
    trigger.onTrigger = {ForEver(), [&] { make("late", "fish"); }}; // adds a detector while all are being checked
    const auto moveTo = [&](float x) {
        hook->object->SetWorldPosition({x, 0});
        stage.Run(0.1);
        return trigger.times;
    };
    EXPECT_EQ(moveTo(2), 0) << "their edges only touch";
    EXPECT_EQ(moveTo(1.5f), 1);
    EXPECT_EQ(moveTo(1), 1);
    EXPECT_EQ(moveTo(9), 1);
    EXPECT_EQ(moveTo(1), 2);
}

// ---- what is drawn

TEST_F(SceneParts, PathsUseTheirLinesAgain) {
    auto& path = Make<LinePathUI>();
    Object& line = Make();
    line.Add<RectArea>();
    path.lineTemplate = line.Add<Image>();
    path.container = &Make("path");
    for (int round = 0; round < 2; ++round) {
        for (const Vec3 point : {Vec3(0, 0), Vec3(100, 0), Vec3(100, -60)}) path.AddPoint(point);
        path.DrawLines();
        path.SetColor({1, 0, 0});
        const auto lines = path.container->GetAllBelow<RectArea>();
        ASSERT_EQ(lines.size(), 2u);
        EXPECT_EQ(lines[0]->Size(), Vec2(100, 5));
        EXPECT_EQ(lines[1]->Size(), Vec2(5, 60));
        EXPECT_EQ(Vec2(lines[1]->object->position), Vec2(100, -30));
        EXPECT_EQ(lines[1]->object->Get<Image>()->color, Color(1, 0, 0));
        path.DeleteAllLines();
        EXPECT_TRUE(path.container->GetAllBelow<RectArea>().empty());
    }
    EXPECT_EQ(path.container->children.size(), 2u);
}

TEST_F(SceneParts, ImagesTakeTheShapeOfTheirPicture) {
    auto& image = Make<Image>();
    image.object->Add<RectArea>()->sizeDelta = {200, 7};
    UiObjectUtils::FitHeightToSpriteAspect(image);
    EXPECT_EQ(image.object->Get<RectArea>()->sizeDelta, Vec2(200, 7));
    image.picture = std::make_shared<Picture>();
    image.picture->size = {40, 80};
    UiObjectUtils::FitHeightToSpriteAspect(image);
    EXPECT_EQ(image.object->Get<RectArea>()->sizeDelta, Vec2(200, 400));
}

// ---- sounds and questions

TEST_F(SceneParts, ALongClipBecomesTheMusic) {
    const auto clip = [](float seconds) {
        auto sound = std::make_shared<Sound>();
        sound->Samples().resize(std::size_t(seconds * 44100) * 2);
        return sound;
    };
    Object& object = Make();
    object.SetActive(false);
    const auto effect = clip(10), music = clip(11);
    object.Add<PlaySoundOnEnable>()->listAudioClip = {effect, music};
    object.SetActive(true);
    stage.Run(1);
    EXPECT_EQ(AudioManager2::Instance().GetBgmClip(), music);
}

TEST_F(SceneParts, DancersKeepTheBeatEvenAfterTheyWereHidden) {
    auto music = std::make_shared<Sound>();
    music->Samples().resize(std::size_t(10 * music->rate * music->channels));
    AudioManager2::Instance().PlayBGMusic(music, false);
    const auto moves = std::make_shared<AnimationController>();
    const auto clip = std::make_shared<AnimationClip>();
    clip->length = 0.5f;
    clip->isLooping = true;
    moves->states = {{.name = "dances", .clip = clip}};
    Animator* dancers[2];
    for (Animator*& dancer : dancers) {
        dancer = &Make<Animator>();
        dancer->controller = moves;
        dancer->object->Add<DancesToMusic>();
        stage.Run(0.2);
    }
    dancers[0]->object->SetActive(false);
    stage.Run(0.7);
    dancers[0]->object->SetActive(true);
    stage.Run(0.1);
    const float beat = float(AudioManager2::Instance().GetBgmTime()) / clip->length;
    for (const Animator* dancer : dancers) {
        const float late = dancer->StateTime() - beat;
        EXPECT_NEAR(late, std::round(late), 0.1f);
    }
}

TEST_F(SceneParts, PlayersWhoHaveRatedTheGameAreNotAskedAgain) {
    Object& panel = Make();
    panel.Add<RectArea>();
    auto& popup = *panel.Add<RatePopup>();
    popup.popup = &panel;
    popup.showPos = Make().Add<RectArea>();
    popup.hidePos = Make().Add<RectArea>();
    popup.status = Make().Add<Label>();
    for (Ref<Button>* button : {&popup.btnYes, &popup.btnNo}) {
        *button = Make().Add<Button>();
        (*button)->object->Add<Label>();
    }
    const auto ask = [&] {
        for (int i = 0; i < 40 && !popup.isShow(); ++i) popup.RandomShow();
        return popup.isShow();
    };
    stage.Frame();
    EXPECT_FALSE(ask()) << "there is no store";
    GameConfig::STORE_URL = "https://store.example/turnsong";
    ASSERT_TRUE(ask());
    EXPECT_EQ(popup.status->text, "Do you like the game, or would you like more songs?");
    popup.btnNo->Click();
    stage.app.settings.SetInt("Rated", 2); // only 1 counts
    ASSERT_TRUE(ask()) << "after a no, the question comes again";
    popup.btnYes->Click();
    stage.Run(0.3);
    popup.btnYes->Click();
    EXPECT_EQ(stage.app.device.openedLinks.size(), 1u);
    EXPECT_FALSE(ask());
}

}
