#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/cosmetics/skills.h"
#include <functional>

namespace turnsong {

// One skill in a row of skills. Shows its icon and name, how long its effect still lasts, and when it is ready again.
class SkillItemController : public Component {
public:
    // set in the template
    Ref<Image> icon, imgRefill; // imgRefill covers the icon while the skill refills
    Ref<Label> skillName, countDown, extraInfo;

    // The skill will act on the first suitable target, and is ready immediately. Without a suitable target a tap only
    // calls onClick, which can show information about the skill.
    void Show(std::shared_ptr<BaseSkill>, const std::vector<Component*>& targets, Callback<const BaseSkill&> onClick);
    void OnClick();
    void MakeReady(); // call when another run starts in the same scene

protected:
    void Step() override;
    void Disable() override { EndEffect(); }

private:
    void EndEffect();

    CheckedPtr<BaseSkill> skill;
    CheckedPtr<ActiveSkill> active; // the same skill; null if it isn't an ActiveSkill
    Ref<Component> target;
    Callback<const BaseSkill&> onClick;
    enum class State { Ready, Working, Resting } state = State::Ready;
    double elapsed = 0; // seconds of game time since the skill was activated

    FIELDS(SkillItemController, Component, icon, imgRefill, skillName, countDown, extraInfo)
    OPERATIONS(OnClick)
};

// A row with a singer's skills, in the wardrobe or in a song. In a song a tap activates a skill.
class SkillContainerController : public Component {
public:
    // set in the template
    Ref<Object> container;
    TemplateWith<"SkillItemController"> itemTemplate;

    // Without targets the skills can't be activated, and a tap only calls onClick.
    void Show(const Skills&, const std::vector<Component*>& targets, Callback<const BaseSkill&> onClick = nullptr);
    void Clear();
    void Hide();

private:
    FIELDS(SkillContainerController, Component, container, itemTemplate)
    OPERATIONS(Clear, Hide)
};

}
