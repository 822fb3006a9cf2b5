// Web pages that the game links to: what performance points are (the ranking's "?" opens it), the privacy policy, and
// news. Their texts are in content/texts/, like the game's. Each has a title, then questions, each followed by its
// answers.
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "workshop/serve/home_server.h"

namespace turnsong {

static constexpr const char* PAGE = R"(<!DOCTYPE html>
<html lang="{0}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>{1}</title>
<style>
body {{ margin: 0; background: #2d2b5a linear-gradient(#2a1a3e, #514d94) fixed; color: #fff4dc; font: 600 18px/1.5 Quicksand, sans-serif }}
main {{ max-width: 34em; margin: auto; padding: 1.5em }}
h1, h2 {{ color: #ffd04b; line-height: 1.2 }}
p {{ margin: 0.6em 0; padding: 0.8em 1em; background: #514d94; border-radius: 0.8em }}
</style>
<main>
{2}</main>
</html>
)";

static std::string Page(const std::string& name, const std::string& asked) {
    const auto file = std::filesystem::canonical("/proc/self/exe").parent_path() / "content/texts" / (name + ".json");
    const Json texts = Json::parse(ReadFile(file));
    const std::string language = texts.front().contains(asked) ? asked : "en";
    const std::string title = texts.front().at(language);
    std::string body;
    for (const auto& [english, translations] : texts.items()) {
        const char* kind = body.empty() ? "h1" : english.ends_with('?') ? "h2" : "p";
        body += Format("<{0}>{1}</{0}>\n", kind, translations.at(language).get<std::string>());
    }
    return Format(PAGE, language, title, body);
}

// The game replaces the {} in the address with the player's language. Pages without that language are in English.
static void Offer(HomeServer& server, const std::string& name, const char* remoteValue) {
    server.web.Serve("/" + name, [name](const WebServer::Request& request) {
        const std::string language = request.query.substr(request.query.find('=') + 1);
        return WebServer::Reply{.headers = {{"Content-Type", "text/html; charset=utf-8"}}, .body = Page(name, language)};
    });
    server.remoteValues[remoteValue] = server.web.Address("/" + name + "?language={}");
}

static const HomeServer::Service pages([](HomeServer& server) {
    Offer(server, "points", "PPRANKINGHU");
    Offer(server, "privacy", "POLICYURL");
    Offer(server, "news", "NEWVGFUURL");
});

}
