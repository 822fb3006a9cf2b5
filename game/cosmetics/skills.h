#pragma once
#include "engine/base/asset.h"
#include "engine/scene/component.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Picture;
}

namespace turnsong {
using namespace engine;

// A skill of a singer, which helps the player in a song. Skills that are activated with a tap derive from ActiveSkill.
class BaseSkill : public Asset {
public:
    std::string skillName;
    std::shared_ptr<Picture> icon;

    virtual std::string Information() const { return {}; } // a sentence in the player's language
    virtual std::string ExtraInfo() const { return {}; }   // a few characters to show on the icon

    FIELDS(BaseSkill, Asset, skillName, icon)
};

using Skills = std::vector<std::shared_ptr<BaseSkill>>;

// Affects its target once or for a while, then has to refill before it can be used again.
class ActiveSkill : public BaseSkill {
public:
    int refillTimeInSeconds = 30;

    virtual int EffectionDuration() const { return -1; } // seconds; -1 for an immediate effect
    virtual void Activate(Component& target) const {}
    virtual void Deactivate(Component& target) const {}
    virtual bool CanActOn(const Component&) const { return false; }

    FIELDS(ActiveSkill, BaseSkill, refillTimeInSeconds)
};

// Implemented by the components that skills act on.
struct IAutoPlaySkillObject {
    virtual ~IAutoPlaySkillObject() = default;
    virtual void AutoPlay() = 0;
    virtual void StopAutoPlay() = 0;
};
struct IHealingSkillObject {
    virtual ~IHealingSkillObject() = default;
    virtual void RefillHealth(int percent) = 0;
};

// Plays the notes for the player.
class AutoPlaySkill : public ActiveSkill {
public:
    int autoPlayInSeconds = 5;
    static inline bool TRIGGERED_AUTO_PLAY = false; // an AutoPlaySkill is active

    AutoPlaySkill() { skillName = "Auto Play"; }
    std::string Information() const override;
    int EffectionDuration() const override { return autoPlayInSeconds; }
    void Activate(Component& target) const override;
    void Deactivate(Component& target) const override;
    bool CanActOn(const Component&) const override;

    FIELDS(AutoPlaySkill, ActiveSkill, autoPlayInSeconds)
};

// Restores a part of the full health.
class HealingSkill : public ActiveSkill {
public:
    int refillRate = 50; // percent

    HealingSkill() { skillName = "Healing"; }
    std::string Information() const override;
    void Activate(Component& target) const override;
    bool CanActOn(const Component&) const override;

    FIELDS(HealingSkill, ActiveSkill, refillRate)
};

// Multiplies the coins of a song.
class IncreaseCoinSkill : public BaseSkill {
public:
    int xTimes = 2;

    IncreaseCoinSkill() { skillName = "Coin bonus"; }
    std::string Information() const override;
    std::string ExtraInfo() const override { return "x" + std::to_string(xTimes); }

    FIELDS(IncreaseCoinSkill, BaseSkill, xTimes)
};

}
