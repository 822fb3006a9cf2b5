// Tests of BannerAds, the older kind of banners.
#include "engine/base/json_tree.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/banners/banner_ads.h"
#include "game/services/remote/remote_config.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class OlderBanners : public testing::Test {
protected:
    OlderBanners() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        GameConfig::IS_CALL_API_REQUEST = GameConfig::USE_CLASSIC_ADS_BANNER = GameConfig::IS_USE_BACKUP_SERVER = 1;
        stage.game.root.AddNew("configuration")->Add<RemoteConfig>()->isLoad = true;
        Offer({});
    }

    void Offer(const Json& list) { server.web.Serve("/ads_master.json", {.body = Json{{"list", list}}.dump()}); }

    BannerAds& Place(const std::string& id) {
        Object& object = *stage.game.root.AddNew("place");
        Object& panel = *object.AddNew("panel");
        panel.SetActive(false);
        auto& place = *object.Add<BannerAds>();
        place.id = id;
        place.gShow = &panel;
        place.text = panel.Add<Label>();
        return place;
    }
    // Adds a place for a banner and returns the text that it shows once the list is loaded; "" if it stays hidden.
    std::string Shown(const std::string& id) {
        const BannerAds& place = Place(id);
        stage.RunUntil([] { return BannerMemory::Instance().listBanner.has_value(); });
        stage.Frame();
        return place.gShow->IsActive() ? place.text->text : "";
    }

    TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
    Stage stage{"", {.data = (server.ConfigurePlayer(folder), folder)}};
};

}

TEST_F(OlderBanners, FindTheirPlace) {
    Offer({{{"gameId", "Android"}, {"adsId", "home"}, {"text", "for all"}},
           {{"gameId", "turnsong.Android"}, {"adsId", "home"}, {"text", "for this game"}},
           {{"gameId", "Android"}, {"adsId", "other"}, {"text", "other"}},
           {{"gameId", "android"}, {"adsId", "small"}, {"text", "small letters"}},
           {{"gameId", "Android"}, {"adsId", "week"}, {"week", "Marl"}, {"text", "after Marl"}}});
    const struct {
        const char *place, *text;
    } cases[] = {
        {"home", "for this game"}, {"other", "other"}, {"RESULT-marl", "after Marl"}, {"small", ""}, {"none", ""}};
    for (const auto& [place, text] : cases) EXPECT_EQ(Shown(place), text) << place;
}

TEST_F(OlderBanners, LeaveTheirPlaceAsItIsIfThereAreNone) {
    const BannerAds& place = Place("home");
    place.gShow->SetActive(true);
    stage.RunUntil([] { return BannerMemory::Instance().listBanner.has_value(); });
    stage.Frame();
    EXPECT_TRUE(place.gShow->IsActive());
}

TEST_F(OlderBanners, CoverTheScreenOncePerStartOfTheGame) {
    Offer({{{"gameId", "Android"}, {"adsId", "home-fullscreen"}, {"text", "large"}}});
    EXPECT_EQ(Shown("home-fullscreen"), "large");
    EXPECT_EQ(Shown("home-fullscreen"), "");
}

TEST_F(OlderBanners, AreRequestedOnlyIfTheyAreSwitchedOn) {
    Place("home").isLoadFromServer = false;
    stage.Run(0.5);
    EXPECT_TRUE(server.web.Requests().empty());

    GameConfig::USE_CLASSIC_ADS_BANNER = 0;
    Place("home");
    stage.Run(0.5);
    EXPECT_TRUE(server.web.Requests().empty());

    GameConfig::USE_CLASSIC_ADS_BANNER = -1;
    GameConfig::IS_GET_BANNER_FROM_CONFIG_SERVICE = 1;
    stage.app.analytics.SetValue("banner", R"({"list": [{"gameId": "Android", "adsId": "home", "text": "a value"}]})");
    EXPECT_EQ(Shown("home"), "a value");
    EXPECT_TRUE(server.web.Requests().empty());
}

TEST_F(OlderBanners, CountAClickByPlaceAndDay) {
    BannerAds& place = Place("result-Mistress Pendle");
    stage.RunUntil([] { return BannerMemory::Instance().listBanner.has_value(); });
    const struct {
        WebServer::Reply day;
        const char* key; // null if the click can't be counted
    } cases[] = {{{.body = R"({"year": 2027, "month": 3, "day": 7, "hour": 1})"}, "result-Mistress%20Pendle-2027-3-7"},
                 {{.status = 500}, "result-Mistress%20Pendle-2026-6-15"},
                 {{.body = "soon"}, nullptr}};
    for (const auto& [day, key] : cases) {
        server.web.Serve("/api/Time/current/zone", day);
        const std::size_t before = server.web.Requests().size();
        place.OnClick();
        stage.RunUntil([&] { return server.web.Requests().size() == before + 2; }, key ? 30 : 1);
        EXPECT_EQ(server.web.Requests().back().path, key ? "/hit" : "/api/Time/current/zone");
        if (key) EXPECT_EQ(server.web.Requests().back().query, key);
    }
    EXPECT_EQ(stage.app.analytics.events.back().name, "BannerAds:Click-result-Mistress Pendle");
}

}
