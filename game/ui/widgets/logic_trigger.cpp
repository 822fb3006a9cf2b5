#include "game/ui/widgets/logic_trigger.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

void DifficultyTrigger::Start() {
    if (!LevelController::ins) return;
    if (std::ranges::find(difficultyLevels, LevelController::ins->gameDifficultMode) != difficultyLevels.end())
        Trigger();
}

REGISTER(LogicTrigger)
REGISTER(DifficultyTrigger)

}
