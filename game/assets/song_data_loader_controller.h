#pragma once
#include "game/assets/asset_client.h"
#include "game/catalogue/song_data.h"
#include "game/core/singleton.h"

namespace turnsong {

// Refreshes the catalogues at the start of the game: first the songs, then the advertised ones. Whatever goes wrong, the
// game keeps the catalogue that it has. One of them lives as long as the game.
class SongDataLoaderController : public TheOne<SongDataLoaderController> {
public:
    // Set in the scene; else those that ship with the game. They know where newer ones can be found.
    SongDataPtr defaultSongData, defaultSongDataAds;
    bool isSkipDownload = false; // who waits for the catalogue needn't

    // How far both are. "Downloaded" also stands for failed, and for not wanted. With all four off it begins anew.
    bool isStartDownloadSongData = false, isDownloadedSongData = false;
    bool isStartDownloadSongDataAds = false, isDownloadedSongDataAds = false;

    Callback<float> onProgress;    // of the songs, for who waits for them
    Signal<> onDownloadedSongData; // LevelController has another catalogue, and has built its lists from it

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
