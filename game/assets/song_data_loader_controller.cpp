#include "game/assets/song_data_loader_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "engine/store/resources.h"
#include "game/assets/asset_client.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/application_client.h"
#include "game/services/remote/remote_config.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"
#include <algorithm>

namespace turnsong {

REGISTER(SongDataLoaderController)

namespace {

PlayerStorage& Stamps() { return StorageRegistry::Instance().GetPlayerStorage(); }

SongDataPtr FindShipped(const char* name) {
    auto found = The<Resources>().Find<SongData>(name);
    return found ? found : std::make_shared<SongData>();
}

// One with songs that nobody could play is refused whole: the game would start on it the next time.
bool IsGoodCatalogue(const std::filesystem::path& file) {
    const auto catalogue = SongData::Read(file);
    if (!catalogue) return false;
    const auto isBroken = [](const SongPtr& song) { return !song->isIncludeInBuild && !song->NeedToDownloadAsset(); };
    const auto& songs = catalogue->listSong;
    const auto broken = std::ranges::find_if(songs, isBroken);
    if (broken == songs.end()) return true;
    LogError("Load song data failed song is error: song name : {} - song count error : {}", (*broken)->songName,
             std::ranges::count_if(songs, isBroken));
    return false;
}

bool IsCatalogue(const std::filesystem::path& file) { return SongData::Read(file) != nullptr; }

void ShowDownloadProgress(float progress) {
    if (progress <= 0) return;
    const std::string label = TextTranslator::Instance().GetCurrentLanguageTextByContentDefault("Loading Song Data");
    SceneLoading::Instance().ShowCustomLoadingText(Format("{}: {:0.00}%", label, progress * 100));
}

}

void SongDataLoaderController::Wake() {
    if (ins) return object->Destroy();
    ins = this;
    The<Scenes>().Keep(*object);
    if (!defaultSongData) defaultSongData = FindShipped("SongData");
    if (!defaultSongDataAds) defaultSongDataAds = FindShipped("SongDataAds");
}

void SongDataLoaderController::Step() {
    if (isDownloadedSongData && isDownloadedSongDataAds) return;
    if (!RemoteConfig::ins || !RemoteConfig::ins->isLoad) return;
    const auto isWanted = [](int isEnabled, const std::string& url) {
        return GameConfig::IS_CALL_API_REQUEST >= 1 && isEnabled >= 1 && !url.empty();
    };
    if (!isStartDownloadSongData && !isDownloadedSongData) {
        const std::string url = defaultSongData->CloudSongDataUrl();
        if (isWanted(GameConfig::ENABLE_TO_LOAD_SONG_DATA, url)) DownloadSongData(url);
        else isDownloadedSongData = true;
    }
    if (isDownloadedSongData && !isStartDownloadSongDataAds && !isDownloadedSongDataAds) {
        const std::string url = defaultSongDataAds->CloudSongDataAdsUrl();
        if (isWanted(GameConfig::ENABLE_TO_LOAD_SONG_DATA_ADS, url)) DownloadSongDataAds(url);
        else isDownloadedSongDataAds = true;
    }
}

// ---- songs

void SongDataLoaderController::DownloadSongData(const std::string& url) {
    isStartDownloadSongData = true;
    const bool isExpired = Stamps().IsSongDataExpired(), isChanged = PlayerDataStore::GetDownloadedSongDataUrl() != url;
    LogInfo("SongData Expired: {} - has new song data url ::  {}", isExpired, isChanged);
    const AssetDownload catalogue{.fileUrl = url,
                                  .localPath = SongData::CACHED_SONG_DATA,
                                  .allowToCache = !isExpired && !isChanged,
                                  .backupUrl = defaultSongData->CloudSongDataBackupUrl(),
                                  .check = IsGoodCatalogue,
                                  .eventName = "SongData"};
    const auto fail = [this, url] {
        isDownloadedSongData = true;
        DebugLog::LogError("Load song data failed: {}", url);
    };
    ApplicationClient::Get<IAssetClient>().Download(
        catalogue, {this, [this, url](bool isCached) { OnSongDataDownloaded(url, isCached); }}, {this, fail},
        {this, ShowDownloadProgress});
}

void SongDataLoaderController::OnSongDataDownloaded(const std::string& url, bool isCached) {
    isDownloadedSongData = true;
    const auto catalogue = SongData::LoadCached(SongData::CACHED_SONG_DATA);
    if (!catalogue) return LogError("Load song data failed: {}", url);
    TheLevel().PrepareListSong(catalogue);
    catalogue->DeleteExpiredSongAssets();
    if (!isCached) {
        PlayerDataStore::SetDownloadedSongDataUrl(url);
        Stamps().SetSongDataCachedTime(The<Clock>().LocalNow());
    }
    onDownloadedSongData.Invoke();
}

// ---- advertised songs

void SongDataLoaderController::DownloadSongDataAds(const std::string& url) {
    isStartDownloadSongDataAds = true;
    const bool isExpired = Stamps().IsSongDataAdsExpired(),
               isChanged = PlayerDataStore::GetDownloadedSongDataAdsUrl() != url;
    LogInfo("SongDataAds Expired: {} - has new song data ads url :: {}", isExpired, isChanged);
    const AssetDownload catalogue{.fileUrl = url,
                                  .localPath = SongData::CACHED_SONG_DATA_ADS,
                                  .allowToCache = !isExpired && !isChanged,
                                  .backupUrl = defaultSongDataAds->CloudSongDataBackupUrl(),
                                  .check = IsCatalogue,
                                  .eventName = "SongData"};
    const auto fail = [this, url] {
        isDownloadedSongDataAds = true;
        DebugLog::LogError("Load song data ads failed: {}", url);
    };
    ApplicationClient::Get<IAssetClient>().Download(
        catalogue, {this, [this, url](bool isCached) { OnSongDataAdsDownloaded(url, isCached); }}, {this, fail}, {});
}

void SongDataLoaderController::OnSongDataAdsDownloaded(const std::string& url, bool isCached) {
    isDownloadedSongDataAds = true;
    const auto catalogue = SongData::LoadCached(SongData::CACHED_SONG_DATA_ADS);
    if (!catalogue) return LogError("Load song data ads failed: {}", url);
    TheLevel().UpdateSongDataAds(catalogue);
    catalogue->DeleteExpiredSongAssets();
    if (isCached) return;
    PlayerDataStore::SetDownloadedSongDataAdsUrl(url);
    Stamps().SetSongDataAdsCachedTime(The<Clock>().LocalNow());
}

}
