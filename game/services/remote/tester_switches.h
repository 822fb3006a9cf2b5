#pragma once
#include "game/core/stored.h"

namespace turnsong {

// What a tester has set for remote values. It holds until he changes it again.
struct TesterSwitches {
    static constexpr Stored<bool> UsesRemoteValues{"is_enable_remote_config", true};
    static constexpr Stored<bool> FetchesSongs{"IsEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA", true};
    static constexpr Stored<bool> FetchesThingsToWear{"IsEnableRemoteConfig_CHARACTER_CLOUD_URL", true};
    static constexpr Stored<std::string> CatalogueAddress{"DEBUG_SONGDATAURL"}; // instead of the remote one
};

}
