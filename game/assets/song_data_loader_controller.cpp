#include "game/assets/song_data_loader_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "engine/store/archive.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/application_client.h"
#include "game/services/remote/remote_config.h"
#include <algorithm>

namespace turnsong {

REGISTER(SongDataLoaderController)

namespace {

PlayerStorage& Stamps() { return StorageRegistry::Instance().GetPlayerStorage(); }

SongDataPtr FindShipped(const char* name) {
    auto found = The<Resources>().Find<SongData>(name);
    return found ? found : std::make_shared<SongData>();
}

// Rejects a catalogue with any song that could never be played. Otherwise the game would use it from its next start on.
bool IsGoodCatalogue(const std::filesystem::path& file) {
    const std::string url = SongDataLoaderController::ins->defaultSongData->CloudSongDataUrl();
    const auto catalogue = SongData::Read(file);
    if (!catalogue) {
        LogError("Load song data failed: {}", url);
        return false;
    }
    const auto isBroken = [](const SongPtr& song) { return !song->isIncludeInBuild && !song->NeedToDownloadAsset(); };
    const auto& songs = catalogue->listSong;
    const auto broken = std::ranges::find_if(songs, isBroken);
    if (broken == songs.end()) return true;
    LogError("Load song data failed song is error: {} - song name : {} - song count error : {}", url,
             (*broken)->songName, std::ranges::count_if(songs, isBroken));
    return false;
}

bool IsCatalogue(const std::filesystem::path& file) { return SongData::Read(file) != nullptr; }

void LogNames(const char* catalogue, const std::string& path) {
    if (!DebugLog::isOn) return;
    if (const auto archive = Archive::Open(*The<Files>().Find(path)))
        for (const std::string& name : archive->Names()) DebugLog::Log("DOWNLOAD {} COMPLETE {}", catalogue, name);
}

}

void SongDataLoaderController::Wake() {
    if (ins) return object->Destroy();
    TheOne::Wake();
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
        if (isWanted(GameConfig::ENABLE_TO_LOAD_SONG_DATA, defaultSongData->CloudSongDataUrl())) DownloadSongData();
        else isDownloadedSongData = true;
    }
    if (isDownloadedSongData && !isStartDownloadSongDataAds && !isDownloadedSongDataAds) {
        if (isWanted(GameConfig::ENABLE_TO_LOAD_SONG_DATA_ADS, defaultSongDataAds->CloudSongDataAdsUrl()))
            DownloadSongDataAds();
        else isDownloadedSongDataAds = true;
    }
}

void SongDataLoaderController::DownloadSongData() {
    isStartDownloadSongData = true;
    const AssetDownload catalogue{.fileUrl = defaultSongData->CloudSongDataUrl(),
                                  .localPath = SongData::CACHED_SONG_DATA,
                                  .allowToCache = !Stamps().IsSongDataExpired(),
                                  .backupUrl = defaultSongData->CloudSongDataBackupUrl(),
                                  .check = IsGoodCatalogue};
    const auto take = [this, catalogue](SongDataPtr songs, bool isCached) {
        TheLevel().PrepareListSong(songs);
        if (!isCached) {
            PlayerDataStore::SetDownloadedSongDataUrl(catalogue.fileUrl);
            Stamps().SetSongDataCachedTime(The<Clock>().LocalNow());
        }
        onDownloadedSongData.Invoke();
    };
    Download(catalogue, PlayerDataStore::GetDownloadedSongDataUrl(), isDownloadedSongData, take,
             {this, [this](float progress) { onProgress(progress); }});
}

void SongDataLoaderController::DownloadSongDataAds() {
    isStartDownloadSongDataAds = true;
    const AssetDownload catalogue{.fileUrl = defaultSongDataAds->CloudSongDataAdsUrl(),
                                  .localPath = SongData::CACHED_SONG_DATA_ADS,
                                  .allowToCache = !Stamps().IsSongDataAdsExpired(),
                                  .backupUrl = defaultSongDataAds->CloudSongDataBackupUrl(),
                                  .check = IsCatalogue};
    const auto take = [catalogue](SongDataPtr songs, bool isCached) {
        TheLevel().UpdateSongDataAds(songs);
        if (isCached) return;
        PlayerDataStore::SetDownloadedSongDataAdsUrl(catalogue.fileUrl);
        Stamps().SetSongDataAdsCachedTime(The<Clock>().LocalNow());
    };
    Download(catalogue, PlayerDataStore::GetDownloadedSongDataAdsUrl(), isDownloadedSongDataAds, take, {});
}

// Uses the copy on the device only if it is fresh and came from the same URL.
void SongDataLoaderController::Download(AssetDownload catalogue, const std::string& lastUrl, bool& isDone,
                                        std::function<void(SongDataPtr, bool isCached)> take,
                                        Callback<float> onProgress) {
    const bool isExpired = !catalogue.allowToCache, isElsewhere = lastUrl != catalogue.fileUrl;
    const bool isAds = catalogue.localPath == SongData::CACHED_SONG_DATA_ADS;
    const auto show = [](bool flag) { return flag ? "True" : "False"; };
    DebugLog::Log(isAds ? "START DOWNLOAD SONG DATA ADS" : "START DOWNLOAD SONG DATA");
    LogInfo(isAds ? "SongDataAds Expired: {} - has new song data ads url :: {}"
                  : "SongData Expired: {} - has new song data url ::  {}",
            show(isExpired), show(isElsewhere));
    catalogue.allowToCache = !isExpired && !isElsewhere;
    catalogue.eventName = "SongData";
    const auto fail = [&isDone, isAds, url = catalogue.fileUrl] {
        isDone = true;
        DebugLog::LogError("Load song data {}failed: {}", isAds ? "ads " : "", url);
    };
    const auto succeed = [&isDone, isAds, take, fail, path = catalogue.localPath](bool isCached) {
        LogNames(isAds ? "SongDataAds" : "SongData", path);
        // A song catalogue that is still fresh was already read when the game started.
        const bool isRead = isCached && !isAds;
        const auto songs = isRead ? TheLevel().songData : SongData::LoadCached(path);
        if (!songs) return fail();
        isDone = true;
        take(songs, isCached);
        songs->DeleteExpiredSongAssets();
    };
    ApplicationClient::Get<IAssetClient>().Download(catalogue, {this, succeed}, {this, fail}, std::move(onProgress));
}

}
