#include "game/progression/record/player_pp_system.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"

namespace turnsong {

constexpr float hellTerm = 3; // the most is always that of the hardest difficulty
constexpr int weightStep = 5; // percent that each further song counts less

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
    ListPlayerPPData list;
    const std::string stored = PlayerDataStore::GetCachedPlayerPPList();
    if (stored.empty()) return list;
    const auto faults = ReadJson(stored, list);
    if (!faults.empty()) LogWarning("The list of best performance points can't be read: {}", faults.front());
    return faults.empty() ? list : ListPlayerPPData();
}

bool PlayerPPSystem::UpdateBestPP(const std::string& songId, int pp) {
    if (pp < 1) return false;
    ListPlayerPPData stored = LoadPPList();
    auto& list = stored.listPlayerPP;
    const auto known = std::ranges::find(list, songId, &PlayerPPData::songId);
    if (known != list.end()) {
        if (known->pp >= pp) return false;
        known->pp = pp;
    } else {
        if (int(list.size()) >= GameConfig::TOP_PP_EACH_PLAYER && !list.empty()) {
            const auto least = std::ranges::min_element(list, {}, &PlayerPPData::pp);
            if (least->pp >= pp) return false;
            list.erase(least);
        }
        list.push_back({songId, pp});
    }
    std::ranges::stable_sort(list, std::greater(), &PlayerPPData::pp);
    PlayerDataStore::SetCachedPlayerPPList(WriteJson(stored));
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

REGISTER(PlayerPPData)
REGISTER(ListPlayerPPData)

}
