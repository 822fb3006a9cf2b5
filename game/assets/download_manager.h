#pragma once
#include "engine/base/signal.h"
#include "game/assets/cloud_asset.h"
#include "game/catalogue/song.h"
#include "game/core/singleton.h"
#include <deque>
#include <functional>

namespace turnsong {

// Fetches the songs and characters that the player asked for, one after the other, whatever else he does meanwhile.
// A notice tells how each ended. One of them lives as long as the game.
class DownloadManager : public TheOne<DownloadManager> {
public:
    static inline auto& Instance = ins;

    // What is asked for already isn't asked for twice: the new callbacks are dropped.
    void DownloadSong(SongPtr, Callback<SongPtr> onSuccess = {}, Callback<SongPtr> onFailure = {},
                      Callback<float> onProgress = {});
    void DownloadCharacter(std::shared_ptr<ICloudAsset>, Callback<> onSuccess = {}, Callback<> onFailure = {});

    // It waits for its turn, or is on its way.
    bool IsDownloadingSong(const Song& song) const { return IsDownloading("song " + song.id); }
    bool IsDownloadingCharacter(const ICloudAsset& one) const { return IsDownloading(NameOf(one)); }

    Signal<> onChanged; // something was asked for, or has ended

    static void TellOutcome(const std::string& title, bool hasArrived); // in a notice

protected:
    void Step() override;

private:
    struct Item {
        std::string name;  // no two have the same
        std::string title; // that the player reads
        std::function<Routine()> download;
        Callback<> onSuccess, onFailure;
    };
    void Add(Item);
    bool IsDownloading(const std::string& name) const;
    static std::string NameOf(const ICloudAsset&); // things of two kinds can have the same id
    Routine LoadCharacter(std::shared_ptr<ICloudAsset>);
    void EndFirst();

    std::deque<Item> listItemDownloads; // the first one is on its way
    Routine downloadRoutine;
    bool isDownloading = false, hasArrived = false;

    FIELDS(DownloadManager, Component)
};

}
