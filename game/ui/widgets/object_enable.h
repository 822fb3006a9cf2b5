#pragma once
#include "engine/scene/object.h"
#include "game/core/game_mode.h"
#include "game/services/remote/feature_flag.h"

// Scenes say with these whether an optional object is shown: a feature may be switched off from afar, or belong to some
// ways to play only.
namespace turnsong {

// What must hold besides. It is a component of its own, and may serve several objects.
class BaseObjectEnableCondition : public Component {
public:
    virtual bool IsEnabled() const = 0;

    FIELDS(BaseObjectEnableCondition, Component)
};

class ObjectEnableByGameModeCondition : public BaseObjectEnableCondition {
public:
    std::vector<GameMode> gameModes;
    bool notInMode = false; // in all others instead

    bool IsEnabled() const override;

    FIELDS(ObjectEnableByGameModeCondition, BaseObjectEnableCondition, gameModes, notInMode)
};

enum class ConditionMode { AND, OR };
NAMED_VALUES(ConditionMode, AND, OR)

class ObjectEnableByMultiGameConfig : public BaseObjectEnableCondition {
public:
    std::vector<std::string> gameConfigVariableName; // whole numbers of GameConfig: above 0 is on
    ConditionMode conditionMode = ConditionMode::AND;

    bool IsEnabled() const override;

    FIELDS(ObjectEnableByMultiGameConfig, BaseObjectEnableCondition, gameConfigVariableName, conditionMode)
};

enum class ScreenOrientation { Portrait, Landscape };
NAMED_VALUES(ScreenOrientation, Portrait, Landscape)

class ObjectEnableByScreenOrientation : public BaseObjectEnableCondition {
public:
    std::vector<ScreenOrientation> screenOrientationAvaiables;

    bool IsEnabled() const override;

    FIELDS(ObjectEnableByScreenOrientation, BaseObjectEnableCondition, screenOrientationAvaiables)
};

// Shows its object while a feature is switched on, and follows fresh remote values.
class ObjectEnableController : public Component {
public:
    // set in the scene
    FeatureFlag name = FeatureFlag::DEFAULT;
    int DEFAULT = 1;                 // the flag's value where there is no remote one
    std::string defaultVariableName; // a whole number of GameConfig that says so instead
    std::vector<Ref<BaseObjectEnableCondition>> othersObjectEnableCondition;

    bool IsObjectEnabled() const;
    void RefreshObjectEnabled() { object->SetActive(IsObjectEnabled()); }

protected:
    void Start() override;
    virtual std::string RemoteKey() const { return CommonExtensions::GetDescription(name); }
    virtual bool IsFor(int flag) const { return flag > 0; }

    FIELDS(ObjectEnableController, Component, name, DEFAULT, defaultVariableName, othersObjectEnableCondition)
};

// For a flag that chooses among several objects: each tells the values for which it is shown.
class GroupObjectEnableController : public ObjectEnableController {
public:
    std::vector<int> objectEnableConfigValues;
    std::string note; // for who reads the scene

private:
    bool IsFor(int flag) const override;

    FIELDS(GroupObjectEnableController, ObjectEnableController, objectEnableConfigValues, note)
};

// Only asks its conditions, once.
class ObjectEnableManager : public Component {
public:
    std::vector<Ref<BaseObjectEnableCondition>> objectEnables;

    bool IsObjectEnabled() const;

protected:
    void Start() override { object->SetActive(IsObjectEnabled()); }

    FIELDS(ObjectEnableManager, Component, objectEnables)
};

// A panel that stays closed when what it lies on is closed and opened again.
class HideOnDisable : public Component {
    void Disable() override { object->SetActive(false); }

    FIELDS(HideOnDisable, Component)
};

}
