#pragma once
#include "workshop/serve/database.h"
#include "workshop/serve/web/web_server.h"
#include <functional>
#include <map>

namespace turnsong {

// A local stand-in for the online services of the game's developers. ./serve runs one, and so do tests:
//
//     HomeServer server(folder / "home.db");
//     server.ConfigurePlayer(dataFolder); // for a game that is started afterwards
//
// Each service has a source file of its own in this folder; boards.cpp is a good example:
//
//     static const HomeServer::Service backup([](HomeServer& server) {
//         server.database.Run("CREATE TABLE IF NOT EXISTS backups (...)");
//         server.Offer("clientData", HomeServer::SHARED);
//         server.Get("/clientData/restore", [&server](const Json& query) { return Json{{"backupDatas", ...}}; });
//     });
class HomeServer {
public:
    explicit HomeServer(const std::filesystem::path& file, int port = 0); // 0 for any free port

    // Writes two files into a player's data folder: services.json with the addresses and tokens of the services, which
    // only its owner can read, and remote_values.json, to which it adds `remoteValues`.
    void ConfigurePlayer(const std::filesystem::path& folder) const;

    // ---- for services

    struct Service {
        explicit Service(void (*add)(HomeServer&));
    };

    // Lets the game find a service under its name. `token` is the name of a random token, which requests must contain.
    // Several services can share one.
    static constexpr const char* SHARED = "shared";
    void Offer(const std::string& service, const std::string& token);

    // Answer requests to a path below an offered service, one at a time. `asked` is an object: the texts of the query
    // for Get, the JSON of the body for Post. A faulty request, for example without a required key, gets status 400.
    using Answer = std::function<Json(const Json& asked)>;
    void Get(const std::string& path, Answer);
    void Post(const std::string& path, Answer);

    Database database;
    std::filesystem::path offered;      // folder of files that players can download
    Json remoteValues = Json::object(); // for the game of each player, see ConfigurePlayer
    Json services = Json::object();     // addresses and tokens by name, as in services.json

private:
    WebServer::Reply Reply(const WebServer::Request&);
    std::string TokenFor(const std::string& name);

    std::map<std::string, Answer> answers; // by method and path
    std::mutex asking;

public:
    // Can also serve paths that need no token. It is the last member, so that it stops before the members that its
    // answers use are destroyed.
    WebServer web;
};

// Returns a whole number of a query, clamped to the range from 0 to a million, or `otherwise` if there is none.
int ReadWholeNumber(const Json& query, const char* key, int otherwise);

}
