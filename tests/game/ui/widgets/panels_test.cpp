#include "game/catalogue/level_controller.h"
#include "game/core/objects/image_animate.h"
#include "game/ui/widgets/colors.h"
#include "game/ui/widgets/logic_trigger.h"
#include "game/ui/widgets/popup.h"
#include "game/ui/widgets/show_animation.h"
#include "game/ui/widgets/text_animation.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Panels : public testing::Test {
protected:
    Panels() { canvas->Add<Canvas>(); }

    Stage stage;
    Object* canvas = stage.game.root.AddNew("canvas");
};

TEST_F(Panels, AShowAnimationPlaysEachTimeItsObjectAppears) {
    for (const ShowAnimType type :
         {ShowAnimType::ZOOM_OUT, ShowAnimType::ZOOM_IN, ShowAnimType::MOVE_FROM_TOP, ShowAnimType::MOVE_FROM_LEFT}) {
        Object& bar = *canvas->AddNew("bar");
        bar.SetActive(false);
        bar.scale = {2, 2, 1};
        RectArea& area = *bar.Add<RectArea>();
        area.anchoredPosition = {30, 40};
        bar.Add<ShowAnimation>()->showAnimType = type;
        const auto isAtHome = [&] { return area.anchoredPosition == Vec2{30, 40} && bar.scale == Vec3{2, 2, 1}; };
        for (int round = 0; round < 2; ++round) {
            bar.SetActive(true);
            stage.Run(0.2);
            EXPECT_FALSE(isAtHome()) << int(type);
            stage.Run(0.4);
            EXPECT_TRUE(isAtHome()) << int(type);
            bar.SetActive(false);
            EXPECT_FALSE(isAtHome()) << "ready for the next animation";
        }
        bar.SetActive(true);
        stage.Run(0.6);
        bar.Get<ShowAnimation>()->HideAnimation();
        stage.Run(0.6);
        EXPECT_FALSE(isAtHome());
        bar.Get<ShowAnimation>()->DefaultPosition = {30, 40};
        bar.Get<ShowAnimation>()->PlayShow();
        stage.Run(0.6);
        EXPECT_TRUE(isAtHome());
    }
}

TEST_F(Panels, APopupMovesBetweenItsMarkers) {
    const auto marker = [&](Vec2 place) {
        RectArea* area = canvas->AddNew("marker")->Add<RectArea>();
        area->anchoredPosition = place;
        return area;
    };
    Object& panel = *canvas->AddNew("panel");
    panel.SetActive(false);
    const RectArea& area = *panel.Add<RectArea>();
    Popup& popup = *panel.Add<Popup>();
    popup.hidePos = marker({0, 2000});
    popup.showPos = marker({10, 20});
    popup.showPopup();
    EXPECT_TRUE(panel.IsActive() && popup.isShow());
    EXPECT_EQ(area.anchoredPosition, Vec2(10, 20));
    popup.ReShow();
    EXPECT_FALSE(popup.isShow());
    EXPECT_EQ(area.anchoredPosition, Vec2(0, 2000));
    stage.Run(0.25);
    EXPECT_TRUE(popup.isShow());
    popup.popup = canvas->AddNew("window");
    popup.hidePopup();
    EXPECT_TRUE(popup.popup->IsActive()) << "it only moves";
}

TEST_F(Panels, ALogicTriggerHasAnEventForEachStepOfItsLife) {
    Object& object = *canvas->AddNew("trigger");
    object.SetActive(false);
    auto& trigger = *object.Add<LogicTrigger>();
    std::string log;
    const auto note = [&](EventList& list, const char* what) { list.Add(ForEver(), [&log, what] { log += what; }); };
    note(trigger.OnEnableEvent, "on ");
    note(trigger.OnStart, "start ");
    note(trigger.OnTrigger, "fired ");
    note(trigger.OnDisableEvent, "off ");
    note(trigger.OnDestroyEvent, "gone");
    object.SetActive(true);
    stage.Frame();
    trigger.Trigger();
    object.SetActive(false);
    object.SetActive(true);
    object.Destroy();
    stage.Frame();
    EXPECT_EQ(log, "on start fired off on off gone");
}

TEST_F(Panels, ADifficultyTriggerFiresOnceAtItsDifficulties) {
    stage.game.root.AddNew("session")->Add<LevelController>()->gameDifficultMode = DifficultMode::hard;
    for (const bool isMeant : {true, false}) {
        auto& trigger = *canvas->AddNew("trigger")->Add<DifficultyTrigger>();
        trigger.difficultyLevels = {DifficultMode::easy, isMeant ? DifficultMode::hard : DifficultMode::hell};
        int fired = 0;
        trigger.OnTrigger.Add(ForEver(), [&] { ++fired; });
        stage.Run(0.1);
        trigger.SetEnabled(false);
        trigger.SetEnabled(true);
        stage.Run(0.1);
        EXPECT_EQ(fired, isMeant);
        trigger.Trigger();
        EXPECT_EQ(fired, isMeant + 1) << "other components can fire it at any difficulty";
    }
}

TEST_F(Panels, PicturesAreShownInTurn) {
    Object& object = *canvas->AddNew("receptor");
    object.SetActive(false);
    const Sprite& sprite = *object.Add<Sprite>();
    auto& animation = *object.Add<ImageAnimate>();
    Pictures pictures;
    for (int i = 0; i < 3; ++i) pictures.push_back(std::make_shared<Picture>());
    animation.spriteList = pictures;
    animation.dataList = {{"press", {std::make_shared<Picture>()}}};
    animation.timeChange = 0.1f;
    animation.isLoop = false;
    object.SetActive(true);
    for (const int expected : {0, 0, 1, 2, 2, 2}) {
        stage.Run(0.05);
        EXPECT_EQ(sprite.picture, pictures[std::size_t(expected)]);
        stage.Run(0.05);
    }
    animation.Play("press");
    EXPECT_EQ(sprite.picture, animation.dataList[0].spriteList[0]);
    animation.Play("no such list");
    EXPECT_EQ(sprite.picture, pictures[0]);
    animation.Stop();
    EXPECT_EQ(sprite.picture, pictures[2]);
}

TEST_F(Panels, ALineIsTypedShownAndHidden) {
    Object& object = *canvas->AddNew("lyrics");
    const Label& label = *object.Add<Label>();
    auto& line = *object.Add<TextAnimation>();
    line.textUI = &label;
    line.timeDisplayBeforeHide = 1;
    object.SetActive(false);
    line.Play("ten letter");
    stage.Run(0.25);
    EXPECT_TRUE(label.shownLetters > 0 && label.shownLetters < 10) << label.shownLetters;
    stage.Run(0.8);
    EXPECT_EQ(label.shownLetters, 10);
    line.Play("ten others"); // cancels the timer that would hide the first text
    stage.Run(1);
    EXPECT_EQ(label.text, "ten others");
    stage.Run(0.6);
    EXPECT_EQ(label.text, "");

    line.isPlayAnimation = line.autoHideWhenFinish = false;
    line.Play("at once");
    stage.Run(3);
    EXPECT_EQ(label.text, "at once");
    EXPECT_EQ(label.shownLetters, -1);
}

TEST_F(Panels, ChangeMaterialColorGivesAllTargetsTheSameColour) {
    auto& paint = *canvas->AddNew("paint")->Add<ChangeMaterialColor>();
    Sprite& one = *canvas->AddNew("one")->Add<Sprite>();
    Sprite& other = *canvas->AddNew("other")->Add<Sprite>();
    paint.targets = {&one, &other};
    paint.targetMaterial = std::make_shared<Material>();
    paint.ChangeColor();
    EXPECT_EQ(one.color, Color());
    paint.colors = {{1, 0, 0, 1}, {0, 0, 1, 1}};
    std::set<float> reds;
    for (int i = 0; i < 40; ++i) {
        paint.ChangeColor();
        EXPECT_EQ(one.color, other.color);
        EXPECT_EQ(one.color, paint.targetMaterial->color);
        reds.insert(one.color.r);
    }
    EXPECT_EQ(reds.size(), 2u);
}

}
