// Stores messages from players to the developers, and the e-mail addresses of players who want news.
#include "engine/base/text.h"
#include "workshop/serve/home_server.h"
#include <iostream>

namespace turnsong {

namespace {

constexpr std::size_t MAX_LETTERS = 2000;

// Leaves out characters that could move the terminal's cursor or hide text.
std::string ForTerminal(const std::string& text) {
    std::string shown;
    for (const char32_t c : FromUtf8(text)) {
        const bool isControl = c < ' ' || (c >= 0x7F && c < 0xA0);
        const bool turnsLine = (c >= 0x200E && c < 0x2010) || (c >= 0x2028 && c < 0x202F) || (c >= 0x2066 && c < 0x206A);
        if (c == '\n') shown += "\n      ";
        else if (!isControl && !turnsLine) shown += ToUtf8({&c, 1});
    }
    return shown;
}

Json Refuse(const char* reason) { return {{"success", false}, {"message", reason}}; }

// The player sees the reason of a refusal, translated if the game has a translation.
Json TakeMessage(Database& database, const Json& post) {
    const Json& message = post.at("feedback");
    const std::string content = message.at("content"), email = message.at("email");
    if (Trim(content).empty()) return Refuse("Please input your feedback!");
    if (FromUtf8(content).size() > MAX_LETTERS) return Refuse("Your message is too long. 2,000 letters have room.");
    const int type = message.at("type");
    const Json kept =
        database.Run("INSERT INTO messages (player, type, package, email, content) VALUES (?, ?, ?, ?, ?) RETURNING id",
                     {message.at("userId"), type, message.at("gamePackageId"), email, content});
    const char* kind = type == 1 ? "A fault" : type == 2 ? "An idea" : "A message";
    std::cout << "  " << kind << " from " << ForTerminal(email) << ":\n      " << ForTerminal(content) << std::endl;
    return {{"success", true}, {"id", std::to_string(kept[0]["id"].get<std::int64_t>())}};
}

Json TakeAddress(Database& database, const Json& post) {
    const std::string email = post.at("email");
    const std::size_t at = email.find('@');
    if (at == 0 || at == email.npos || email.size() > 254) return {{"success", false}, {"subscribed", false}};
    database.Run("INSERT OR REPLACE INTO followers VALUES (?, ?, ?)",
                 {post.at("deviceId"), post.at("gamePackageId"), email});
    return {{"success", true}, {"subscribed", true}};
}

std::string AddressOf(Database& database, const Json& asked) {
    const Json found = database.Run("SELECT email FROM followers WHERE device = ? AND package = ?",
                                    {asked.at("deviceId"), asked.at("gamePackageId")});
    return found.empty() ? "" : found[0]["email"];
}

// Deletes the address of a player who wants no more news.
Json ForgetAddress(Database& database, const Json& post) {
    database.Run("DELETE FROM followers WHERE device = ? AND package = ?",
                 {post.at("deviceId"), post.at("gamePackageId")});
    return {{"success", true}};
}

const HomeServer::Service support([](HomeServer& server) {
    Database& database = server.database;
    database.Run("CREATE TABLE IF NOT EXISTS messages (id INTEGER PRIMARY KEY, at TEXT DEFAULT CURRENT_TIMESTAMP, "
                 "player TEXT, type INTEGER, package TEXT, email TEXT, content TEXT)");
    database.Run("CREATE TABLE IF NOT EXISTS followers (device TEXT, package TEXT, email TEXT, "
                 "PRIMARY KEY (device, package)) WITHOUT ROWID");
    server.Offer("supporter", "supporter");
    server.Post("/supporter/feedback", [&database](const Json& post) { return TakeMessage(database, post); });
    server.Post("/supporter/follow-us", [&database](const Json& post) { return TakeAddress(database, post); });
    server.Post("/supporter/subscribe",
                [&database](const Json& post) { return Json{{"success", !AddressOf(database, post).empty()}}; });
    server.Post("/supporter/unsubscribe", [&database](const Json& post) { return ForgetAddress(database, post); });
    server.Get("/supporter/user-information", [&database](const Json& query) {
        const std::string email = AddressOf(database, query);
        return Json{{"email", email}, {"subscribed", !email.empty()}};
    });
});

}

}
