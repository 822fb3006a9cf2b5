// Reports the country in this machine's language setting: DE for "de_DE.UTF-8".
#include "workshop/serve/home_server.h"
#include <cstdlib>

namespace turnsong {

static std::string Country() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        const std::string locale = value ? value : "";
        if (locale.empty()) continue;
        const std::size_t line = locale.find('_');
        return line == locale.npos ? "" : locale.substr(line + 1, 2);
    }
    return "";
}

static const HomeServer::Service country([](HomeServer& server) {
    const std::string code = Country();
    const Json answer{{"status", code.empty() ? "fail" : "success"}, {"countryCode", code}};
    server.web.Serve("/json", {.headers = {{"Content-Type", "application/json"}}, .body = answer.dump()});
    server.services["country"] = {{"address", server.web.Address("/json")}};
    server.services["network"] = server.services["country"]; // any answer shows that there is a network
});

}
