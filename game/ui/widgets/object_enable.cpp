#include "game/ui/widgets/object_enable.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/services/remote/remote_config.h"

namespace turnsong {

static const int* FindWholeNumber(std::string_view name) {
    const auto fields = GameConfig::Fields();
    const auto field = std::ranges::find(fields, name, &GameConfig::Field::name);
    const auto number = field == fields.end() ? nullptr : std::get_if<int*>(&field->value);
    return number ? *number : nullptr;
}

static bool AreAllEnabled(const std::vector<Ref<BaseObjectEnableCondition>>& conditions) {
    return std::ranges::all_of(conditions, [](const auto& condition) { return condition->IsEnabled(); });
}

bool ObjectEnableByGameModeCondition::IsEnabled() const {
    const auto& level = LevelController::ins; // null only in some tests
    return (level && std::ranges::find(gameModes, level->gameMode) != gameModes.end()) != notInMode;
}

// Ignores names that GameConfig doesn't have.
bool ObjectEnableByMultiGameConfig::IsEnabled() const {
    const auto isOn = [](bool whenUnknown) {
        return [whenUnknown](const std::string& name) {
            const int* value = FindWholeNumber(name);
            return value ? *value > 0 : whenUnknown;
        };
    };
    return conditionMode == ConditionMode::AND ? std::ranges::all_of(gameConfigVariableName, isOn(true))
                                               : std::ranges::any_of(gameConfigVariableName, isOn(false));
}

bool ObjectEnableByScreenOrientation::IsEnabled() const {
    const auto now = The<Device>().isLandscape ? ScreenOrientation::Landscape : ScreenOrientation::Portrait;
    return std::ranges::find(screenOrientationAvaiables, now) != screenOrientationAvaiables.end();
}

void ObjectEnableController::Start() {
    if (const int* value = FindWholeNumber(defaultVariableName)) DEFAULT = *value;
    RefreshObjectEnabled();
    if (RemoteConfig::ins) RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { RefreshObjectEnabled(); });
}

bool ObjectEnableController::IsObjectEnabled() const {
    return IsFor(RemoteConfig::GetRemoteInt(RemoteKey(), DEFAULT)) && AreAllEnabled(othersObjectEnableCondition);
}

bool GroupObjectEnableController::IsFor(int flag) const {
    return std::ranges::find(objectEnableConfigValues, flag) != objectEnableConfigValues.end();
}

bool ObjectEnableManager::IsObjectEnabled() const { return AreAllEnabled(objectEnables); }

REGISTER(BaseObjectEnableCondition)
REGISTER(ObjectEnableByGameModeCondition)
REGISTER(ObjectEnableByMultiGameConfig)
REGISTER(ObjectEnableByScreenOrientation)
REGISTER(ObjectEnableController)
REGISTER(GroupObjectEnableController)
REGISTER(ObjectEnableManager)
REGISTER(HideOnDisable)

}
