#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/wardrobe.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/gacha/gacha_controller.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

// A wheel with eight prizes, of which only the sixth can be drawn.
class Wheel : public testing::Test {
protected:
    Wheel() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        PlayerDataStore::SetCoins(0);
        PlayerDataStore::SetGachaItemCount("ticket", 5);
        wheel->id = "wheel";
        wheel->itemRequire = std::make_shared<ItemMaster>();
        wheel->itemRequire->id = "ticket";
        for (int i = 0; i < 8; ++i) {
            GachaRewardMaster prize;
            prize.reward = std::make_shared<RewardData>("prize" + std::to_string(i), RewardType::GET_COIN, i + 1);
            prize.weight = float(i == 5);
            wheel->listRewards.push_back(prize);
        }
        const auto popupTemplate = stage.app.resources.Find<Template>("templates/gacha/GachaPopup");
        popup = Instantiate(*popupTemplate->object, &stage.game.root)->Get<GachaPopup>();
        popup->Open(wheel);
    }
    int Coins() { return PlayerDataStore::GetCoins(); }
    int Tickets() { return PlayerDataStore::GetGachaItemCount("ticket"); }

    Stage stage;
    GachaPtr wheel = std::make_shared<GachaMaster>();
    GachaPopup* popup = nullptr;
};

TEST_F(Wheel, StopsAtThePrizeAndHandsItOver) {
    popup->DrawGacha();
    popup->DrawGacha(); // ignored, as the wheel is turning
    EXPECT_EQ(Tickets(), 0);
    EXPECT_EQ(popup->numPlayerItemText->text, "0");
    EXPECT_FALSE(popup->listRewardUI[5]->icon->isVisible) << "an icon without a picture would be a white square";

    // The wheel makes 45 steps, one every second frame.
    stage.Run(89 / 60.0);
    EXPECT_LT(popup->listRewardUI[5]->selected->color.a, 1);
    stage.Run(2 / 60.0);
    EXPECT_EQ(popup->listRewardUI[5]->selected->color.a, 1);
    EXPECT_EQ(popup->listRewardUI[4]->selected->color.a, 0);
    EXPECT_EQ(Coins(), 0);
    stage.Run(0.25);
    EXPECT_EQ(Coins(), 6);
    EXPECT_FALSE(stage.Has<Button>("turn")) << "covered by the popup with the prize";
    stage.Find<RewardReceivedPopup>()->Hide();
    stage.Frame();
    EXPECT_TRUE(stage.Has<Button>("turn"));

    popup->DrawGacha(); // there are no tickets left
    EXPECT_EQ(Tickets(), 0);
}

TEST_F(Wheel, GivesThePrizeAtOnceWhenItIsClosed) {
    popup->DrawGacha();
    stage.Run(0.3);
    popup->Close();
    EXPECT_EQ(Coins(), 6);
    stage.Run(3);
    EXPECT_EQ(Coins(), 6);
    popup->Open(wheel);
    for (const auto& cell : popup->listRewardUI) EXPECT_EQ(cell->selected->color.a, 0);
}

TEST_F(Wheel, ShowsTheTicketsThatItNeedsOnItsButton) {
    wheel->itemRequire->icon = stage.app.resources.Find<Picture>("art/rewards/mask");
    Object& hub = *stage.game.root.AddNew("hub");
    hub.SetActive(false);
    auto* controller = hub.Add<GachaController>();
    controller->listGachasCollection = std::make_shared<GachaMasterCollection>();
    controller->listGachasCollection->listGachaMaster = {wheel};
    controller->txtTickets = hub.AddNew("tickets")->Add<Label>();
    controller->imgTicket = hub.AddNew("icon")->Add<Image>();
    hub.SetActive(true);
    stage.Frame();
    EXPECT_EQ(controller->txtTickets->text, "5");
    EXPECT_EQ(controller->imgTicket->picture, wheel->itemRequire->icon);
}

TEST_F(Wheel, GivesTwoEqualPrizes) {
    PlayerDataStore::SetGachaItemCount("ticket", 10);
    popup->DrawGacha();
    stage.Run(1.6); // the wheel has stopped, but the prize isn't shown yet
    popup->DrawGacha();
    stage.Run(0.5);
    popup->Close();
    EXPECT_EQ(Tickets(), 0);
    EXPECT_EQ(Coins(), 12);
}

// The player turns the wheel again before the last item of a kind, which they have just won, is shown.
TEST_F(Wheel, NeverStopsAtAnItemThatThePlayerHasJustWon) {
    const auto companions = Wardrobe::Instance().GetUnlockableCharacters(ItemKind::COMPANION);
    for (const ResourcePtr& one : companions)
        PlayerDataStore::SetResourceUnlocked(ItemKind::COMPANION, one->id, one != companions.back());
    wheel->listRewards[5].reward->rewardType = RewardType::UNLOCK_CHARACTER_GF;
    wheel->listRewards[6].weight = 1e-6f;
    PlayerDataStore::SetGachaItemCount("ticket", 10);
    popup->Open(wheel);
    popup->DrawGacha();
    stage.Run(1.6);
    popup->DrawGacha();
    stage.Run(5);
    EXPECT_TRUE(PlayerDataStore::IsResourceUnlocked(ItemKind::COMPANION, companions.back()->id));
    EXPECT_EQ(Tickets(), 0);
    EXPECT_EQ(Coins(), 7);
}

// The cells are filled again when the player has won the last item of a kind, and then show other prizes.
TEST_F(Wheel, ShowsABackgroundOnlyBehindItsOwnPrize) {
    const GachaRewardItemUI& cell = *popup->listRewardUI[0];
    const auto usual = cell.backgroundImg->picture;
    const auto own = stage.app.resources.Find<Picture>("art/rewards/mask");
    wheel->listRewards[0].customBgIcon = own;
    popup->Open(wheel);
    EXPECT_EQ(cell.backgroundImg->picture, own);
    wheel->listRewards[0].reward->num = 0; // now it gives nothing
    popup->Open(wheel);
    EXPECT_EQ(cell.numText->text, "x2");
    EXPECT_EQ(cell.backgroundImg->picture, usual);
}

// The only prize with a chance is an item that the player has.
TEST_F(Wheel, NeverStopsAtAPrizeWithoutAChance) {
    for (const ResourcePtr& one : Wardrobe::Instance().GetUnlockableCharacters(ItemKind::COMPANION))
        PlayerDataStore::SetResourceUnlocked(ItemKind::COMPANION, one->id, 1);
    wheel->listRewards[5].reward->rewardType = RewardType::UNLOCK_CHARACTER_GF;
    popup->Open(wheel);
    popup->DrawGacha();
    stage.Run(5);
    EXPECT_EQ(Coins(), 0);
}

TEST_F(Wheel, GivesThePrizeAtTheNextStartWhenTheGameWasKilled) {
    popup->DrawGacha();
    stage.Run(0.3);
    popup->object->DestroyNow();
    stage.game.Find<RewardSystem>()->object->DestroyNow();
    RewardSystem::ins->IsShowing();
    stage.Frame();
    EXPECT_EQ(Coins(), 6);
    EXPECT_EQ(Tickets(), 0);
}

}
