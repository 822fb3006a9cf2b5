#include "game/progression/record/player_pp_system.h"
#include "engine/base/json.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"

namespace turnsong {

constexpr float hellTerm = 3; // the maximum always assumes the hardest difficulty
constexpr int weightStep = 5; // percentage points: the best song counts 100 %, the next one 95 %, then 90 %

int PlayerPPSystem::CalculateMaxPP(float seconds, float speedRatio, float noteGap, int bonus) {
    return int(std::ceil((seconds / 60 + speedRatio + hellTerm + 1 / noteGap + bonus) * 10));
}

float PlayerPPSystem::GetDifficultyPPRatio(DifficultMode difficulty) {
    switch (difficulty) {
    case DifficultMode::easy: return GameConfig::MAX_PP_RATIO_EASY;
    case DifficultMode::normal: return GameConfig::MAX_PP_RATIO_NORMAL;
    case DifficultMode::hard: return GameConfig::MAX_PP_RATIO_HARD;
    default: return GameConfig::MAX_PP_RATIO_HELL;
    }
}

int PlayerPPSystem::CalculatePlayerPP(float accuracy, int maxPP) const {
    return totalNotes ? int(std::ceil(maxCombo * accuracy * maxPP / totalNotes / 100)) : 0;
}

ListPlayerPPData PlayerPPSystem::LoadPPList() {
    return ListPlayerPPData::Read(PlayerDataStore::GetCachedPlayerPPList());
}

bool PlayerPPSystem::UpdateBestPP(const std::string& songId, int pp) {
    ListPlayerPPData list = LoadPPList();
    if (!list.Enter(songId, pp)) return false;
    PlayerDataStore::SetCachedPlayerPPList(WriteJson(list));
    return true;
}

int PlayerPPSystem::CalculateTotalPP() {
    const auto list = LoadPPList().listPlayerPP;
    int total = 0;
    for (int i = 0; i < std::min(int(list.size()), GameConfig::TOP_PP_EACH_PLAYER); ++i) {
        total += int(std::ceil((100 - weightStep * i) * list[i].pp / 100.0f));
    }
    return total;
}

}
