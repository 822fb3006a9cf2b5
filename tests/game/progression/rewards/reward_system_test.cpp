#include "engine/base/json.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/scene_controller.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "tests/support/stage.h"
#include <gmock/gmock.h>

namespace turnsong {

class RewardSystemTest : public testing::Test {
protected:
    RewardSystemTest() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        PlayerDataStore::SetCoins(0);
    }
    std::string Shown() {
        for (auto* popup : stage.game.FindAll<RewardReceivedPopup>())
            return popup->numText->text + popup->rewardText->text;
        return "nothing";
    }
    void Close() { stage.Find<RewardReceivedPopup>()->Hide(); }

    Stage stage;
    const RewardData coins{"coins", RewardType::GET_COIN, 10};
    const RewardData tickets{"ticket", RewardType::GET_ITEM, 3};
};

TEST_F(RewardSystemTest, ShowsOneRewardAfterTheOther) {
    RewardSystem::ins->HandleReceivedReward(coins);
    RewardSystem::ins->HandleReceivedReward(tickets); // while the first is shown
    EXPECT_EQ(PlayerDataStore::GetCoins(), 10);
    EXPECT_EQ(PlayerDataStore::GetGachaItemCount("ticket"), 3);
    EXPECT_EQ(Shown(), "x10");
    Close();
    EXPECT_EQ(Shown(), "x3");
    Close();
    EXPECT_EQ(Shown(), "nothing");
}

TEST_F(RewardSystemTest, ShowsNoRewardDuringASongOrOnItsResult) {
    RewardSystem::ins->HandleReceivedReward(coins);
    stage.app.scenes.onLoaded.Invoke("Game"); // as if the player had just tapped "Next song"
    EXPECT_EQ(Shown(), "nothing");
    stage.app.scenes.onLoaded.Invoke("GameResult");
    EXPECT_EQ(Shown(), "nothing") << "the player is about to press a button there";
    stage.app.scenes.onLoaded.Invoke(SceneController::SCENE_MODE_SELECT());
    stage.Frame();
    EXPECT_EQ(Shown(), "x10");
    Close();
    EXPECT_EQ(Shown(), "nothing");
}

TEST_F(RewardSystemTest, EventsOfScenesCanGiveARewardToo) {
    RewardSystem::ins->IsShowing(); // creates it
    Call claim;
    EXPECT_THAT(ReadJson(R"({"inScene": "RewardSystem", "operation": "ClaimReward",
                             "argument": {"RewardData": {"id": "coins", "num": 20}}})",
                         claim),
                testing::IsEmpty());
    claim.Run();
    EXPECT_EQ(PlayerDataStore::GetCoins(), 20);
    EXPECT_EQ(Shown(), "x20");
}

TEST_F(RewardSystemTest, HidesTheIconIfTheRewardHasNoPicture) {
    RewardSystem::ins->HandleReceivedReward(coins);
    EXPECT_FALSE(stage.Find<RewardReceivedPopup>()->rewardIcon->IsOn());
}

TEST_F(RewardSystemTest, GivesEachStoredRewardOnlyOnce) {
    RewardSystem::ins->StoreForLater(coins);
    RewardSystem::ins->StoreForLater(tickets);
    RewardSystem::ins->GiveStored(coins);
    RewardSystem::ins->GiveStored(coins);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 10);

    stage.game.Find<RewardSystem>()->object->DestroyNow(); // as after a restart
    RewardSystem::ins->IsShowing();
    stage.Frame();
    EXPECT_EQ(PlayerDataStore::GetGachaItemCount("ticket"), 3);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 10);
}

TEST_F(RewardSystemTest, UnlocksWhatThePlayerLacks) {
    const auto bars = std::make_shared<CharacterResourceCollection>();
    for (const char* id : {"default-health-bar", "a", "b", "c"}) {
        bars->collection.push_back(std::make_shared<CharacterResource>());
        bars->collection.back()->id = id;
    }
    stage.app.resources.Add("healthbars/HealthBarResourceCollection", bars);
    const auto owned = [&] {
        return std::ranges::count_if(bars->collection, [](const ResourcePtr& bar) {
            return PlayerDataStore::IsResourceUnlocked("healthbar-", bar->id);
        });
    };
    RewardData some("bars", RewardType::UNLOCK_HEALTH_BAR, 2);
    RewardSystem::ins->HandleReceivedReward(some);
    EXPECT_EQ(owned(), 2);
    RewardSystem::ins->HandleReceivedReward(some); // the player lacks only one bar now
    EXPECT_EQ(owned(), 3);
    EXPECT_FALSE(RewardSystem::ins->CanGive(some));

    stage.Find<RewardReceivedPopup>()->Use(); // put on directly from the popup
    EXPECT_TRUE(Wardrobe::HasChosen("healthbar-"));
    EXPECT_TRUE(PlayerDataStore::IsResourceUnlocked("healthbar-", Wardrobe::IdInUse("healthbar-")));
}

TEST_F(RewardSystemTest, CanGiveANamedItemThatIsNeverGivenAtRandom) {
    const auto bars = std::make_shared<CharacterResourceCollection>();
    bars->collection.push_back(std::make_shared<CharacterResource>());
    bars->collection.back()->id = "of an event";
    bars->collection.back()->canUnlockByAds = false;
    stage.app.resources.Add("healthbars/HealthBarResourceCollection", bars);
    RewardData bar("bar", RewardType::UNLOCK_HEALTH_BAR, 1);
    EXPECT_FALSE(RewardSystem::ins->CanGive(bar));
    bar.specialRewardId = "of an event";
    EXPECT_TRUE(RewardSystem::ins->CanGive(bar));
    RewardSystem::ins->HandleReceivedReward(bar);
    EXPECT_FALSE(RewardSystem::ins->CanGive(bar));
}

TEST_F(RewardSystemTest, LogsAnItemThatDoesNotExist) {
    const auto bars = std::make_shared<CharacterResourceCollection>();
    bars->collection.push_back(std::make_shared<CharacterResource>());
    bars->collection.back()->id = "rope";
    stage.app.resources.Add("healthbars/HealthBarResourceCollection", bars);
    RewardData bar("bar", RewardType::UNLOCK_HEALTH_BAR, 1);
    bar.specialRewardId = "roep";
    RewardSystem::ins->HandleReceivedReward(bar);
    EXPECT_TRUE(stage.Logged("specialRewardId: there is no roep"));
    EXPECT_TRUE(PlayerDataStore::IsResourceUnlocked("healthbar-", "rope")) << "the player still gets something";
}

TEST_F(RewardSystemTest, PrefersMusicThatThePlayerHasPlayed) {
    const auto catalogue = std::make_shared<SongData>();
    for (const char* id : {"a", "b", "c", "d", "e", "f", "g", "h"}) {
        catalogue->listSong.push_back(std::make_shared<Song>());
        catalogue->listSong.back()->id = id;
    }
    stage.game.root.AddNew("session")->Add<LevelController>()->songData = catalogue;
    PlayerDataStore::SetHighScoreIfHigher(GameMode::FreePlay, "f", 100);
    const auto owned = [&] {
        return std::ranges::count_if(catalogue->listSong, [](const SongPtr& song) {
            return PlayerDataStore::IsResourceUnlocked("SONG-", song->id);
        });
    };
    RewardData music("music", RewardType::UNLOCK_MUSIC_SONG, 1);
    RewardSystem::ins->HandleReceivedReward(music);
    EXPECT_TRUE(PlayerDataStore::IsResourceUnlocked("SONG-", "f"));
    RewardSystem::ins->HandleReceivedReward(music); // the player has this music now, and has played no other song
    EXPECT_EQ(owned(), 2);

    for (const char* id : {"a", "b"}) PlayerDataStore::SetHighScoreIfHigher(GameMode::FreePlay, id, 100);
    music.num = 5;
    RewardSystem::ins->HandleReceivedReward(music);
    EXPECT_EQ(owned(), 7) << "the player has played fewer songs than the reward gives";
}

TEST_F(RewardSystemTest, ANegativeRewardTakesNothingAway) {
    RewardSystem::ins->HandleReceivedReward(RewardData("debt", RewardType::GET_COIN, -5));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 0);
    EXPECT_TRUE(stage.Logged("num: is below 0"));
}

TEST(CoinMeter, PaysMostInTheMiddle) {
    GameConfig::Reset();
    EXPECT_EQ(CoinRewardInfo::BoostRateAt(0), 2);
    EXPECT_EQ(CoinRewardInfo::BoostRateAt(0.5f), 5);
    EXPECT_EQ(CoinRewardInfo::BoostRateAt(1), 2);
}

}
