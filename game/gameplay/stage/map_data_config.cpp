#include "game/gameplay/stage/map_data_config.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"

namespace turnsong {

MapConfig MapDataConfigV2::GetCurrentConfig() const {
    const DifficultMode difficulty = LevelController::ins->gameDifficultMode;
    MapConfig config;
    if (!difficultyConfigs.empty()) {
        config = difficultyConfigs[std::min(std::size_t(difficulty), difficultyConfigs.size() - 1)];
    }
    if (difficulty == DifficultMode::hell && config.enemyDamage == -1) {
        config = {float(GameConfig::HELL_MODE_ENEMY_DAMAGE), GameConfig::HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH,
                  float(GameConfig::HELL_MODE_MIN_SPEED)};
    }
    return config;
}

REGISTER(StageTuning)
REGISTER(MapDataConfig)
REGISTER(MapConfig)
REGISTER(MapDataConfigV2)

}
