#include "game/core/game_config.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"
#include "game/services/cloud/extended_request.h"
#include "game/services/cloud/geo_country.h"
#include "game/services/cloud/network_connection_status.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

struct Greeting : ExtendedRequest {
    std::string text;

    FIELDS(Greeting, ExtendedRequest, text)
};
REGISTER(Greeting)

struct IGreeter {
    virtual ~IGreeter() = default;
    // Sends a request. The returned text stays empty until a callback runs, then says which one and what the answer
    // was.
    virtual std::shared_ptr<std::string> Ask(bool posts, const std::string& url) = 0;
};

class Greeter : public ServiceClient, public IGreeter {
public:
    using ServiceClient::ServiceClient;

    std::shared_ptr<std::string> Ask(bool posts, const std::string& url) override {
        Greeting greeting;
        greeting.text = "ơ";
        auto told = std::make_shared<std::string>();
        SendRequest<Greeting>(posts ? httpClient->Post(url, greeting, {{"content-type", "text/plain"}, {"token", "t"}})
                                    : httpClient->Get(url, {{"token", "t"}}, HttpPairs{{"a", "b c"}, {"d", "&"}}),
                              {ForEver(), [told](const Greeting& answer) { *told += "answered " + answer.text; }},
                              {ForEver(), [told] { *told += "failed"; }});
        return told;
    }
};
SERVICE_CLIENT(IGreeter, Greeter)

class Services : public testing::Test {
protected:
    Services() { GameConfig::Reset(); }

    WebServer server;
    Stage stage;
};

}

TEST_F(Services, EndEachCallWithExactlyOneCallback) {
    server.Serve("/good", {.body = R"({"text": "hello", "more": 1})"});
    server.Serve("/error", {.status = 500, .body = R"({"text": "hello"})"});
    server.Serve("/empty", {.body = ""});
    server.Serve("/broken", {.body = "<html>"});
    const struct {
        std::string url, told;
    } cases[] = {{server.Address("/good"), "answered hello"},
                 {server.Address("/error"), "failed"},
                 {server.Address("/empty"), "failed"},
                 {server.Address("/broken"), "failed"},
                 {"http://127.0.0.1:1/", "failed"}};
    for (const auto& c : cases)
        for (const bool posts : {false, true}) {
            const auto told = ApplicationClient::Get<IGreeter>().Ask(posts, c.url);
            stage.RunUntil([&] { return !told->empty(); });
            stage.Run(0.2);
            EXPECT_EQ(*told, c.told) << c.url;
        }
    const auto get = server.Requests()[0], post = server.Requests()[1];
    EXPECT_EQ(get.query, "a=b%20c&d=%26");
    EXPECT_EQ(post.Header("Content-Type") + post.Header("content-type"), "application/json");
    EXPECT_EQ(post.Header("token"), "t");
    EXPECT_NE(post.body.find(R"("text": "ơ")"), post.body.npos) << post.body;
    EXPECT_NE(post.body.find(stage.app.device.id), post.body.npos);
}

TEST_F(Services, ThatAreSwitchedOffFailWithoutARequest) {
    GameConfig::IS_CALL_API_REQUEST = 0;
    const auto told = ApplicationClient::Get<IGreeter>().Ask(false, server.Address("/"));
    EXPECT_EQ(*told, "") << "no callback may run before the call returns";
    stage.Run(0.1);
    EXPECT_EQ(*told, "failed");
    EXPECT_TRUE(server.Requests().empty());
}

TEST_F(Services, TellWhetherThereIsANetwork) {
    bool isThere = false;
    server.Serve("/", [&](const WebServer::Request&) { return WebServer::Reply{.status = isThere ? 200 : 503}; });
    auto& network = *stage.game.root.AddNew("network")->Add<NetworkConnectionStatus>();
    network.checkNetworkTime = 1;
    network.checkNetworkCount = 2;
    network.SetActive(true);
    stage.Run(5);
    EXPECT_TRUE(server.Requests().empty()) << "without an address, no requests are sent";

    network.checkNetworkURL = server.Address("/");
    EXPECT_TRUE(stage.RunUntil([&] { return !network.isConnected; }));
    stage.Run(5);
    EXPECT_EQ(server.Requests().size(), 2u) << "after the last failure, no more requests are sent";
    isThere = true;
    network.SetActive(true);
    EXPECT_TRUE(stage.RunUntil([&] { return network.isConnected; }));
}

TEST(Country, ComesFromTheServiceInServicesJson) {
    GameConfig::Reset();
    const TemporaryFolder folder;
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    HomeServer server(folder / "home.db");
    server.ConfigurePlayer(folder);
    Stage stage("", {.data = folder});
    std::string told;
    const Callback<bool, std::string> tell{ForEver(), [&](bool isKnown, const std::string& code) {
                                               told += (isKnown ? "known " : "unknown ") + code + ";";
                                           }};
    const auto ask = [&] {
        told = "";
        GeoCountry::GetCurrentGeoCountry(tell);
        EXPECT_TRUE(stage.RunUntil([&] { return !told.empty(); }));
        return told;
    };
    EXPECT_EQ(ask(), "known DE;");
    for (const char* answer : {"<html>", R"({"status": "fail"})", ""}) {
        server.web.Serve("/json", {.body = answer});
        EXPECT_EQ(ask(), "unknown ;") << answer;
    }
    stage.app.files.Write("services.json", "{");
    EXPECT_EQ(ask(), "unknown ;");
    EXPECT_EQ(CloudService::Find("country").address, "");
}

}
