#pragma once
#include "engine/net/http.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// Client of the older services: scripts of a hosted backend, or files on a backup server. The address contains keys, so
// it must never be logged.
class GSRestAPI : public ServiceClient {
public:
    using ServiceClient::ServiceClient;

    // Sends a JSON object. `successCallback` gets every answer, even an error page; `failCallback` is called if there
    // is no connection. While the backup server is switched on, the file `backupObject` is read from there instead.
    void GetRequest(const std::string& json, Callback<const std::string&> successCallback, Callback<> failCallback,
                    const std::string& backupObject = "");

    static HttpRequest RequestFor(const std::string& json, const std::string& backupObject); // public for tests
};

// A banner of the older service.
struct BannerData {
    std::string gameId; // the game that it is for: "turnsong.Android", or "Android" for all games
    std::string adsId;  // the place that it is for
    std::string url, imageUrl, bgUrl, text;
    std::string week; // the week that it advertises, or after which it is shown

    FIELDS(BannerData, NoBase, gameId, adsId, url, imageUrl, bgUrl, text, week)
};

struct BannerDataList {
    std::vector<BannerData> list;

    FIELDS(BannerDataList, NoBase, list)
};

// Requests to the older services. Callbacks are never called while requests are switched off.
namespace GSHelper {

void RQGetAdsData(const std::string& gameId, const std::string& adsId,
                  const Callback<const BannerDataList*>& callback); // gets null if there are no banners

// Downloads a song's chart. ImageDownloader::loadText(songID + ".json") then returns it. The callback gets false if the
// download fails.
void RQGetSongData(const std::string& songID, const Callback<bool>& callback);
// Downloads the data of all songs. GameStatic::getSongInfo then returns it. The callback gets false if the download
// fails.
void RQGetAllSongData(int version, int id, const Callback<bool>& callback);

}

}
