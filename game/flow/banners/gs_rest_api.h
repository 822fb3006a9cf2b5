#pragma once
#include "engine/net/http.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// The older way to the maker's services: scripts of a hosted backend, or files on a server that stands in for it. The
// address holds keys, so no log tells it.
class GSRestAPI : public ServiceClient {
public:
    using ServiceClient::ServiceClient;

    // Sends an object of JSON. What came back is up to who asked, an error's page too; the other one hears that nobody
    // answered. A file's name has it read from the backup server instead, while that is switched on.
    void GetRequest(const std::string& json, Callback<const std::string&> successCallback, Callback<> failCallback,
                    const std::string& backupObject = "");

    static HttpRequest RequestFor(const std::string& json, const std::string& backupObject); // as it is sent
};

// A banner of the older kind.
struct BannerData {
    std::string gameId; // whom it is for: "turnsong.Android", or "Android" for all
    std::string adsId;  // the place that it is for
    std::string url, imageUrl, bgUrl, text;
    std::string week; // that it tells of, or after which it is shown

    FIELDS(BannerData, NoBase, gameId, adsId, url, imageUrl, bgUrl, text, week)
};

struct BannerDataList {
    std::vector<BannerData> list;

    FIELDS(BannerDataList, NoBase, list)
};

// What the older services are asked for. Nobody is called as long as requests are switched off.
namespace GSHelper {

void RQGetAdsData(const std::string& gameId, const std::string& adsId,
                  const Callback<const BannerDataList*>& callback); // none: there are no banners

// Both tell whether there was something to keep.
void RQGetSongData(const std::string& songID, const Callback<bool>& callback); // a chart, for ImageDownloader
void RQGetAllSongData(int version, int id, const Callback<bool>& callback);    // for GameStatic::getSongInfo

}

}
