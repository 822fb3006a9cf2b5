#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/progression/record/player_pp_system.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(PlayerPPSystem, PointsFollowTheSongTheComboAndTheAccuracy) {
    EXPECT_EQ(PlayerPPSystem::CalculateMaxPP(120, 2, 0.5f, 0), 90);
    PlayerPPSystem run;
    run.totalNotes = 200;
    run.maxCombo = 100;
    EXPECT_EQ(run.CalculatePlayerPP(95, 90), 43);
    EXPECT_EQ(PlayerPPSystem().CalculatePlayerPP(95, 90), 0);
}

TEST(PlayerPPSystem, KeepsTheBestOfEachSong) {
    App app({.hasWindow = false, .sound = {.isSilent = true}});
    GameConfig::Reset();
    EXPECT_TRUE(PlayerPPSystem::UpdateBestPP("a", 50));
    EXPECT_TRUE(PlayerPPSystem::UpdateBestPP("b", 100));
    EXPECT_FALSE(PlayerPPSystem::UpdateBestPP("a", 40));
    EXPECT_FALSE(PlayerPPSystem::UpdateBestPP("c", 0));
    EXPECT_EQ(PlayerPPSystem::CalculateTotalPP(), 100 + 48);

    for (int i = 0; i < 30; ++i) PlayerPPSystem::UpdateBestPP("song " + std::to_string(i), 60 + i);
    const auto list = PlayerPPSystem::LoadPPList().listPlayerPP;
    EXPECT_EQ(int(list.size()), GameConfig::TOP_PP_EACH_PLAYER);
    EXPECT_EQ(list.front().pp, 100);
    EXPECT_FALSE(PlayerPPSystem::UpdateBestPP("late", 61)) << "below all of them";

    PlayerDataStore::SetCachedPlayerPPList("{broken");
    EXPECT_EQ(PlayerPPSystem::CalculateTotalPP(), 0);
}

}
