#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/wardrobe.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "tests/support/stage.h"
#include <gmock/gmock.h>

namespace turnsong {

// A wardrobe with three health bars.
class ThreeBars : public Wardrobe {
public:
    ThreeBars() { ins = this; }
    ~ThreeBars() override { ins = nullptr; }

    bool HasCollection(const std::string& prefix) const override { return prefix == "healthbar-"; }
    std::vector<Wearable> GetUnlockableCharacters(const std::string& prefix) const override {
        std::vector<Wearable> locked;
        for (const char* id : {"a", "b", "c"})
            if (!PlayerDataStore::IsResourceUnlocked(prefix, id)) locked.push_back({id, nullptr});
        return locked;
    }
    std::optional<Wearable> Find(const std::string&, const std::string& id) const override {
        if (id == "a" || id == "b" || id == "c") return Wearable{id, nullptr};
        return {};
    }
    bool HasNewerCollections() const override { return false; }
    Routine DownloadCollections() override { co_return; }

    static int Owned() {
        int count = 0;
        for (const char* id : {"a", "b", "c"}) count += PlayerDataStore::IsResourceUnlocked("healthbar-", id);
        return count;
    }
};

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

TEST_F(RewardSystemTest, ShowsOneThingAfterTheOther) {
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

TEST_F(RewardSystemTest, CoversNoSong) {
    RewardSystem::ins->HandleReceivedReward(coins);
    stage.app.scenes.onLoaded.Invoke("Game"); // "Next song" was tapped just before
    EXPECT_EQ(Shown(), "nothing");
    stage.app.scenes.onLoaded.Invoke("GameResult");
    EXPECT_EQ(Shown(), "x10");
    Close();
    EXPECT_EQ(Shown(), "nothing");
}

TEST_F(RewardSystemTest, GivesWhatIsOwedOnce) {
    RewardSystem::ins->Owe(coins);
    RewardSystem::ins->Owe(tickets);
    RewardSystem::ins->HandOver(coins);
    RewardSystem::ins->HandOver(coins);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 10);

    stage.game.Find<RewardSystem>()->object->DestroyNow(); // the game begins anew
    RewardSystem::ins->IsShowing();
    stage.Frame();
    EXPECT_EQ(PlayerDataStore::GetGachaItemCount("ticket"), 3);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 10);
}

TEST_F(RewardSystemTest, UnlocksWhatThePlayerLacks) {
    RewardData bars("bars", RewardType::UNLOCK_HEALTH_BAR, 2);
    EXPECT_FALSE(RewardSystem::ins->CanGive(bars)); // there is no wardrobe yet
    RewardSystem::ins->HandleReceivedReward(bars);  // so it has to wait

    const ThreeBars wardrobe;
    stage.game.Find<RewardSystem>()->object->DestroyNow();
    RewardSystem::ins->IsShowing();
    stage.Frame();
    EXPECT_EQ(ThreeBars::Owned(), 2);

    bars.num = 5;
    RewardSystem::ins->HandleReceivedReward(bars);
    EXPECT_EQ(ThreeBars::Owned(), 3);
    EXPECT_FALSE(RewardSystem::ins->CanGive(bars));
}

TEST_F(RewardSystemTest, TakesNothingAway) {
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
