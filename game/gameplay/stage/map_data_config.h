#pragma once
#include "engine/base/record.h"
#include "game/core/game_mode.h"
#include <vector>

namespace turnsong {
using namespace engine;

// How hard a stage is at one difficulty. -1 leaves a value to the stage, or to the game's usual one.
struct StageTuning {
    float bfDamageReceivedRatio = 1;         // of the opponent's damage
    float minTimeBetweenTwoNote = -1;        // seconds: the player's notes that come sooner are dropped
    float minTimeBetweenTwoSpecialNote = -1; // seconds, between special notes of one tag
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

// What the opponent does to the player at one difficulty; -1 leaves the stage's own value.
struct MapConfig {
    float enemyDamage = -1;
    int minHPRemainWhenEnemyDamage = -1;
    float minSpeed = -1; // notes are at least so many times as fast as usual

    FIELDS(MapConfig, NoBase, enemyDamage, minHPRemainWhenEnemyDamage, minSpeed)
};

struct MapDataConfigV2 {
    std::vector<MapConfig> difficultyConfigs; // from easy on; harder ones take the last

    MapConfig GetCurrentConfig() const; // hell is hard also where the stage says nothing

    FIELDS(MapDataConfigV2, NoBase, difficultyConfigs)
};

}
