#include "game/assets/asset_delivery_download.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongPtr, Callback<float> onProgress) {
    onProgress(1);
    co_return;
}

Routine AssetDeliveryDownload::DownloadMap(SongPtr song, Callback<> onSuccess, Callback<> onFail, Callback<float>) {
    IsLoaded(*song) ? onSuccess() : onFail();
    co_return;
}

bool AssetDeliveryDownload::IsLoaded(const Song& song) { return GetMap(song) != nullptr; }
bool AssetDeliveryDownload::IsDownloaded(const Song&) { return false; }

std::shared_ptr<Template> AssetDeliveryDownload::GetMap(const Song& song) {
    const std::string path = "maps/" + song.id;
    auto stage = The<Resources>().Find<Template>(path + LevelController::ins->gameDifficultyText());
    return stage ? stage : The<Resources>().Find<Template>(path);
}

std::shared_ptr<Template> AssetDeliveryDownload::GetMapAssetFromBundle(const Song&, const std::string&) {
    return nullptr;
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const Song&) {}

REGISTER(AssetDeliveryDownload)

}
