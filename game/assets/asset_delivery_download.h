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

// Brings the stages of songs to the device: those that ship with the game are there, the others are fetched from the
// content server and kept. All of it is for the difficulty that is played.
//
//     co_yield AssetDeliveryDownload::CheckAndDownloadMap(song); // the loading screen tells how far it is
//     if (!AssetDeliveryDownload::IsLoaded(*song)) ...           // it couldn't be had
class AssetDeliveryDownload : public Singleton<AssetDeliveryDownload> {
public:
    // Afterwards GetMap has the stage, or there is none. Costs no frame for what is there already.
    static Routine CheckAndDownloadMap(SongPtr, Callback<float> onProgress = {});

    // Only fetches it, for later. One of the first two is called before the routine ends.
    static Routine DownloadMap(SongPtr, Callback<> onSuccess, Callback<> onFail, Callback<float> onProgress = {});

    // Why the last one couldn't be had.
    enum class Failure { None, NoConnection, NotOffered, NoRoom, BrokenFile, GivenUp };
    static inline Failure failure = Failure::None;

    static bool IsShipped(const Song&);                   // its stage is a file of the game
    static bool IsLoaded(const Song&);                    // its stage can be taken now, or opened without a network
    static bool IsDownloaded(const Song&);                // it was fetched and is kept; those of the game never were
    static std::shared_ptr<Template> GetMap(const Song&); // of the current difficulty, else the usual one

    // What else its archive has, such as the object that opens the song.
    static std::shared_ptr<Template> GetMapAssetFromBundle(const Song&, const std::string& name);

    static void UnloadAllCurrentAssets(const Song&); // lets go of those of other songs

private:
    struct OpenStage {
        std::string path; // of its file: one for each difficulty, or one for all
        Ref<Archive> archive;
    };
    Routine ReadShipped(SongPtr);
    Routine OpenFetched(SongPtr, Callback<float> onProgress);
    Routine FetchAndOpen(SongPtr, std::string path, Callback<float> onProgress, Ref<Archive>&);
    Ref<Archive> ArchiveOf(const Song&) const;
    std::shared_ptr<Template> FindMapAsset(const Song&, const std::string& name) const;

    std::vector<OpenStage> loadedAssetBundles; // the latest last
    std::set<std::string> fetchedAnew;         // damaged files, in vain or not
    std::shared_ptr<ReadAhead> shippedFiles; // of the last stage that ships with the game: its singers ask for more later

    FIELDS(AssetDeliveryDownload, Component)
};

}
