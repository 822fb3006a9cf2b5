#include "game/assets/download_manager.h"
#include "engine/base/register.h"

namespace turnsong {

void DownloadManager::Wake() { Instance = this; }

void DownloadManager::DownloadSong(SongPtr song, Callback<SongPtr>, Callback<SongPtr> onFailure, Callback<float>) {
    onFailure(song);
}
void DownloadManager::DownloadCharacter(std::shared_ptr<ICloudAsset>, Callback<>, Callback<> onFailure) { onFailure(); }

bool DownloadManager::IsDownloadingSong(const Song&) const { return false; }
bool DownloadManager::IsDownloadingCharacter(const ICloudAsset&) const { return false; }

REGISTER(DownloadManager)

}
