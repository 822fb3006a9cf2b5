// Stores backups of players' progress, each under an id that only its owner knows.
#include "engine/base/text.h"
#include "workshop/serve/home_server.h"

namespace turnsong {

// Players may type the id, so capitals and spaces around it don't matter.
static std::string IdOf(const Json& asked) {
    const std::string id = ToLower(std::string(Trim(asked.at("backupDataId").get<std::string>())));
    if (id.empty()) throw std::invalid_argument("there is no id");
    return id;
}

// Only the device that made a backup can replace it.
static Json Keep(Database& database, const Json& post) {
    const Json& values = post.at("backupDatas");
    if (!values.is_array() || values.empty()) throw std::invalid_argument("there is nothing to keep");
    const Json kept = database.Run("INSERT INTO backups (id, device, data) VALUES (?, ?, ?) ON CONFLICT (id) DO UPDATE "
                                   "SET data = excluded.data WHERE device = excluded.device RETURNING id",
                                   {IdOf(post), post.at("deviceId"), values.dump()});
    return {{"success", !kept.empty()}};
}

static Json Find(Database& database, const Json& query) {
    const Json found = database.Run("SELECT data FROM backups WHERE id = ?", {IdOf(query)});
    return {{"backupDatas", found.empty() ? Json::array() : ParseJson(found[0]["data"].get<std::string>())}};
}

static const HomeServer::Service backups([](HomeServer& server) {
    Database& database = server.database;
    database.Run("CREATE TABLE IF NOT EXISTS backups (id TEXT PRIMARY KEY, device TEXT, data TEXT) WITHOUT ROWID");
    server.Offer("clientData", HomeServer::SHARED);
    server.Post("/clientData/backup", [&database](const Json& post) { return Keep(database, post); });
    server.Get("/clientData/restore", [&database](const Json& query) { return Find(database, query); });
});

}
