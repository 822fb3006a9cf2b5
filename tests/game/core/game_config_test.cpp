#include "game/core/game_config.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

TEST(GameConfig, HasShortAndUniqueRemoteKeys) {
    std::set<std::string_view> keys;
    for (const auto& field : GameConfig::Fields()) {
        if (field.remoteKey.empty()) continue;
        EXPECT_LE(field.remoteKey.size(), 12u) << field.name;
        EXPECT_TRUE(keys.insert(field.remoteKey).second) << field.name;
    }
    EXPECT_EQ(GameConfig::Fields()[0].name, "LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY")
        << "it must be first, as it decides how the others are loaded";
}

TEST(GameConfig, HasNeitherAddressesNorKeysBuiltIn) {
    EXPECT_TRUE(GameConfig::LIST_KEYS.empty() && GameConfig::LIST_SECRETS.empty());
    for (const auto& field : GameConfig::Fields())
        if (auto text = std::get_if<std::string*>(&field.value))
            EXPECT_EQ((*text)->find("://"), std::string::npos) << field.name;
    EXPECT_EQ(GameConfig::NOTE_CLOUD_URL, "");
    EXPECT_EQ(GameConfig::GAME_URL(), "");
}

TEST(GameConfig, GoesBackToItsDefaults) {
    GameConfig::MAX_HEALTH = 1;
    GameConfig::LIST_COIN_BOOST_RATE_BY_ADS = {};
    GameConfig::mainColor = {};
    GameConfig::Reset();
    EXPECT_EQ(GameConfig::MAX_HEALTH, 30);
    EXPECT_EQ(GameConfig::LIST_COIN_BOOST_RATE_BY_ADS.size(), 13u);
    EXPECT_FLOAT_EQ(GameConfig::brighterColor.b, 1.4313725f) << "colours may be brighter than white";
}

}
