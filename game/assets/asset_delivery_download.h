#pragma once
#include "engine/scene/template.h"
#include "engine/store/archive.h"
#include "game/catalogue/song.h"
#include "game/core/singleton.h"
#include <set>

namespace engine {
class ReadAhead;
}

namespace turnsong {

// Loads the stages of songs. Stages that don't ship with the game are downloaded from the content server and kept on
// the device. All functions refer to the stage for the current difficulty.
//
//     co_yield AssetDeliveryDownload::CheckAndDownloadMap(song); // shows progress on the loading screen
//     if (!AssetDeliveryDownload::IsLoaded(*song)) ...           // the download failed
class AssetDeliveryDownload : public Singleton<AssetDeliveryDownload> {
public:
    // Makes the stage available to GetMap, which returns null if that failed. Takes no frame if the stage is open.
    static Routine CheckAndDownloadMap(SongPtr, Callback<float> onProgress = {});

    // Only downloads the stage, for later. Calls either onSuccess or onFail before the routine ends.
    static Routine DownloadMap(SongPtr, Callback<> onSuccess, Callback<> onFail, Callback<float> onProgress = {});

    // Why the last stage couldn't be loaded.
    enum class Failure { None, NoConnection, NotOffered, NoRoom, BrokenFile, GivenUp };
    static inline Failure failure = Failure::None;

    static bool IsShipped(const Song&);
    static bool IsLoaded(const Song&);     // the stage is open, or can be opened without a network
    static bool IsDownloaded(const Song&); // the stage was downloaded; for shipped ones only true in debug mode
    static std::shared_ptr<Template> GetMap(const Song&); // the stage for this difficulty, or else the one for all

    // Returns another template from the song's archive, such as the animation before the song. Null if there is none.
    static std::shared_ptr<Template> GetMapAssetFromBundle(const Song&, const std::string& name);

    static void UnloadAllCurrentAssets(const Song&); // closes all archives but the one with its stage

private:
    struct OpenStage {
        std::string path; // path of the archive; each difficulty may have its own
        Ref<Archive> archive;
    };
    Routine ReadShipped(SongPtr);
    Routine OpenFetched(SongPtr, Callback<float> onProgress);
    Routine FetchAndOpen(SongPtr, std::string path, Callback<float> onProgress, Ref<Archive>&);
    Ref<Archive> ArchiveOf(const Song&) const;
    std::shared_ptr<Template> FindMapAsset(const Song&, const std::string& name) const;

    std::vector<OpenStage> loadedAssetBundles; // in the order of opening
    std::string currentSong = "null";          // for the log: the id of the song whose archive was opened last
    std::set<std::string> fetchedAnew;         // damaged files that were downloaded a second time
    std::shared_ptr<ReadAhead> shippedFiles;   // files of the last shipped stage; its singers need some later

    FIELDS(AssetDeliveryDownload, Component)
};

}
