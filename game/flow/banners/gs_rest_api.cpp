#include "game/flow/banners/gs_rest_api.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "game/assets/image_downloader.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

REGISTER(BannerData)
REGISTER(BannerDataList)

SERVICE_CLIENT(GSRestAPI, GSRestAPI)

// ---- sending

HttpRequest GSRestAPI::RequestFor(const std::string& json, const std::string& backupObject) {
    const auto setting = [](const char* name) { return CloudService::Setting("gameBackend", name); };
    const std::string stage = setting("stage"); // all stages but "LIVE" are for tests
    HttpRequest request{.headers = {{"Content-Type", "application/json;charset=utf-8"}}, .body = json};
    if (GameConfig::IS_USE_BACKUP_SERVER > 0 && !backupObject.empty()) {
        request.address = setting("backupServerUrl") + "/" + backupObject;
    } else {
        const std::string key = setting("apiKey");
        request.method = "POST";
        request.address = "https://" + key + "." + (stage.empty() ? "LIVE" : stage) + "." + setting("domain") +
                          "/callback/" + key + "/" + setting("credential") + "/" + setting("credentialSecret");
    }
    return request;
}

void GSRestAPI::GetRequest(const std::string& json, Callback<const std::string&> successCallback,
                           Callback<> failCallback, const std::string& backupObject) {
    if (GameConfig::IS_CALL_API_REQUEST < 1) return;
    const auto hear = [successCallback, failCallback](const HttpAnswer& answer) {
        if (answer.outcome != HttpOutcome::Failed) return successCallback(answer.body);
        // The error itself isn't logged, because it contains the host name, and thus a key.
        LogWarning("Error While Sending: the older services don't answer");
        failCallback();
    };
    The<Http>().Send(RequestFor(json, backupObject), {host.Get(), hear});
}

// ---- requests

// Returns an empty object if the answer isn't a JSON object, or says that the service doesn't know the request.
static Json ReadAnswer(const std::string& answer) {
    const Json read = Json::parse(answer, nullptr, false);
    return read.is_object() && answer.find("No have function") == answer.npos ? read : Json::object();
}

void GSHelper::RQGetAdsData(const std::string& gameId, const std::string& adsId,
                            const Callback<const BannerDataList*>& callback) {
    const auto take = [=](const std::string& answer) {
        LogInfo("Banner + {} - {} : {}", gameId, adsId, answer);
        BannerDataList banners;
        const bool isList = ReadAnswer(answer).contains("list") && ReadJson(answer, banners).empty();
        callback(isList ? &banners : nullptr);
    };
    ApplicationClient::Get<GSRestAPI>().GetRequest(
        Json{{"get_banner_ads", true}, {"gameId", gameId}, {"adsId", adsId}}.dump(), {ForEver(), take},
        {ForEver(), [callback] { callback(nullptr); }}, "ads_master.json");
}

void GSHelper::RQGetSongData(const std::string& songID, const Callback<bool>& callback) {
    const auto keep = [=](const std::string& answer) {
        callback(!ReadAnswer(answer).empty() && ImageDownloader::writeText(songID + ".json", answer));
    };
    ApplicationClient::Get<GSRestAPI>().GetRequest(Json{{"get_song_data", true}, {"song_id", songID}}.dump(),
                                                   {ForEver(), keep}, {ForEver(), [callback] { callback(false); }});
}

void GSHelper::RQGetAllSongData(int version, int id, const Callback<bool>& callback) {
    const auto keep = [callback](const std::string& answer) {
        const Json all = ReadAnswer(answer), songs = all.value("list_songs", Json::array());
        for (const Json& song : songs)
            if (song.is_object() && song.contains("song_id") && song["song_id"].is_string())
                GameStatic::setSongInfo(song["song_id"].get<std::string>(), song.dump());
        LogInfo("ALL SONG DATA DOWNLOAD new song count  : {}", songs.size());
        callback(!all.empty());
    };
    ApplicationClient::Get<GSRestAPI>().GetRequest(
        Json{{"get_all_song_data", true}, {"version", version}, {"id", id}}.dump(), {ForEver(), keep},
        {ForEver(), [callback] { callback(false); }});
}

}
