// The leaderboards of best scores and of performance points.
#include "engine/base/text.h"
#include "workshop/serve/home_server.h"

namespace turnsong {

namespace {

constexpr int ROWS = 100;                // number of rows that a request gets by default
constexpr double HIGHEST_SCORE = 0x1p31; // the game's scores fit into 32 bits

// An entry of a leaderboard. `holder` is a player or, on the list of a player's own songs, a song.
struct Place {
    std::string board, holder, userKey;
    double value;
    int maxRank = 0; // ranks that the board keeps; 0 for all
};

double ReadScore(const Json& value) {
    const double score = value.get<double>();
    if (score < 0 || score > HIGHEST_SCORE) throw std::invalid_argument("this is no score");
    return score;
}

std::string ModeBoard(const std::string& package, const std::string& mode) { return "mode " + package + " " + mode; }

// Replaces the holder's value only with a better one. Of equal values, the older one ranks higher. An equal value of the
// same holder only renews the key, because the player may have another name or picture now.
void Enter(Database& database, const Place& place) {
    database.Run("INSERT OR REPLACE INTO places (board, holder, userKey, value) SELECT ?1, ?2, ?3, ?4 "
                 "WHERE NOT EXISTS (SELECT 1 FROM places WHERE board = ?1 AND holder = ?2 AND value >= ?4)",
                 {place.board, place.holder, place.userKey, place.value});
    database.Run("UPDATE places SET userKey = ?3 WHERE board = ?1 AND holder = ?2 AND value = ?4",
                 {place.board, place.holder, place.userKey, place.value});
    if (place.maxRank > 0)
        database.Run("DELETE FROM places WHERE board = ?1 AND id NOT IN "
                     "(SELECT id FROM places WHERE board = ?1 ORDER BY value DESC, id LIMIT ?2)",
                     {place.board, place.maxRank});
}

// The entries from the first to the last rank, counted from 1.
Json Places(Database& database, const std::string& board, int first, int last) {
    Json rows = database.Run("SELECT holder, userKey AS playerId, value AS score FROM places WHERE board = ? "
                             "ORDER BY value DESC, id LIMIT ? OFFSET ?",
                             {board, last - first + 1, first - 1});
    for (Json& row : rows) row["index"] = first++;
    return rows;
}

// Removes the holders, because the user keys contain them, too.
Json Shown(Json places) {
    for (Json& place : places) place.erase("holder");
    return places;
}

int RankOf(Database& database, const std::string& board, const std::string& holder) {
    const Json found =
        database.Run("SELECT rank FROM (SELECT holder, row_number() OVER (ORDER BY value DESC, id) AS rank "
                     "FROM places WHERE board = ?) WHERE holder = ?",
                     {board, holder});
    return found.empty() ? 0 : found[0]["rank"].get<int>();
}

Json ReadBoard(Database& database, const Json& query) {
    const std::string board = query.at("leaderboardKey"), asker = query.value("deviceId", "");
    const int rank = RankOf(database, board, asker), first = std::max(1, rank - ReadWholeNumber(query, "before", 0));
    return {{"board", Shown(Places(database, board, 1, ReadWholeNumber(query, "top", ROWS)))},
            {"playerPosition", rank > 0 ? Shown(Places(database, board, first, rank)) : Json::array()}};
}

Json PostPlace(Database& database, const Json& post) {
    const Place place{post.at("leaderboardKey"), post.at("deviceId"), post.at("userKey"), ReadScore(post.at("value")),
                      post.value("maxRank", 0)};
    if (!place.userKey.starts_with(place.holder + "_")) throw std::invalid_argument("the key is somebody else's");
    Enter(database, place);
    return {{"board", Shown(Places(database, place.board, 1, ROWS))}};
}

// ---- leaderboards of a game mode

// The game sends scores of a game mode without the player's picture, so it is taken from their last entry on another
// board.
std::string PictureOf(Database& database, const std::string& player) {
    const std::string start = player + "_";
    const Json newest =
        database.Run("SELECT userKey FROM places WHERE holder = ?1 AND substr(userKey, 1, length(?2)) = ?2 "
                     "ORDER BY id DESC LIMIT 1",
                     {player, start});
    if (newest.empty()) return "";
    const std::string key = newest[0]["userKey"];
    const std::size_t end = key.find('_', start.size());
    return end == key.npos ? "" : key.substr(end + 1);
}

Json TopPlayers(Database& database, const std::string& package, const std::string& mode) {
    Json players = Places(database, ModeBoard(package, mode), 1, ROWS);
    for (Json& player : players) {
        const std::string id = player["holder"];
        player = {{"name", player["playerId"]},
                  {"playerId", id},
                  {"gamePackageId", package},
                  {"avatarId", PictureOf(database, id)},
                  {"score", player["score"]}};
    }
    return {{"topPlayers", players}};
}

Json PostModeScore(Database& database, const Json& post) {
    const Json& player = post.at("player");
    const std::string package = player.at("gamePackageId"), mode = post.at("gameModeName");
    Enter(database, {ModeBoard(package, mode), player.at("playerId"), player.at("name"), ReadScore(post.at("score"))});
    Json answer = TopPlayers(database, package, mode);
    answer["gameMode"] = post.value("gameMode", 0);
    return answer;
}

const HomeServer::Service boards([](HomeServer& server) {
    Database& database = server.database;
    database.Run("CREATE TABLE IF NOT EXISTS places (id INTEGER PRIMARY KEY AUTOINCREMENT, board TEXT, holder TEXT, "
                 "userKey TEXT, value REAL, UNIQUE (board, holder))");
    database.Run("CREATE INDEX IF NOT EXISTS placesOfHolders ON places (holder)");
    // Earlier versions accepted any number.
    database.Run("DELETE FROM places WHERE value NOT BETWEEN 0 AND ?", {HIGHEST_SCORE});
    server.remoteValues["PPRANKINGE"] = 1;

    server.Offer("leaderboard", HomeServer::SHARED);
    server.Get("/leaderboard/", [&database](const Json& query) {
        return TopPlayers(database, query.at("gamePackageId"), query.at("gameModeName"));
    });
    server.Post("/leaderboard/player", [&database](const Json& post) { return PostModeScore(database, post); });

    server.Offer("songLeaderboard", "songLeaderboard");
    server.Get("/songLeaderboard/leaderboard", [&database](const Json& query) { return ReadBoard(database, query); });
    server.Post("/songLeaderboard/leaderboard", [&database](const Json& post) { return PostPlace(database, post); });
});

}

}
