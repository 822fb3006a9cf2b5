#pragma once
#include "game/core/stored.h"

namespace turnsong {

// Testers can switch remote values off or replace them, in the debug panel of the settings. Their choices still apply
// when debug mode is off.
struct TesterSwitches {
    static constexpr Stored<bool> UsesRemoteValues{"is_enable_remote_config", true};
    static constexpr Stored<bool> FetchesSongs{"IsEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA", true};
    static constexpr Stored<bool> DownloadsCosmetics{"IsEnableRemoteConfig_CHARACTER_CLOUD_URL", true};
    static constexpr Stored<std::string> CatalogueAddress{"DEBUG_SONGDATAURL"}; // if set, replaces the remote value
};

}
