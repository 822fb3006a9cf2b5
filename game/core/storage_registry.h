#pragma once
#include "game/core/ads_banner_storage.h"
#include "game/core/local_file_system.h"
#include "game/core/player_storage.h"
#include "game/core/storages.h"
#include <array>

namespace turnsong {

// Gives access to all storage groups: StorageRegistry::Instance().GetPlayerStorage().GetPlayerName()
class StorageRegistry {
public:
    static StorageRegistry& Instance() {
        static StorageRegistry registry;
        return registry;
    }

    ChallengeStorage& GetChallengeStorage() { return challenges; }
    AchievementStorage& GetAchievementStorage() { return achievements; }
    AdsBannerStorage& GetAdsBannerStorage() { return adsBanners; }
    PlayerStorage& GetPlayerStorage() { return player; }
    CachedAssetStorage& GetCachedAssetStorage() { return cachedAssets; }
    GameIntroStorage& GetGameIntroStorage() { return gameIntros; }
    GeneralStorage& GetGeneralStorage() { return general; }
    LocalFileSystem& GetFileSystem() { return fileSystem; }

    // In the order in which a backup lists them.
    std::array<ApplicationStorage*, 7> GetAllStorages() {
        return {&challenges, &achievements, &adsBanners, &player, &cachedAssets, &gameIntros, &general};
    }

private:
    ChallengeStorage challenges;
    AchievementStorage achievements;
    AdsBannerStorage adsBanners;
    PlayerStorage player;
    CachedAssetStorage cachedAssets;
    GameIntroStorage gameIntros;
    GeneralStorage general;
    LocalFileSystem fileSystem;
};

}
