#include "game/assets/asset_delivery_download.h"
#include "engine/base/register.h"
#include "engine/sound/sound.h"
#include "engine/store/read_ahead.h"
#include "game/assets/asset_bundle_center.h"
#include "game/assets/asset_client.h"
#include "game/assets/asset_source.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/download_folders.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"
#include <algorithm>
#include <limits>

namespace turnsong {

REGISTER(AssetDeliveryDownload)

namespace {

std::string PathOf(const Song& song) { return song.GetLocalAssetPath(TheLevel().gameDifficultMode); }

Routine DownloadOf(const Song& song, const std::string& path) {
    return ApplicationClient::Get<IAssetClient>().Download(
        {.fileUrl = song.AssetUrl(), .localPath = path, .backupUrl = song.BackupAssetUrl()});
}

// Assumes a typical size if the song's is unknown.
bool HasRoomFor(const Song& song) {
    constexpr float usualSize = 20; // megabytes
    std::error_code error;
    const auto space = std::filesystem::space(The<Files>().Folder(), error);
    const float needed = song.bundleFileSize > 0 ? song.bundleFileSize : usualSize;
    return error || space.available >= std::uintmax_t(needed * (1 << 20));
}

// Called if a stage can't be found. The last place to look would be an asset pack of an app store, but this game has
// none.
void LogNowhere(const Song& song) {
    DebugLog::Log("This song is load from server");
    LogError("Couldn't load pack {} : Not support asset delivery", song.weekId);
}

// "Downloading Slow Boat...42% of 12.5MB"
void ShowProgress(const Song& song, bool isCached, float progress) {
    const auto translated = [](const char* text) {
        return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(text);
    };
    const char* label = isCached ? "Loading song from cached" : "Downloading map";
    std::string text = Format("{} {}...{}%", translated(label), song.songName, int(progress * 100));
    if (song.bundleFileSize > 0) text += " " + Format(translated("of {0}MB"), song.bundleFileSize);
    SceneLoading::Instance().ShowCustomLoadingText(text);
}

}

// ---- downloading and opening stages

// For songs that ship with the game: returns the stage for the current difficulty if there is one, or else the one for
// all difficulties.
static std::string PathOfShipped(const Song& song) {
    const std::string usual = "maps/" + song.id, own = usual + TheLevel().gameDifficultyText();
    return The<Resources>().FindFile(own + ".json") ? own : usual;
}

bool AssetDeliveryDownload::IsShipped(const Song& song) {
    return song.isIncludeInBuild && The<Resources>().FindFile(PathOfShipped(song) + ".json");
}

// Reads the stage's files in the background.
Routine AssetDeliveryDownload::ReadShipped(SongPtr song) {
    if (song->isIncludeInBuild) DebugLog::Log("Load from streaming asset : {}", PathOfShipped(*song));
    const auto files = std::make_shared<ReadAhead>(PathOfShipped(*song));
    if (!files->IsDone()) co_yield Until{[files] { return files->IsDone(); }};
    if (!files->WasLoaded()) shippedFiles = files;
    if (!GetMap(*song)) LogError("There is no stage {}, nor an address to fetch it from", PathOfShipped(*song));
}

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongPtr song, Callback<float> onProgress) {
    AssetDeliveryDownload& delivery = Instance();
    failure = Failure::None;
    DebugLog::Log("CheckAndDownloadMap : last  song id : {} song id : {} current asset : {}", delivery.currentSong,
                  song->id, delivery.loadedAssetBundles.empty() ? "False" : "True");
    if (!delivery.ArchiveOf(*song)) {
        co_yield song->NeedToDownloadAsset() ? delivery.OpenFetched(song, onProgress) : delivery.ReadShipped(song);
    }
    onProgress(1);
}

// Downloads the file unless it exists, and opens it. The player can cancel a slow download. If there is no file
// afterwards, `failure` says why.
Routine AssetDeliveryDownload::FetchAndOpen(SongPtr song, std::string path, Callback<float> onProgress,
                                            Ref<Archive>& archive) {
    const bool isCached = The<Files>().Has(path);
    SceneLoading& screen = SceneLoading::Instance();
    failure = Failure::None;
    for (Routine download = DownloadOf(*song, path); download.Step(); co_yield download.Value()) {
        if (failure == Failure::GivenUp) break;
        if (const auto* error = download.As<HttpError>())
            failure = !HasRoomFor(*song)  ? Failure::NoRoom
                      : error->isOfFile   ? Failure::BrokenFile
                      : error->isOfServer ? Failure::NotOffered
                                          : Failure::NoConnection;
        const auto* progress = download.As<HttpProgress>();
        if (!progress) continue;
        onProgress(progress->progress);
        ShowProgress(*song, isCached, progress->progress);
        if (!isCached) screen.OfferToLeave({this, [] { failure = Failure::GivenUp; }});
    }
    screen.EndOfferToLeave();
    if (failure == Failure::GivenUp || !The<Files>().Has(path)) co_return;
    failure = Failure::None; // even if this download failed, a parallel one may have brought the file
    const Callback<Ref<Archive>> take{this, [&archive](Ref<Archive> opened) { archive = opened; }};
    co_yield AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(path, true, take);
}

constexpr int NO_STAGE = std::numeric_limits<int>::max(); // counts as worse than any number of broken sounds

static bool HasStage(const Song& song, Archive& archive) {
    const std::string name = "maps/" + song.id;
    auto stage = archive.Find<Template>(name + TheLevel().gameDifficultyText());
    if (!stage) stage = archive.Find<Template>(name);
    LoadMoreFromArchive(stage, archive);
    return stage != nullptr;
}

// Returns how many sounds in the archive can't be read, or NO_STAGE if it doesn't contain the song's stage.
static int DamageOf(const Song& song, const Ref<Archive>& archive) {
    if (!archive || !HasStage(song, *archive)) return NO_STAGE;
    return int(std::ranges::count_if(archive->Names(), [&](const std::string& name) {
        const std::string ending = std::filesystem::path(name).extension();
        const bool isSound = ending == ".ogg" || ending == ".mp3" || ending == ".wav" || ending == ".flac";
        return isSound && !archive->Find<Sound>(name.substr(0, name.rfind('.')));
    }));
}

static bool Move(const std::string& from, const std::string& to) {
    std::error_code error;
    std::filesystem::rename(*The<Files>().Find(from), *The<Files>().Find(to), error);
    return !error;
}

// Opens the stage's archive, and downloads it first if necessary. A damaged archive is downloaded once more, and the
// copy with fewer broken sounds is kept. The song can be played without them. So if only sounds are broken, the archive
// is downloaded again only once while the game runs, and not at all if it has only just been downloaded, because a
// second copy wouldn't be better.
Routine AssetDeliveryDownload::OpenFetched(SongPtr song, Callback<float> onProgress) {
    const std::string path = PathOf(*song);
    const bool isNew = !The<Files>().Has(path);
    Ref<Archive> archive;
    co_yield FetchAndOpen(song, path, onProgress, archive);
    int damage = DamageOf(*song, archive);
    const bool mayBeBetter = damage == NO_STAGE || (damage > 0 && !isNew && fetchedAnew.insert(path).second);
    if (failure == Failure::None && mayBeBetter) {
        const std::string newer = Format("{}/{}", DownloadFolders::UNFINISHED, path);
        Ref<Archive> other;
        co_yield FetchAndOpen(song, newer, onProgress, other);
        if (const int found = DamageOf(*song, other); found < damage && Move(newer, path)) {
            damage = found;
            std::swap(archive, other);
        }
        if (other) other->Close();
        The<Files>().Delete(newer);
    }
    if (damage != NO_STAGE && failure != Failure::GivenUp) {
        failure = Failure::None;
        loadedAssetBundles.push_back({path, archive});
        currentSong = song->id;
        DebugLog::Log("All asset packs loaded");
        StorageRegistry::Instance().GetPlayerStorage().SetSongAssetCachedTime(song->id, The<Clock>().LocalNow());
        co_return;
    }
    if (archive) archive->Close();
    if (failure == Failure::GivenUp) co_return;
    The<Files>().Delete(path);
    if (failure == Failure::None) failure = Failure::BrokenFile;
    LogNowhere(*song);
}

Routine AssetDeliveryDownload::DownloadMap(SongPtr song, Callback<> onSuccess, Callback<> onFail,
                                           Callback<float> onProgress) {
    const bool isWanted = song->NeedToDownloadAsset();
    bool isThere = !isWanted && (song->isIncludeInBuild || GetMap(*song));
    if (isWanted) {
        const std::string id = song->id;
        for (Routine download = DownloadOf(*song, PathOf(*song)); download.Step(); co_yield download.Value()) {
            if (const auto* progress = download.As<HttpProgress>()) onProgress(progress->progress);
            if (!download.As<HttpResponse>()) continue;
            DebugLog::Log("Download file completed :: {}", id);
            StorageRegistry::Instance().GetPlayerStorage().SetSongAssetCachedTime(id, The<Clock>().LocalNow());
            isThere = true;
        }
    }
    if (!isThere) LogNowhere(*song);
    isThere ? onSuccess() : onFail();
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const Song& next) {
    std::erase_if(Instance().loadedAssetBundles, [own = Instance().ArchiveOf(next)](const OpenStage& stage) {
        if (stage.archive && stage.archive != own) stage.archive->Close();
        return !stage.archive;
    });
}

// ---- using open stages

// A song without an address can only be played while an open archive of another song has its stage.
Ref<Archive> AssetDeliveryDownload::ArchiveOf(const Song& song) const {
    if (song.isIncludeInBuild) return nullptr;
    const bool hasOwn = song.NeedToDownloadAsset();
    for (const OpenStage& stage : loadedAssetBundles)
        if (stage.archive && (hasOwn ? stage.path == PathOf(song) : HasStage(song, *stage.archive)))
            return stage.archive;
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
    const auto found = archive ? archive->Find<Template>("maps/" + name) : nullptr;
    if (found) LoadMoreFromArchive(found, *archive);
    return found;
}

// Searches the song's own archive first, because another song's archive may be open, too, for the music of this run.
std::shared_ptr<Template> AssetDeliveryDownload::FindMapAsset(const Song& song, const std::string& name) const {
    if (auto own = GetMapAssetFromBundle(song, name)) return own;
    if (song.isIncludeInBuild) return The<Resources>().Find<Template>("maps/" + name);
    for (const OpenStage& stage : loadedAssetBundles)
        if (auto shared = stage.archive ? stage.archive->Find<Template>("maps/" + name) : nullptr) return shared;
    return nullptr;
}

}
