#include "game/cosmetics/skills.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(BaseSkill)
REGISTER(ActiveSkill)
REGISTER(AutoPlaySkill)
REGISTER(HealingSkill)
REGISTER(IncreaseCoinSkill)

namespace {

template<class... T> std::string Sentence(const char* english, const T&... values) {
    return Format(Translate(english), values...);
}

template<class Target> Target& As(Component& component) { return dynamic_cast<Target&>(component); }

}

std::string AutoPlaySkill::Information() const {
    return Sentence("Auto play game in {0} seconds. Refill in {1} seconds.", autoPlayInSeconds, refillTimeInSeconds);
}
void AutoPlaySkill::Activate(Component& target) const { As<IAutoPlaySkillObject>(target).AutoPlay(); }
void AutoPlaySkill::Deactivate(Component& target) const { As<IAutoPlaySkillObject>(target).StopAutoPlay(); }
bool AutoPlaySkill::CanActOn(const Component& target) const {
    return dynamic_cast<const IAutoPlaySkillObject*>(&target);
}

std::string HealingSkill::Information() const {
    return Sentence("Restore {0}% HP. Refill in {1} seconds.", refillRate, refillTimeInSeconds);
}
void HealingSkill::Activate(Component& target) const { As<IHealingSkillObject>(target).RefillHealth(refillRate); }
bool HealingSkill::CanActOn(const Component& target) const { return dynamic_cast<const IHealingSkillObject*>(&target); }

std::string IncreaseCoinSkill::Information() const {
    return Sentence("Earn x{0} more coins at the end of the game.", xTimes);
}

}
