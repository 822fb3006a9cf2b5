#include "engine/draw/picture.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/cosmetics/skill_container_controller.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/localisation/text_translator_ui.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

// A target for skills, which records what they do to it.
class SkillTarget : public Component, public IHealingSkillObject, public IAutoPlaySkillObject {
public:
    int healed = 0;
    bool playsByItself = false;

    void RefillHealth(int percent) override { healed += percent; }
    void AutoPlay() override { playsByItself = true; }
    void StopAutoPlay() override { playsByItself = false; }

    FIELDS(SkillTarget, Component)
};
REGISTER(SkillTarget)

class SkillBar : public testing::Test {
protected:
    SkillBar() {
        GameConfig::Reset();
        bar = stage.game.root.AddNew("bar")->Add<SkillContainerController>();
        bar->container = bar->object;
        bar->itemTemplate = stage.app.resources.Find<Template>("templates/skills/Skill");
        patient = stage.game.root.AddNew("patient")->Add<SkillTarget>();
    }
    SkillItemController& Item(int index) {
        return *bar->object->GetAllBelow<SkillItemController>()[std::size_t(index)];
    }

    Stage stage;
    SkillContainerController* bar = nullptr;
    SkillTarget* patient = nullptr;
};

TEST_F(SkillBar, HasACooldownBetweenTwoUses) {
    bar->Show({std::make_shared<HealingSkill>()}, {patient});
    Item(0).OnClick();
    Item(0).OnClick();
    stage.Run(28.9);
    Item(0).OnClick();
    EXPECT_EQ(patient->healed, 50);
    stage.Run(0.2);
    Item(0).OnClick();
    EXPECT_EQ(patient->healed, 100);
}

TEST_F(SkillBar, FollowsAChangeOfTheLanguage) {
    const auto skill = std::make_shared<HealingSkill>();
    skill->skillName = "Music"; // a text that is translated into all languages
    bar->Show({skill}, {patient});
    stage.Run(0.1);
    const std::string before = Item(0).skillName->text;
    Language::SetCurrent(Language::ENGLISH + 1);
    for (auto* text : stage.game.FindAll<TextTranslatorUI>(true)) text->OnUpdateTextLandguage();
    EXPECT_NE(Item(0).skillName->text, before);
    EXPECT_EQ(Item(0).skillName->text, Translate("Music"));
}

TEST_F(SkillBar, EndsOnlyItsOwnEffect) {
    bar->Show({std::make_shared<AutoPlaySkill>(), std::make_shared<AutoPlaySkill>()}, {patient});
    Item(0).OnClick();
    stage.Run(3);
    Item(1).OnClick();
    stage.Run(3); // the first skill has ended by now
    EXPECT_TRUE(patient->playsByItself);
    stage.Run(3);
    EXPECT_FALSE(patient->playsByItself);

    patient->playsByItself = true; // switched on, but not by a skill
    stage.Run(3);
    EXPECT_TRUE(patient->playsByItself);
}

TEST_F(SkillBar, OnlyCallsTheListenerIfASkillHasNoTarget) {
    std::string told;
    bar->Show({std::make_shared<HealingSkill>(), std::make_shared<IncreaseCoinSkill>()}, {},
              {bar, [&](const BaseSkill& skill) { told += skill.skillName + "; "; }});
    Item(0).OnClick();
    Item(1).OnClick();
    EXPECT_EQ(told, "Healing; Coin bonus; ");
    EXPECT_EQ(Item(1).extraInfo->text, "x2");
}

}
