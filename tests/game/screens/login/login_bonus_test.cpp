#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/login/login_bonus_popup.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class LoginBonus : public testing::Test {
protected:
    LoginBonus() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        bonus->id = "week";
        for (const int day : {1, 2, 3}) {
            LoginBonusDayMaster one;
            one.day = day;
            one.rewards = {std::make_shared<RewardData>("coins", RewardType::GET_COIN, 10 * day)};
            bonus->days.push_back(one);
        }
    }
    // Enters the hub, and returns whether the bonus opens by itself.
    bool Visit() {
        auto screen = std::make_unique<Object>("screen");
        auto* controller = screen->Add<LoginBonusController>();
        controller->loginBonusCollection = std::make_shared<LoginBonusCollection>();
        controller->loginBonusCollection->listLoginBonusMasters = {bonus};
        controller->loginBonusPopup = stage.app.resources.Find<Template>("templates/login/LoginBonusPopup");
        Object* added = stage.game.root.Add(std::move(screen));
        stage.Run(0.1);
        const bool isOpen = stage.Has<LoginBonusPopup>();
        added->DestroyNow();
        return isOpen;
    }

    Stage stage;
    std::shared_ptr<LoginBonusMaster> bonus = std::make_shared<LoginBonusMaster>();
};

TEST_F(LoginBonus, CountsDaysOfTheCalendar) {
    const std::pair<const char*, int> visits[] = {{"2026-12-25T23:59:00Z", 1},
                                                  {"2026-12-26T00:01:00Z", 2},
                                                  {"2026-12-26T20:00:00Z", 2},
                                                  {"2026-12-20T20:00:00Z", 2}, // the clock was set back
                                                  {"2026-12-30T09:00:00Z", 3}};
    for (const auto& [time, days] : visits) {
        stage.clock.RunByHand(*ReadDate(time));
        Visit();
        EXPECT_EQ(bonus->LoginDays(), days) << time;
    }
    for (const auto& day : bonus->days) bonus->Claim(day);
    stage.clock.RunByHand(*ReadDate("2026-12-31T09:00:00Z"));
    Visit();
    EXPECT_EQ(bonus->LoginDays(), 4) << "counts on after the last reward, so that days can be added";
}

TEST_F(LoginBonus, GivesEachDayOnce) {
    bonus->CountLogin();
    const int before = PlayerDataStore::GetCoins();
    bonus->Claim(bonus->days[0]);
    bonus->Claim(bonus->days[0]);
    bonus->Claim(bonus->days[1]); // ignored, as this day is still to come
    EXPECT_EQ(PlayerDataStore::GetCoins(), before + 10);
    EXPECT_FALSE(bonus->HasRewardToClaim());
}

TEST_F(LoginBonus, ShowsEachRewardSeparately) {
    PlayerDataStore::SetLoginDayCount("week", 2);
    auto* popup = Instantiate("templates/login/LoginBonusPopup", &stage.game.root)->Get<LoginBonusPopup>();
    popup->Show(bonus);
    popup->Claim();
    stage.Run(0.1);
    EXPECT_FALSE(stage.Has<Button>("claim")) << "covered by the popup with the reward";
    stage.Find<RewardReceivedPopup>()->Hide();
    stage.Run(0.1);
    EXPECT_TRUE(stage.Has<Button>("claim")) << "for the second day";
}

TEST_F(LoginBonus, LetsButtonsOnTheDaysClaimThem) {
    PlayerDataStore::SetLoginDayCount("week", 2);
    Instantiate("templates/login/LoginBonusPopup", &stage.game.root)->Get<LoginBonusPopup>()->Show(bonus);
    const auto days = stage.game.FindAll<LoginBonusItem>();
    days[2]->ClaimReward(); // ignored, as this day is still to come
    days[1]->ClaimReward();
    EXPECT_FALSE(bonus->IsClaimed(bonus->days[0]));
    EXPECT_TRUE(bonus->IsClaimed(bonus->days[1]));
    EXPECT_FALSE(bonus->IsClaimed(bonus->days[2]));
}

TEST_F(LoginBonus, ScrollsToTheNextDayIfThereAreMany) {
    while (bonus->days.size() < 20) {
        bonus->days.push_back(bonus->days.back());
        ++bonus->days.back().day;
    }
    for (int day = 1; day <= 13; ++day) PlayerDataStore::SetLoginBonusDayClaimed("week", day, true);
    PlayerDataStore::SetLoginDayCount("week", 14);
    Instantiate("templates/login/LoginBonusPopup", &stage.game.root)->Get<LoginBonusPopup>()->Show(bonus);
    stage.Run(0.5);
    const auto placeOf = [](const Component& part) { return part.object->WorldPosition().y; };
    const float claim = placeOf(*stage.Find<Button>("claim"));
    const auto days = stage.game.FindAll<LoginBonusItem>();
    EXPECT_GT(placeOf(*days[13]), claim);
    EXPECT_LT(placeOf(*days[13]), placeOf(*stage.Find<Label>("count")));
}

TEST_F(LoginBonus, OpensByItselfOncePerStartOfTheGame) {
    EXPECT_FALSE(Visit()) << "a new player has to play a song first";
    auto& sung = DataTransaction::Instance().matchRecorder;
    sung = std::make_shared<MatchRecorder>();
    sung->SetGameMode(GameMode::StoryMode);
    EXPECT_TRUE(Visit());
    EXPECT_FALSE(Visit());
    EXPECT_EQ(bonus->LoginDays(), 1);

    sung = nullptr; // as after a restart
    PlayerDataStore::IsLoginBonusPopupShown = false;
    EXPECT_FALSE(Visit());
    PlayerDataStore::SetLoginDayCount("week", 2);
    EXPECT_TRUE(Visit()) << "a player who comes back on another day doesn't have to play first";
}

}
