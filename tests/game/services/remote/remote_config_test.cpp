#include "game/services/remote/feature_flag.h"
#include "game/services/remote/remote_config.h"
#include "game/services/remote/tester_switches.h"
#include "tests/support/player/player_in_game.h"
#include <fstream>
#include <set>

namespace turnsong {

class RemoteValues : public PlayerInGame {
protected:
    void Deliver(const std::string& json) {
        std::ofstream(folder / "values.json") << json;
        analytics.LoadValues(folder / "values.json");
    }
    RemoteConfig& Begin() {
        RemoteConfig& config = *game.root.AddNew("config")->Add<RemoteConfig>();
        config.onRemoteConfigLoad.Add(ForEver(), [this] { ++loads; });
        return config;
    }

    int loads = 0;
};

TEST_F(RemoteValues, FillTheConfigurationOnceTheyArrive) {
    std::map<std::string_view, std::function<bool()>> isChanged;
    for (const auto& field : GameConfig::Fields())
        isChanged[field.name] = std::visit(
            [](auto* value) -> std::function<bool()> { return [value, was = *value] { return *value != was; }; },
            field.value);

    RemoteConfig& config = Begin();
    game.Frame(0.1);
    EXPECT_FALSE(config.isLoad);
    EXPECT_EQ(loads, 0);

    Deliver(R"({"MAXPPRHE": 4.5})");
    game.Frame(0.1);
    game.Frame(0.1);
    EXPECT_TRUE(config.isLoad);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(GameConfig::MAX_PP_RATIO_HELL, 4.5f);
    for (const auto& [name, test] : isChanged) EXPECT_EQ(test(), name == "MAX_PP_RATIO_HELL") << name;
}

TEST_F(RemoteValues, AreKeptForAStartWithoutThem) {
    Deliver(R"({"NATUSONG": "-3", "NEWVGURL": "there", "maColor": "#FF000080", "LCOINBRBA": "1.5,2,3"})");
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, -3);

    analytics = Analytics();
    GameConfig::Reset();
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, -3);
    EXPECT_EQ(GameConfig::NEW_VERSION_GAME_URL, "there");
    EXPECT_NEAR(GameConfig::mainColor.a, 0.5, 0.01);
    EXPECT_EQ(GameConfig::LIST_COIN_BOOST_RATE_BY_ADS, (std::vector<float>{1.5f, 2, 3}));
}

// One of the default texts contains braces, and was once mistaken for a JSON object with overrides.
TEST_F(RemoteValues, KeepTheirDefaultsAfterAnEmptyDelivery) {
    Deliver("{}");
    for (int start = 0; start < 2; ++start) {
        RemoteConfig::LoadNewConfig();
        EXPECT_EQ(settings.GetText("MULTI_CONFIG", "none"), "");
    }
    EXPECT_EQ(GameConfig::MAX_PP_RATIO_HELL, 3);
    EXPECT_TRUE(GameConfig::NEW_VERSION_GAME_DIALOG_MESSAGE.starts_with("We have"));
}

TEST_F(RemoteValues, ThatAreNoLongerDeliveredStayOnlyIfConfigured) {
    settings.SetText("k", "5");
    EXPECT_EQ(RemoteConfig::GetRemoteInt("k", 7), 5) << "nothing has arrived yet";
    Deliver("{}");
    GameConfig::LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY = 1;
    EXPECT_EQ(RemoteConfig::GetRemoteInt("k", 7), 5);
    GameConfig::LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY = 0;
    EXPECT_EQ(RemoteConfig::GetRemoteInt("k", 7), 7);
    EXPECT_EQ(settings.GetText("k", "none"), "");
}

TEST_F(RemoteValues, GiveWayToOverrides) {
    Deliver(R"({"k": "9", "MULTI_CONFIG": "{\"k\": 3.0, \"on\": true, \"none\": null}"})");
    EXPECT_EQ(RemoteConfig::GetRemoteInt("k", 7), 3);
    EXPECT_EQ(settings.GetText("k"), "9");
    EXPECT_EQ(RemoteConfig::GetRemoteString("on"), "True");
    EXPECT_EQ(RemoteConfig::GetRemoteInt("none", 7), 7);
    for (const char* broken : {"none", "{\"k\": ", "[{}]"}) {
        analytics.SetValue("MULTI_CONFIG", broken);
        EXPECT_EQ(RemoteConfig::GetRemoteInt("k", 7), 9) << broken;
    }
}

TEST_F(RemoteValues, ThatAreBrokenLeaveTheDefault) {
    Deliver(
        R"({"i": "12.5", "big": "3000000000", "f": "abc", "c": "#12", "LCOINBRBA": "1,,2",
               "ADJLATIMED": "{"})");
    EXPECT_EQ(RemoteConfig::GetRemoteInt("i", 7), 7);
    EXPECT_EQ(RemoteConfig::GetRemoteInt("big", 7), 7);
    EXPECT_EQ(RemoteConfig::GetRemoteFloat("f", 1.5f), 1.5f);
    EXPECT_EQ(RemoteConfig::GetRemoteColor("c", Color{0, 1, 0, 1}), (Color{0, 1, 0, 1}));
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::LIST_COIN_BOOST_RATE_BY_ADS.size(), 13u);
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_TIME, 0);
    EXPECT_EQ(RemoteConfig::GetRemoteString("thirteen-long", "x"), "x");
    EXPECT_TRUE(log.Has("KEY IS NOT ALLOW"));
}

TEST_F(RemoteValues, KnowTheLatencyOfThisDevice) {
    device.model = "Phone 3";
    Deliver(R"({"DLATENCYT": "20", "ADJLATIMED": "{\"Phone 3\": 0.25}", "ADJLABTIMED": "{\"Phone 4\": 1}"})");
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_TIME, 0.25f);
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME, 400);
    analytics.SetValue("ADJLATIMED", R"({"Phone 3": "none"})");
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_TIME, 0);
}

TEST_F(RemoteValues, AreReplacedByTheSwitchesOfATester) {
    Deliver(R"({"SONGDTURL": "https://songs.example", "NATUSONG": "7"})");
    TesterSwitches::CatalogueAddress.Set("https://test.example");
    TesterSwitches::UsesRemoteValues.Set(false);
    for (int start = 0; start < 2; ++start) {
        GameConfig::Reset();
        RemoteConfig::LoadNewConfig();
        EXPECT_EQ(GameConfig::SONG_DATA_URL, "https://test.example");
        EXPECT_NE(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 7);
    }
    TesterSwitches::CatalogueAddress.Set("");
    TesterSwitches::UsesRemoteValues.Set(true);
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::SONG_DATA_URL, "https://songs.example");
    EXPECT_EQ(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 7);
}

TEST_F(RemoteValues, HaveOneComponentOnly) {
    RemoteConfig& first = Begin();
    Object& second = *game.root.AddNew("second");
    second.Add<RemoteConfig>();
    EXPECT_TRUE(second.IsGone());
    EXPECT_EQ(RemoteConfig::ins, &first);
}

TEST_F(RemoteValues, ShipWithCloudCallsSwitchedOff) {
    analytics.LoadValues("content/remote_values.json");
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::IS_CALL_API_REQUEST, 0);
    EXPECT_TRUE(std::ranges::none_of(log.lines, [](const Log::Line& line) { return line.level == Log::Error; }));
}

TEST(FeatureFlag, HasAKeyOfItsOwn) {
    std::set<std::string> keys;
    for (int value = 0; value <= 2001; ++value) {
        const std::string key = CommonExtensions::GetDescription(FeatureFlag(value));
        EXPECT_LE(key.size(), 12u);
        if (!key.empty()) EXPECT_TRUE(keys.insert(key).second) << key;
    }
}

}
