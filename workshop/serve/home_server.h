#pragma once
#include "tests/support/web/web_server.h"
#include "workshop/serve/database.h"
#include <functional>
#include <map>

namespace turnsong {

// Answers the game on this machine as its maker's services would. ./serve runs one, and so do tests:
//
//     HomeServer server(folder / "home.db");
//     server.TellPlayer(dataFolder); // of a game that is started afterwards
//
// Each service has a source file of its own in this folder; boards.cpp is one to begin from:
//
//     static const HomeServer::Service backup([](HomeServer& server) {
//         server.database.Run("CREATE TABLE IF NOT EXISTS backups (...)");
//         server.Offer("clientData", HomeServer::SHARED);
//         server.Get("/clientData/restore", [&server](const Json& query) { return Json{{"backupDatas", ...}}; });
//     });
class HomeServer {
public:
    explicit HomeServer(const std::filesystem::path& file, int port = 0); // 0: any that is free

    // Writes into a player's data folder where the services are and what they want to be told, for its owner's eyes
    // only, and the remote values below. Others that stand there stay.
    void TellPlayer(const std::filesystem::path& folder) const;

    // ---- for services

    struct Service {
        explicit Service(void (*add)(HomeServer&));
    };

    // The game finds it under its name. Who asks has to show the token, which several can share.
    static constexpr const char* SHARED = "shared";
    void Offer(const std::string& service, const std::string& token);

    // What is asked for below an offered service, one question at a time. A query comes as texts, a body as it was sent;
    // either is an object. An error in it, a missing key for example, is answered with status 400.
    using Answer = std::function<Json(const Json& asked)>;
    void Get(const std::string& path, Answer);
    void Post(const std::string& path, Answer);

    Database database;
    std::filesystem::path offered;      // files that players fetch
    Json remoteValues = Json::object(); // for each player's game
    Json services = Json::object();     // what the game finds by name, as in services.json

private:
    WebServer::Reply Reply(const WebServer::Request&);
    std::string TokenFor(const std::string& name);

    std::map<std::string, Answer> answers; // by method and path
    std::mutex asking;

public:
    WebServer web; // also for what wants no token; it ends before all that it answers with
};

// A whole number of a query; the other one if it isn't told.
int Whole(const Json& query, const char* key, int otherwise);

}
