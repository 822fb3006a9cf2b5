#include "game/assets/download_manager.h"
#include "engine/base/register.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/asset_source.h"
#include "game/core/debug_log.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"
#include <algorithm>

namespace turnsong {

REGISTER(DownloadManager)

void DownloadManager::DownloadSong(SongPtr song, Callback<SongPtr> onSuccess, Callback<SongPtr> onFailure,
                                   Callback<float> onProgress) {
    const auto download = [this, song, onProgress] {
        const Callback<> succeed{this, [this] { hasArrived = true; }};
        return AssetDeliveryDownload::DownloadMap(song, succeed, {}, onProgress);
    };
    Add({.name = "song " + song->id,
         .title = song->songName,
         .label = song->songName,
         .download = download,
         .onSuccess = {ForEver(), [=] { onSuccess(song); }},
         .onFailure = {ForEver(), [=] { onFailure(song); }}});
}

void DownloadManager::DownloadCharacter(std::shared_ptr<ICloudAsset> character, Callback<> onSuccess,
                                        Callback<> onFailure) {
    Add({.name = NameOf(*character),
         .title = Translate(character->Title()),
         .label = "CharacterDownloadInfo",
         .download = [this, character] { return LoadCharacter(character); },
         .onSuccess = std::move(onSuccess),
         .onFailure = std::move(onFailure)});
}

Routine DownloadManager::LoadCharacter(std::shared_ptr<ICloudAsset> character) {
    for (Routine load = character->LoadModel(this); load.Step(); co_yield load.Value())
        if (load.As<AssetLoadResult>()) hasArrived = true;
}

std::string DownloadManager::NameOf(const ICloudAsset& one) { return "thing " + one.Id() + " " + one.CloudAssetUrl(); }

bool DownloadManager::IsDownloading(const std::string& name) const {
    return std::ranges::find(listItemDownloads, name, &Item::name) != listItemDownloads.end();
}

void DownloadManager::Add(Item item) {
    if (IsDownloading(item.name)) return;
    listItemDownloads.push_back(std::move(item));
    onChanged.Invoke();
}

void DownloadManager::Step() {
    if (isDownloading && !downloadRoutine.IsRunning()) EndFirst();
    if (isDownloading || listItemDownloads.empty()) return;
    DebugLog::Log("START DOWNLOAD :: {}", listItemDownloads.front().label);
    isDownloading = true;
    hasArrived = false;
    downloadRoutine = StartRoutine(listItemDownloads.front().download());
}

// A download that ended without a result has failed. The callbacks run last, because they may start it again.
void DownloadManager::EndFirst() {
    const Item item = std::move(listItemDownloads.front());
    listItemDownloads.pop_front();
    isDownloading = false;
    TellOutcome(item.title, hasArrived);
    (hasArrived ? item.onSuccess : item.onFailure)();
    onChanged.Invoke();
}

void DownloadManager::TellOutcome(const std::string& title, bool hasArrived) {
    const std::string outcome = Translate(hasArrived ? "Downloaded successfully" : "Download failed");
    ToastManager::Instance().showToast(title + "\n" + outcome);
}

}
