#include "game/core/player_pp_list.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include <algorithm>

namespace turnsong {

ListPlayerPPData ListPlayerPPData::Read(const std::string& stored) {
    ListPlayerPPData list;
    if (stored.empty()) return list;
    const auto faults = ReadJson(stored, list);
    if (!faults.empty()) LogWarning("The list of best performance points can't be read: {}", faults.front());
    return faults.empty() ? list : ListPlayerPPData();
}

bool ListPlayerPPData::Enter(const std::string& songId, int pp) {
    if (pp < 1) return false;
    auto& list = listPlayerPP;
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
    return true;
}

REGISTER(PlayerPPData)
REGISTER(ListPlayerPPData)

}
