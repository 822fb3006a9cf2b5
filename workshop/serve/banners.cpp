// Offers banners, and prints how often they are seen and tapped.
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "workshop/serve/home_server.h"
#include <iostream>

namespace turnsong {

namespace {

// banners.json names pictures in its own folder. The game gets their addresses on this server instead.
Json ReadBanners(const HomeServer& server) {
    Json banners = Json::parse(ReadFile(server.offered / "banners.json"));
    for (Json& banner : banners)
        for (const char* key : {"imageUrl", "bgUrl"})
            if (const std::string name = banner.value(key, ""); !name.empty() && name.find("://") == name.npos)
                banner[key] = server.web.Address("/" + name);
    return {{"banners", banners}};
}

// Prints the name as JSON, so that no control characters reach the terminal. The name may even be invalid UTF-8.
void Tell(const Json& banner, const std::string& what) {
    const std::string name = banner.dump(-1, ' ', true, Json::error_handler_t::replace);
    std::cout << "  banner " << name << ": " << what << std::endl;
}

Json TakeCounts(const Json& request) {
    for (const Json& count : request.at("bannerCounters"))
        Tell(count.at("bannerId"),
             Format("seen {}, tapped {}", count.at("viewed").get<int>(), count.at("clicked").get<int>()));
    return {{"success", true}};
}

Json Today() {
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(std::chrono::system_clock::now()));
    return {{"year", int(today.year())}, {"month", unsigned(today.month())}, {"day", unsigned(today.day())}};
}

const HomeServer::Service banners([](HomeServer& server) {
    server.Offer("adsBanners", HomeServer::SHARED);
    server.Get("/adsBanners", [&server](const Json&) { return ReadBanners(server); });
    server.Post("/adsBanners/events", TakeCounts);
    server.Post("/adsBanners/click", [](const Json& request) {
        Tell(request.at("bannerId"), "tapped");
        return Json{{"success", true}};
    });
    server.Post("/adsBanners/view", [](const Json& request) {
        Tell(request.at("rawBannerIds"), "seen");
        return Json{{"success", true}};
    });

    // Services for an older kind of banners. Their list, ads_master.json, is offered like other files.
    server.services["gameBackend"] = {{"backupServerUrl", server.web.Address()}};
    server.remoteValues["ISUSEBSER"] = 1;
    server.services["time"] = {{"address", server.web.Address()}};
    server.web.Serve("/api/Time/current/zone", [](const WebServer::Request&) {
        return WebServer::Reply{.headers = {{"Content-Type", "application/json"}}, .body = Today().dump()};
    });
    server.services["hits"] = {{"address", server.web.Address("/hit?")}};
    server.web.Serve("/hit", [](const WebServer::Request& request) {
        Tell(request.query, "tapped");
        return WebServer::Reply{};
    });
});

}

}
