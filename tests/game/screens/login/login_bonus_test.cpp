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
    void ComeBack(const char* last, const char* now) { bonus->CountLogin(*ReadDate(last), *ReadDate(now)); }

    Stage stage;
    std::shared_ptr<LoginBonusMaster> bonus = std::make_shared<LoginBonusMaster>();
};

TEST_F(LoginBonus, CountsDaysOfTheCalendar) {
    ComeBack("1970-01-01T00:00:00Z", "2026-12-25T23:59:00Z");
    ComeBack("2026-12-25T00:00:00Z", "2026-12-26T00:01:00Z");
    EXPECT_EQ(bonus->LoginDays(), 2);
    ComeBack("2026-12-26T00:00:00Z", "2026-12-26T20:00:00Z"); // the same day
    ComeBack("2026-12-26T00:00:00Z", "2026-12-20T20:00:00Z"); // somebody set the clock back
    EXPECT_EQ(bonus->LoginDays(), 2);
    ComeBack("2026-12-26T00:00:00Z", "2026-12-30T09:00:00Z"); // three were missed
    EXPECT_EQ(bonus->LoginDays(), 3);
}

TEST_F(LoginBonus, GivesEachDayOnce) {
    ComeBack("1970-01-01T00:00:00Z", "2026-12-25T12:00:00Z");
    const int before = PlayerDataStore::GetCoins();
    bonus->Claim(bonus->days[0]);
    bonus->Claim(bonus->days[0]);
    bonus->Claim(bonus->days[1]); // is still to come
    EXPECT_EQ(PlayerDataStore::GetCoins(), before + 10);
    EXPECT_FALSE(bonus->HasRewardToClaim());
}

TEST_F(LoginBonus, ShowsEachOfSeveralGiftsByItself) {
    PlayerDataStore::SetLoginDayCount("week", 2);
    auto* popup = Instantiate("templates/login/LoginBonusPopup", &stage.game.root)->Get<LoginBonusPopup>();
    popup->Show(bonus);
    popup->Claim();
    stage.Run(0.1);
    EXPECT_FALSE(stage.Has<Button>("claim")) << "below what he got";
    stage.Find<RewardReceivedPopup>()->Hide();
    stage.Run(0.1);
    EXPECT_TRUE(stage.Has<Button>("claim")) << "for the second day";
}

TEST_F(LoginBonus, OpensByItselfOnceInARun) {
    auto collection = std::make_shared<LoginBonusCollection>();
    collection->listLoginBonusMasters = {bonus};
    const auto visit = [&] {
        auto screen = std::make_unique<Object>("screen");
        auto* controller = screen->Add<LoginBonusController>();
        controller->loginBonusCollection = collection;
        controller->loginBonusPopup = stage.app.resources.Find<Template>("templates/login/LoginBonusPopup");
        Object* added = stage.game.root.Add(std::move(screen));
        stage.Run(0.1);
        const bool isOpen = stage.Has<LoginBonusPopup>();
        added->DestroyNow();
        return isOpen;
    };
    EXPECT_FALSE(visit()) << "he has only just come";
    auto& sung = DataTransaction::Instance().matchRecorder;
    sung = std::make_shared<MatchRecorder>();
    sung->SetGameMode(GameMode::StoryMode);
    EXPECT_TRUE(visit());
    EXPECT_FALSE(visit());
    EXPECT_EQ(bonus->LoginDays(), 1);

    sung = nullptr; // the game begins anew
    PlayerDataStore::IsLoginBonusPopupShown = false;
    EXPECT_FALSE(visit());
    PlayerDataStore::SetLoginDayCount("week", 2);
    EXPECT_TRUE(visit()) << "he has come back, whatever he sings";
}

}
