#include "game/cosmetics/skill_container_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "game/core/debug_log.h"
#include "game/ui/localisation/in_script_text_translator_ui.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(SkillItemController)
REGISTER(SkillContainerController)

void SkillItemController::Show(std::shared_ptr<BaseSkill> shown, const std::vector<Component*>& targets,
                               Callback<const BaseSkill&> whenClicked) {
    skill = std::move(shown);
    onClick = std::move(whenClicked);
    active = std::dynamic_pointer_cast<ActiveSkill>(skill);
    for (Component* candidate : targets)
        if (active && !target && candidate && active->CanActOn(*candidate)) target = candidate;

    icon->picture = skill->icon;
    skillName->text = Translate(skill->skillName);
    if (auto* name = skillName->object->Get<InScriptTextTranslatorUI>()) name->SetOriginText(skill->skillName);
    extraInfo->text = skill->ExtraInfo();
    imgRefill->fillAmount = 0;
    countDown->object->SetActive(false);
}

void SkillItemController::OnClick() {
    if (target && state == State::Ready) {
        const BaseSkill& used = *skill;
        DebugLog::Log("Trigger {} skill", NameOfClass(typeid(used)));
        state = State::Working;
        elapsed = 0;
        countDown->object->SetActive(active->EffectionDuration() > 0);
        countDown->text = std::to_string(active->EffectionDuration());
        LogInfo("TARGET OBJECT: {}", target->type->name);
        active->Activate(*target);
    }
    onClick(*skill);
}

void SkillItemController::MakeReady() {
    EndEffect();
    state = State::Ready;
    imgRefill->fillAmount = 0;
}

void SkillItemController::Step() {
    if (state == State::Ready) return;
    elapsed += The<Clock>().delta;
    const double rest = elapsed - active->EffectionDuration();
    if (rest <= 0) {
        countDown->text = std::to_string(int(-rest));
        return;
    }
    EndEffect();
    imgRefill->fillAmount = 1 - std::min(1.0f, float(rest) / float(std::max(active->refillTimeInSeconds, 1)));
    if (rest > active->refillTimeInSeconds) state = State::Ready;
}

// If another skill of the same class is still active, the effect stays on until that one ends.
void SkillItemController::EndEffect() {
    if (state != State::Working) return;
    state = State::Resting;
    if (countDown) countDown->object->SetActive(false);
    const ActiveSkill& own = *active;
    const auto others = object->parent->GetAllBelow<SkillItemController>();
    const bool goesOn = std::ranges::any_of(others, [&](const SkillItemController* other) {
        if (other->state != State::Working) return false;
        const ActiveSkill& theirs = *other->active;
        return typeid(theirs) == typeid(own);
    });
    if (target && !goesOn) active->Deactivate(*target);
}

void SkillContainerController::Show(const Skills& skills, const std::vector<Component*>& targets,
                                    Callback<const BaseSkill&> onClick) {
    Clear();
    for (const auto& skill : skills) {
        if (!skill) continue;
        Object* item = Instantiate(*itemTemplate->object, container.Get());
        item->Need<SkillItemController>().Show(skill, targets, onClick);
    }
}

void SkillContainerController::Clear() {
    while (!container->children.empty()) container->children.back()->DestroyNow();
}

void SkillContainerController::Hide() { object->SetActive(false); }

}
