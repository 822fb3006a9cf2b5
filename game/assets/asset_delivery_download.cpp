#include "game/assets/asset_delivery_download.h"
#include "engine/base/register.h"
#include "game/assets/asset_bundle_center.h"
#include "game/assets/asset_client.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"
#include <algorithm>

namespace turnsong {

REGISTER(AssetDeliveryDownload)

namespace {

std::string PathOf(const Song& song) { return song.GetLocalAssetPath(TheLevel().gameDifficultMode); }

Routine DownloadOf(const Song& song) {
    return ApplicationClient::Get<IAssetClient>().Download(
        {.fileUrl = song.AssetUrl(), .localPath = PathOf(song), .backupUrl = song.BackupAssetUrl()});
}

// "Downloading map Slow Boat...42% of 12.5MB"
void ShowProgress(const Song& song, float progress) {
    const auto translated = [](const char* text) {
        return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(text);
    };
    const char* label = song.HasCachedAsset() ? "Loading song from cached" : "Downloading map";
    std::string text = Format("{} {}...{}%", translated(label), song.songName, int(progress * 100));
    if (song.bundleFileSize > 0) text += " " + Format(translated("of {0}MB"), song.bundleFileSize);
    SceneLoading::Instance().ShowCustomLoadingText(text);
}

}

// ---- bringing them

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongPtr song, Callback<float> onProgress) {
    AssetDeliveryDownload& delivery = Instance();
    if (!delivery.ArchiveOf(*song)) {
        if (song->NeedToDownloadAsset()) co_yield delivery.OpenFetched(song, onProgress);
        else if (!GetMap(*song)) LogError("Couldn't load pack {} : there is no address", song->weekId);
    }
    onProgress(1);
}

// A file that can't be opened is fetched once more.
Routine AssetDeliveryDownload::OpenFetched(SongPtr song, Callback<float> onProgress) {
    const std::string path = PathOf(*song);
    for (int attempt = 0; attempt < 2; ++attempt) {
        for (Routine download = DownloadOf(*song); download.Step(); co_yield download.Value()) {
            const auto* progress = download.As<HttpProgress>();
            if (!progress) continue;
            onProgress(progress->progress);
            ShowProgress(*song, progress->progress);
        }
        if (!The<Files>().Has(path)) break;

        Ref<Archive> archive;
        const Callback<Ref<Archive>> take{this, [&archive](Ref<Archive> opened) { archive = opened; }};
        co_yield AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(path, true, take);
        if (archive) {
            loadedAssetBundles.push_back({path, archive});
            StorageRegistry::Instance().GetPlayerStorage().SetSongAssetCachedTime(song->id, The<Clock>().LocalNow());
            co_return;
        }
        The<Files>().Delete(path);
    }
    LogError("Couldn't load pack {} : it can't be had", song->weekId);
}

Routine AssetDeliveryDownload::DownloadMap(SongPtr song, Callback<> onSuccess, Callback<> onFail,
                                           Callback<float> onProgress) {
    bool isThere = song->isIncludeInBuild || GetMap(*song);
    if (song->NeedToDownloadAsset()) {
        const std::string id = song->id;
        for (Routine download = DownloadOf(*song); download.Step(); co_yield download.Value()) {
            if (const auto* progress = download.As<HttpProgress>()) onProgress(progress->progress);
            if (!download.As<HttpResponse>()) continue;
            DebugLog::Log("Download file completed :: {}", id);
            StorageRegistry::Instance().GetPlayerStorage().SetSongAssetCachedTime(id, The<Clock>().LocalNow());
            isThere = true;
        }
    }
    isThere ? onSuccess() : onFail();
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const Song& next) {
    std::erase_if(Instance().loadedAssetBundles, [own = PathOf(next)](const OpenStage& stage) {
        if (stage.path != own && stage.archive) stage.archive->Close();
        return !stage.archive;
    });
}

// ---- taking them

Ref<Archive> AssetDeliveryDownload::ArchiveOf(const Song& song) const {
    if (song.isIncludeInBuild) return nullptr;
    for (const OpenStage& stage : loadedAssetBundles)
        if (stage.path == PathOf(song) && stage.archive) return stage.archive;
    return nullptr;
}

bool AssetDeliveryDownload::IsLoaded(const Song& song) {
    return song.isIncludeInBuild || Instance().ArchiveOf(song) || song.HasCachedAsset();
}

bool AssetDeliveryDownload::IsDownloaded(const Song& song) {
    return song.HasCachedAsset() || (PlayerDataStore::IsDebugMode && song.isIncludeInBuild);
}

std::shared_ptr<Template> AssetDeliveryDownload::GetMap(const Song& song) {
    const std::string difficulty = TheLevel().gameDifficultyText();
    const auto stage = Instance().FindMapAsset(song, song.id + difficulty);
    return stage || difficulty.empty() ? stage : Instance().FindMapAsset(song, song.id);
}

std::shared_ptr<Template> AssetDeliveryDownload::GetMapAssetFromBundle(const Song& song, const std::string& name) {
    const Ref<Archive> archive = Instance().ArchiveOf(song);
    return archive ? archive->Find<Template>("maps/" + name) : nullptr;
}

// In its own archive first: another one may have been opened since, for the music of this run.
std::shared_ptr<Template> AssetDeliveryDownload::FindMapAsset(const Song& song, const std::string& name) const {
    if (auto own = GetMapAssetFromBundle(song, name)) return own;
    if (song.isIncludeInBuild) return The<Resources>().Find<Template>("maps/" + name);
    for (const OpenStage& stage : loadedAssetBundles)
        if (auto shared = stage.archive ? stage.archive->Find<Template>("maps/" + name) : nullptr) return shared;
    return nullptr;
}

}
