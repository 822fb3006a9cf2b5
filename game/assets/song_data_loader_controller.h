#pragma once
#include "game/assets/asset_client.h"
#include "game/catalogue/song_data.h"
#include "game/core/singleton.h"

namespace turnsong {

// Downloads new catalogues at the start of the game: first the songs, then the advertised songs. If that fails, the
// game keeps the catalogue that it has. The only instance lives as long as the game.
class SongDataLoaderController : public TheOne<SongDataLoaderController> {
public:
    // Set in the scene, or else the catalogues that ship with the game. They contain the URLs of newer ones.
    SongDataPtr defaultSongData, defaultSongDataAds;
    bool isSkipDownload = false; // if true, banners don't wait for the catalogue

    // The state of both downloads. "Downloaded" is also true if the download failed or isn't wanted. Setting all four
    // to false starts the downloads again.
    bool isStartDownloadSongData = false, isDownloadedSongData = false;
    bool isStartDownloadSongDataAds = false, isDownloadedSongDataAds = false;

    Callback<float> onProgress;    // progress of the song catalogue, 0 to 1
    Signal<> onDownloadedSongData; // called once LevelController has built its lists from the catalogue

protected:
    void Wake() override;
    void Step() override;

private:
    void DownloadSongData();
    void DownloadSongDataAds();
    void Download(AssetDownload, const std::string& lastUrl, bool& isDone,
                  std::function<void(SongDataPtr, bool isCached)> take, Callback<float> onProgress);

    FIELDS(SongDataLoaderController, Component, defaultSongData, defaultSongDataAds, isSkipDownload)
};

}
