#include "engine/base/json_tree.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/ads_banner_client.h"
#include "game/flow/banners/cloud_ads_banner_controller.h"
#include "game/flow/banners/gs_rest_api.h"
#include "game/services/cloud/application_client.h"
#include "game/services/remote/remote_config.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Banners : public testing::Test {
protected:
    Banners() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        GameConfig::IS_CALL_API_REQUEST = 1;
        server.offered = folder;
        Files(folder).Write("banners.json", R"([
            {"id": "a", "adsId": "home-banner"}, {"id": "b", "adsId": "home-banner", "imageUrl": "b.png"},
            {"id": "c", "adsId": "support"}, {"id": "d", "adsId": "home-banner"},
            {"id": "../e", "adsId": "home-banner"}, {"id": "f", "adsId": "Home-banner"}])");
        WritePng({2, 1, std::vector<std::uint8_t>(8, 255)}, folder / "b.png");
    }

    // Opens a screen with places for banners.
    CloudAdsBannerController& Open() {
        Object& screen = *stage.game.root.AddNew("screen");
        if (!RemoteConfig::ins) stage.game.root.AddNew("configuration")->Add<RemoteConfig>()->isLoad = true;
        auto& banners = *screen.Add<CloudAdsBannerController>();
        for (auto* place : {&banners.homeAdsBanner, &banners.supportAdsBanner, &banners.fullScreenAdsBanner}) {
            Object& one = *screen.AddNew("place");
            one.SetActive(false);
            one.Add<Label>();
            *place = one.Add<CloudAdsBannerItemController>();
        }
        banners.forceUpdateBanner = screen.AddNew("update")->Add<ForceUpdateCloudBannerItemController>();
        return banners;
    }
    int Asked(const std::string& path) const {
        return int(std::ranges::count(server.web.Requests(), path, &WebServer::Request::path));
    }
    bool Arrives(const std::string& path, int count) {
        return stage.RunUntil([&] { return Asked(path) == count; });
    }

    TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
    Stage stage{"", {.data = (server.ConfigurePlayer(folder), folder)}};
    AdsBannerStorage& kept = StorageRegistry::Instance().GetAdsBannerStorage();
};

std::string Ids(const std::vector<CloudAdsBanner>& banners) {
    std::string ids;
    for (const CloudAdsBanner& banner : banners) ids += banner.Id;
    return ids;
}

}

TEST(BannerText, IsWrittenWithEscapes) {
    const struct {
        const char *written, *meant;
    } cases[] = {{"plain", "plain"},        {R"(two\nlines)", "two\nlines"},
                 {R"(\"so\")", "\"so\""},   {R"(a\\b)", "a\\b"},
                 {R"(\x41\u00e9)", "Aé"},   {R"(\ud83d\ude00)", "😀"},
                 {R"(\101\0)", "A\0"},      {R"(end\)", "end"},
                 {R"(\cA\ca)", "\x01\x01"}, {R"(bad \q)", "none"},
                 {R"(bad \x4)", "none"},    {R"(bad \u12)", "none"},
                 {R"(bad \c)", "none"},     {"", ""}};
    for (const auto& [written, meant] : cases)
        EXPECT_STREQ(ResolveEscapes(written).value_or("none").c_str(), meant) << written;
    EXPECT_EQ(CloudAdsBanner::From({.id = "a", .adsId = "support", .text = R"(50\% \of)"})->Content, R"(50\% \of)");
}

TEST_F(Banners, LeadToTheGameThatTheirLinkNames) {
    const struct {
        const char *link, *package;
    } cases[] = {{"https://store/details?id=turnsong&hl=de", "turnsong"},
                 {"https://store/?hl=de&id=a%2Eb+c#x", "a.b c"},
                 {"https://store/?ID=turnsong", ""},
                 {"https://store/", ""},
                 {"https://store/?id=a&id=b", "a,b"},
                 {"", ""}};
    for (const auto& [link, package] : cases) EXPECT_EQ(CloudAdsBanner{.GameUrl = link}.GetGamePackageId(), package);
    EXPECT_FALSE(stage.Logged("no address"));
    EXPECT_EQ(CloudAdsBanner{.GameUrl = "details?id=turnsong"}.GetGamePackageId(), "");
    EXPECT_TRUE(stage.Logged("no address"));
}

TEST_F(Banners, OfThisGameCallWhatTheSceneListsInsteadOfOpeningTheLink) {
    auto& place = *stage.game.root.AddNew("place")->Add<CloudAdsBannerItemController>();
    place.Show({{.AdsId = BannerKind::HOME, .GameUrl = "https://store/?id=turnsong"}});
    place.OnClick();
    EXPECT_EQ(stage.app.device.openedLinks.size(), 1u);
    place.onMatchedGameClicked.calls = {{.target = &place, .operation = "SetEnabled", .argument = false}};
    place.OnClick();
    EXPECT_EQ(stage.app.device.openedLinks.size(), 1u);
    EXPECT_FALSE(place.IsEnabled());
}

TEST_F(Banners, ThatWereClickedComeLast) {
    kept.RecordBannerClick("a");
    CloudAdsBannerController& screen = Open();
    EXPECT_TRUE(stage.RunUntil([&] { return screen.homeAdsBanner->object->IsActive(); }));
    const CloudAdsBannerCollection all = kept.GetCachedBanners();
    EXPECT_EQ(Ids(GetBannersOfKind(all, BannerKind::HOME)), "bda") << "invalid ids and unknown kinds are left out";
    EXPECT_EQ(Ids(GetBannersOfKind(all, BannerKind::SUPPORT)), "c");
    EXPECT_FALSE(screen.fullScreenAdsBanner->object->IsActive());

    stage.clock.RunByHand(stage.clock.UtcNow() + std::chrono::hours(23));
    EXPECT_FALSE(kept.GetCachedBanners().Expired()) << "the service sends no date, so the time of the download counts";
    stage.clock.RunByHand(stage.clock.UtcNow() + std::chrono::hours(1));
    EXPECT_TRUE(kept.GetCachedBanners().Expired());
}

TEST_F(Banners, AFullScreenBannerCountsAsViewedEvenIfItIsSwitchedOff) {
    GameConfig::CLOUD_ADS_BANNER_FULL_ENABLE = 0;
    Files(folder).Write("banners.json", R"([{"id": "large", "adsId": "home-fullscreen"}])");
    const CloudAdsBannerController& screen = Open();
    EXPECT_TRUE(stage.RunUntil([&] { return !kept.GetBannerCounters().bannerCounters.empty(); }));
    EXPECT_FALSE(screen.fullScreenAdsBanner->object->IsActive());
}

TEST_F(Banners, AreCachedEvenIfTheScreenClosesBeforeTheyArrive) {
    CloudAdsBannerController& screen = Open();
    stage.Frame();
    screen.object->Destroy();
    EXPECT_TRUE(stage.RunUntil([&] { return !kept.GetCachedBanners().Expired(); }));
    EXPECT_TRUE(kept.GetBannerCounters().bannerCounters.empty()) << "nobody saw them";
}

TEST_F(Banners, KeepTheirCountsUntilTheServiceConfirmsThem) {
    kept.RecordBannerViews({"a", "a"});
    server.web.Serve("/adsBanners/events", {.status = 500});
    Open();
    ASSERT_TRUE(Arrives("/adsBanners/events", 1));
    EXPECT_TRUE(stage.RunUntil([&] { return stage.Logged("Submit banner events failed!"); }));
    EXPECT_FALSE(stage.Logged(stage.app.device.id)) << "the log doesn't contain the device's id";
    Open();
    stage.Run(1);
    EXPECT_EQ(Asked("/adsBanners/events"), 1) << "once a day";

    kept.RecordBannerClick("a");
    stage.clock.RunByHand(stage.clock.UtcNow() + std::chrono::hours(25));
    server.web.Serve("/adsBanners/events", {.body = R"({"success": true})"});
    Open();
    ASSERT_TRUE(Arrives("/adsBanners/events", 2));
    std::string sent;
    for (const WebServer::Request& request : server.web.Requests())
        if (request.path == "/adsBanners/events") sent = request.body;
    const Json first = Json::parse(sent)["bannerCounters"][0];
    EXPECT_EQ(first["viewed"], 4) << "the first two, and one for each time that the screen was opened since";
    EXPECT_EQ(first["clicked"], 1);
    EXPECT_TRUE(stage.RunUntil([&] { return stage.Logged("successfully!True"); }));
    for (const BannerCounter& left : kept.GetBannerCounters().bannerCounters) EXPECT_EQ(left.clicked, 0);
}

TEST_F(Banners, ReportSingleClicksAndViews) {
    auto& client = ApplicationClient::Get<AdsBannerClient>();
    client.SendBannerClicked({"a"});
    ASSERT_TRUE(Arrives("/adsBanners/click", 1));
    const Json click = Json::parse(server.web.Requests().back().body);
    EXPECT_EQ(
        click,
        (Json{{"bannerId", "a"}, {"gamePackageId", "turnsong"}, {"os", "android"}, {"bannerCounters", Json::array()}}));
    client.SendBannerViewed({"a,b"});
    ASSERT_TRUE(Arrives("/adsBanners/view", 1));
    EXPECT_EQ(Json::parse(server.web.Requests().back().body)["rawBannerIds"], "a,b");
}

// ---- pictures

class Pictures : public Banners {
protected:
    ImageLoader& loader = *[this] {
        Object& object = *stage.game.root.AddNew("picture");
        object.Add<Image>();
        return object.Add<ImageLoader>();
    }();
    std::string Serve(const char* path, int width, float delay = 0) {
        WritePng({width, 1, std::vector<std::uint8_t>(std::size_t(width) * 4, 255)}, folder / "served.png");
        server.web.Serve(path, {.body = ReadFile(folder / "served.png"), .delay = delay});
        return server.web.Address(path);
    }
    float Width() const { return loader.image->isVisible ? loader.image->picture->size.x : 0; }
};

TEST_F(Pictures, ALateOneDoesNotReplaceTheNext) {
    const std::string late = Serve("/late", 3, 0.3f), next = Serve("/next", 5);
    loader.LoadFromUrl(late, "", 0);
    stage.Frame();
    loader.LoadFromUrl(next, "", 0);
    EXPECT_TRUE(stage.RunUntil([&] { return Width() == 5; }));
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
    stage.Run(1);
    EXPECT_EQ(Width(), 5);
    loader.LoadFromUrl("", "", 0);
    EXPECT_FALSE(loader.object->IsActive());
}

TEST_F(Pictures, AreCachedIfTheyAreValid) {
    const std::string good = Serve("/good", 3);
    server.web.Serve("/bad", {.body = "<html>"});
    const std::string bad = server.web.Address("/bad");
    loader.LoadFromUrl(good, "kept/good", 72);
    EXPECT_TRUE(stage.RunUntil([&] { return Width() == 3; }));
    loader.LoadFromUrl(good, "kept/good", 72);
    EXPECT_TRUE(stage.RunUntil([&] { return Width() == 3; }));
    EXPECT_EQ(Asked("/good"), 1);
    loader.LoadFromUrl(good, "kept/good", 0);
    EXPECT_TRUE(Arrives("/good", 2)) << "with 0 hours, the cached file doesn't count";

    loader.LoadFromUrl(bad, "kept/bad", 72);
    EXPECT_TRUE(stage.RunUntil([&] { return !loader.object->IsActive(); }));
    EXPECT_FALSE(stage.app.files.Has("kept/bad"));
}

TEST_F(Pictures, CanBeShownInTwoPlaces) {
    loader.rawImage = stage.game.root.AddNew("second place")->Add<Image>();
    loader.LoadFromUrl(Serve("/good", 3), "", 0);
    EXPECT_TRUE(stage.RunUntil([&] { return Width() == 3; }));
    EXPECT_EQ(loader.rawImage->picture, loader.image->picture);
}

TEST_F(Pictures, HaveAPlaceholderWhenThereIsNone) {
    loader.standIn = stage.game.root.AddNew("volute");
    loader.LoadFromUrl(Serve("/good", 3), "", 0);
    EXPECT_FALSE(loader.standIn->IsActive());
    loader.LoadFromUrl("", "", 0);
    EXPECT_TRUE(loader.standIn->IsActive());
    loader.LoadFromUrl(server.web.Address("/missing"), "", 0);
    EXPECT_FALSE(loader.standIn->IsActive()) << "it may still come";
    EXPECT_TRUE(stage.RunUntil([&] { return loader.standIn->IsActive(); }));
}

// ---- the older services

TEST_F(Banners, OfTheOlderServiceAreRequestedWithoutLoggingItsKeys) {
    stage.app.files.Write("services.json", R"({"gameBackend": {"domain": "backend.invalid", "stage": "PREVIEW",
        "apiKey": "k3y", "credential": "XY", "credentialSecret": "s3cret", "backupServerUrl": "http://files"}})");
    const HttpRequest post = GSRestAPI::RequestFor("{}", "ads_master.json");
    EXPECT_EQ(post.method + " " + post.address, "POST https://k3y.PREVIEW.backend.invalid/callback/k3y/XY/s3cret");
    GameConfig::IS_USE_BACKUP_SERVER = 1;
    EXPECT_EQ(GSRestAPI::RequestFor("{}", "ads_master.json").address, "http://files/ads_master.json");
    EXPECT_EQ(GSRestAPI::RequestFor("{}", "").method, "POST");

    int failures = 0;
    PlayerDataStore::IsDebugMode = true; // debug mode logs the most
    GSHelper::RQGetSongData("x", {ForEver(), [&](bool isThere) { failures += !isThere; }});
    EXPECT_TRUE(stage.RunUntil([&] { return failures == 1; }));
    EXPECT_TRUE(stage.Logged("Error While Sending"));
    for (const char* secret : {"k3y", "s3cret"}) EXPECT_FALSE(stage.Logged(secret));
}

TEST_F(Banners, OfTheOlderServiceNeedAValidList) {
    GameConfig::IS_USE_BACKUP_SERVER = 1;
    const struct {
        const char* answer;
        int count; // -1 if there is no valid list
    } cases[] = {{R"({"list": [{"adsId": "x"}]})", 1},
                 {R"({"list": []})", 0},
                 {"{}", -1},
                 {"", -1},
                 {"No have function", -1},
                 {R"({"list": [], "error": "No have function get_banner_ads"})", -1},
                 {"[1]", -1},
                 {R"({"list": 5})", -1}};
    for (const auto& [answer, count] : cases) {
        server.web.Serve("/ads_master.json", {.body = answer});
        int told = -2;
        GSHelper::RQGetAdsData("turnsong.Android", "x",
                               {ForEver(), [&](const BannerDataList* all) { told = all ? int(all->list.size()) : -1; }});
        EXPECT_TRUE(stage.RunUntil([&] { return told != -2; }));
        EXPECT_EQ(told, count) << answer;
    }
}

}
