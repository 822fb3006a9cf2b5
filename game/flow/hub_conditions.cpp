#include "game/flow/hub_conditions.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/flow/mode_select_controller.h"

namespace turnsong {

bool PageCondition::IsEnabled() const {
    const auto& hub = ModeSelectController::ins;
    return page.empty() || (hub && hub->HasPage(page));
}

bool WeekClearedCondition::IsEnabled() const {
    return TheLevel().IsWeekCompleted(GameMode::StoryMode, week) != isNotYet;
}

REGISTER(PageCondition)
REGISTER(WeekClearedCondition)

}
