#pragma once
#include "engine/base/signal.h"
#include "game/assets/cloud_asset.h"
#include "game/catalogue/song.h"
#include <deque>

namespace turnsong {

// Fetches the songs and characters that the player asked for, one after the other, whatever else he does meanwhile.
// A notice tells how each ended. One of them lives as long as the game.
class DownloadManager : public Component {
public:
    static inline Ref<DownloadManager> Instance;

    // What is asked for already isn't asked for twice: the new callbacks are dropped.
    void DownloadSong(SongPtr, Callback<SongPtr> onSuccess = {}, Callback<SongPtr> onFailure = {},
                      Callback<float> onProgress = {});
    void DownloadCharacter(std::shared_ptr<ICloudAsset>, Callback<> onSuccess = {}, Callback<> onFailure = {});

    bool IsDownloadingSong(const Song&) const; // it waits for its turn, or is on its way
    bool IsDownloadingCharacter(const ICloudAsset&) const;

protected:
    void Wake() override;

private:
    FIELDS(DownloadManager, Component)
};

}
