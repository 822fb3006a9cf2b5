#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/cosmetics/skills.h"
#include <functional>

namespace turnsong {

// One skill of the bar: its picture, its name, how long it still works and when it is ready again.
class SkillItemController : public Component {
public:
    // set in the template
    Ref<Image> icon, imgRefill; // the second covers the first while the skill rests
    Ref<Label> skillName, countDown, extraInfo;

    // It acts on the first of the targets that fits, and is ready at once. Without one that fits it only tells about
    // itself.
    void Show(std::shared_ptr<BaseSkill>, const std::vector<Component*>& targets, Callback<const BaseSkill&> onClick);
    void OnClick();
    void MakeReady(); // another run begins in the same scene

protected:
    void Step() override;
    void Disable() override { EndEffect(); }

private:
    void EndEffect();

    std::shared_ptr<BaseSkill> skill;
    std::shared_ptr<ActiveSkill> active; // the skill, if it can be touched to work
    Ref<Component> target;
    Callback<const BaseSkill&> onClick;
    enum class State { Ready, Working, Resting } state = State::Ready;
    double elapsed = 0; // seconds of the game since the touch

    FIELDS(SkillItemController, Component, icon, imgRefill, skillName, countDown, extraInfo)
    OPERATIONS(OnClick)
};

// A singer's skills in a row: beside him in the wardrobe, or in a song, where a touch sets them to work.
class SkillContainerController : public Component {
public:
    // set in the scene
    Ref<Object> container;
    TemplateWith<"SkillItemController"> itemTemplate;

    // Without targets they only tell about themselves.
    void Show(const Skills&, const std::vector<Component*>& targets, Callback<const BaseSkill&> onClick = nullptr);
    void Clear();
    void Hide();

private:
    FIELDS(SkillContainerController, Component, container, itemTemplate)
    OPERATIONS(Clear, Hide)
};

}
