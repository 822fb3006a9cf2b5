#pragma once
#include "engine/base/signal.h"
#include "game/assets/cloud_asset.h"
#include "game/catalogue/song.h"
#include "game/core/singleton.h"
#include <deque>
#include <functional>

namespace turnsong {

// Downloads the songs and characters that the player asked for, one after the other, in the background. A toast reports
// each result. The only instance lives as long as the game.
class DownloadManager : public TheOne<DownloadManager> {
public:
    static inline auto& Instance = ins;

    // If the same download is queued already, these do nothing, and the new callbacks are never called.
    void DownloadSong(SongPtr, Callback<SongPtr> onSuccess = {}, Callback<SongPtr> onFailure = {},
                      Callback<float> onProgress = {});
    void DownloadCharacter(std::shared_ptr<ICloudAsset>, Callback<> onSuccess = {}, Callback<> onFailure = {});

    // True while the download is queued or running
    bool IsDownloadingSong(const Song& song) const { return IsDownloading("song " + song.id); }
    bool IsDownloadingCharacter(const ICloudAsset& one) const { return IsDownloading(NameOf(one)); }

    Signal<> onChanged; // called when a download was queued or has ended

    static void TellOutcome(const std::string& title, bool hasArrived); // shows a toast

protected:
    void Step() override;

private:
    struct Item {
        std::string name;  // unique key of the download
        std::string title; // shown to the player
        std::string label; // for the log
        std::function<Routine()> download;
        Callback<> onSuccess, onFailure;
    };
    void Add(Item);
    bool IsDownloading(const std::string& name) const;
    static std::string NameOf(const ICloudAsset&); // contains the URL, as items of different kinds can share an id
    Routine LoadCharacter(std::shared_ptr<ICloudAsset>);
    void EndFirst();

    std::deque<Item> listItemDownloads; // the first one is being downloaded
    Routine downloadRoutine;
    bool isDownloading = false, hasArrived = false;

    FIELDS(DownloadManager, Component)
};

}
