#pragma once
#include "engine/scene/object.h"
#include "game/core/game_mode.h"
#include "game/services/remote/feature_flag.h"

// Components with which scenes show or hide an optional object. Its feature may be switched off remotely, for example,
// or belong to only some game modes.
namespace turnsong {

// A condition for showing objects. It is a component of its own, so that several objects can use it.
class BaseObjectEnableCondition : public Component {
public:
    virtual bool IsEnabled() const = 0;

    FIELDS(BaseObjectEnableCondition, Component)
};

class ObjectEnableByGameModeCondition : public BaseObjectEnableCondition {
public:
    std::vector<GameMode> gameModes;
    bool notInMode = false; // true: enabled in all modes except `gameModes`

    bool IsEnabled() const override;

    FIELDS(ObjectEnableByGameModeCondition, BaseObjectEnableCondition, gameModes, notInMode)
};

enum class ConditionMode { AND, OR };
NAMED_VALUES(ConditionMode, AND, OR)

class ObjectEnableByMultiGameConfig : public BaseObjectEnableCondition {
public:
    std::vector<std::string> gameConfigVariableName; // names of integers in GameConfig; above 0 is on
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

// Shows its object while a feature is switched on. Updated when new remote values arrive.
class ObjectEnableController : public Component {
public:
    // set in the scene
    FeatureFlag name = FeatureFlag::DEFAULT;
    int DEFAULT = 1;                 // the flag's value if no remote value is known
    std::string defaultVariableName; // name of an integer in GameConfig that replaces DEFAULT
    std::vector<Ref<BaseObjectEnableCondition>> othersObjectEnableCondition;

    bool IsObjectEnabled() const;
    void RefreshObjectEnabled() { object->SetActive(IsObjectEnabled()); }

protected:
    void Start() override;
    virtual std::string RemoteKey() const { return CommonExtensions::GetDescription(name); }
    virtual bool IsFor(int flag) const { return flag > 0; }

    FIELDS(ObjectEnableController, Component, name, DEFAULT, defaultVariableName, othersObjectEnableCondition)
    OPERATIONS(RefreshObjectEnabled)
};

// For a flag that selects one of several objects: each of them lists the values for which it is shown.
class GroupObjectEnableController : public ObjectEnableController {
public:
    std::vector<int> objectEnableConfigValues;
    std::string note; // for content authors, without effect

private:
    bool IsFor(int flag) const override;

    FIELDS(GroupObjectEnableController, ObjectEnableController, objectEnableConfigValues, note)
};

// Shows or hides its object once, at the start, depending only on its conditions.
class ObjectEnableManager : public Component {
public:
    std::vector<Ref<BaseObjectEnableCondition>> objectEnables;

    bool IsObjectEnabled() const;

protected:
    void Start() override { object->SetActive(IsObjectEnabled()); }

    FIELDS(ObjectEnableManager, Component, objectEnables)
};

// Makes a panel stay closed when its parent is closed and opened again.
class HideOnDisable : public Component {
    void Disable() override { object->SetActive(false); }

    FIELDS(HideOnDisable, Component)
};

}
