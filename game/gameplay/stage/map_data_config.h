#pragma once
#include "engine/base/record.h"
#include "game/core/game_mode.h"
#include <vector>

namespace turnsong {
using namespace engine;

// How hard a stage is at one difficulty. -1 stands for the stage's general value, or for the game's default.
struct StageTuning {
    float bfDamageReceivedRatio = 1; // factor for health that the opponent's hits and the stage's actions take away
    // In seconds: notes of the player that follow another one sooner are dropped.
    float minTimeBetweenTwoNote = -1;        // for normal notes
    float minTimeBetweenTwoSpecialNote = -1; // for special notes after one with the same tag
    float maxHealth = -1;
    float damageReceivedWhenMissNote = -1;
    float damageReceivedWhenPressWrongNote = -1;

    FIELDS(StageTuning, NoBase, bfDamageReceivedRatio, minTimeBetweenTwoNote, minTimeBetweenTwoSpecialNote, maxHealth,
           damageReceivedWhenMissNote, damageReceivedWhenPressWrongNote)
};

struct MapDataConfig {
    StageTuning easy{.bfDamageReceivedRatio = 0, .minTimeBetweenTwoNote = 0.2f};
    StageTuning normal, hard, hell;

    const StageTuning& Of(DifficultMode difficulty) const {
        const StageTuning* const all[] = {&easy, &normal, &hard, &hell};
        return *all[int(difficulty)];
    }

    FIELDS(MapDataConfig, NoBase, easy, normal, hard, hell)
};

// How strong the opponent is at one difficulty. -1 stands for the stage's own value.
struct MapConfig {
    float enemyDamage = -1;
    int minHPRemainWhenEnemyDamage = -1;
    float minSpeed = -1; // the least scroll speed, relative to the default speed; -1 for no limit

    FIELDS(MapConfig, NoBase, enemyDamage, minHPRemainWhenEnemyDamage, minSpeed)
};

struct MapDataConfigV2 {
    std::vector<MapConfig> difficultyConfigs; // from easy on; difficulties without one use the last

    MapConfig GetCurrentConfig() const; // for hell, returns the game's own values unless the stage sets `enemyDamage`

    FIELDS(MapDataConfigV2, NoBase, difficultyConfigs)
};

}
