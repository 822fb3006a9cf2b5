// Longer sessions with the game: from the story to a part of a bought song, and the gifts that open by themselves.
#include "engine/ui/list_view.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/songs/song_option_popup.h"
#include "game/flow/songs/song_ui.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/screens/gacha/gacha_popup.h"
#include "game/screens/login/login_bonus_popup.h"
#include "tests/support/guest/guest.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

static SongUI& RowOf(Stage& stage, const std::string& song) {
    ListView& list = *stage.Find<ListView>("list");
    for (int i = 0;; ++i) {
        list.JumpTo(i);
        stage.Frame();
        SongUI* row = list.CellAt(i)->object->Get<SongUI>();
        if (row && row->song->id == song) return *row;
    }
}

TEST(Evening, LeadsFromTheStoryToAPartOfABoughtSong) {
    Guest guest;
    PlayerDataStore::SetPlayGameCount(5); // not the first start of the game
    guest.Open("ModeSelect5");
    guest.Touch("story");
    EXPECT_EQ(guest.Find<Label>("week")->text, "Volute");
    guest.Touch("open"); // the first week is a single song
    ASSERT_TRUE(guest.SingToResult());
    guest.Touch("next");
    guest.Run(5);
    guest.Touch("on"); // continues from the panel with the new week
    ASSERT_TRUE(guest.ComesTo("Game"));

    guest.Open("ModeSelect5"); // leaves the next song
    EXPECT_EQ(guest.Find<Label>("week")->text, "Marl");
    EXPECT_TRUE(guest.Has<Button>("open"));
    guest.Touch("back");
    guest.Touch("free play");

    PlayerDataStore::SetCoins(500);
    RowOf(guest, "tutorial").toggleLikeSong();
    const auto& songs = TheLevel().listSong;
    const auto priced = std::ranges::find(songs, SongUnlockType::BY_COIN, &Song::unlockType);
    ASSERT_NE(priced, songs.end());
    const std::string bought = (*priced)->id;
    RowOf(guest, bought).OnClickUnlockByCoin();
    guest.Run(0.5);
    guest.Touch("button 1"); // confirms the high price
    ASSERT_TRUE(guest.ComesTo("Game"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 500 - (*priced)->GetCoinPrice());

    guest.Open("ModeSelect5");
    RowOf(guest, bought).OnClickCustomSongOptionPopup();
    SongOptionPopup::ins->startTime->Set("10");
    SongOptionPopup::ins->endTime->Set("20");
    SongOptionPopup::ins->Play();
    const int row = guest.Find<ListView>("list")->FirstVisible();
    ASSERT_TRUE(guest.SingToResult());
    EXPECT_NEAR(guest.songBegin, 10, 4) << "the song starts some seconds earlier, so that the first notes can arrive";
    EXPECT_NEAR(guest.songEnd, 20, 0.5);
    guest.Touch("home");
    ASSERT_TRUE(guest.ComesTo("ModeSelect5"));
    guest.Run(1);
    EXPECT_EQ(guest.Find<ListView>("list")->FirstVisible(), row);
}

// Opens the hub, closes every panel that opens by itself, and returns their names in order.
static std::string GreetingOf(Guest& guest) {
    PlayerDataStore::SetGachaItemCount("lantern-ticket", 10); // enough for the wheel
    guest.Load("scenes/ModeSelect5");
    for (std::string greeting;;) {
        guest.Run(1.5);
        const bool isGift = guest.Has<LoginBonusPopup>(), isPresent = guest.Has<RewardReceivedPopup>();
        const bool isWheel = guest.Has<GachaPopup>();
        EXPECT_LE(isGift + isPresent + isWheel, 1) << "two panels are open at once, after " << greeting;
        if (isPresent) greeting += "present ", guest.Touch("dialog/take");
        else if (isGift) greeting += "gift ", guest.Touch("claim");
        else if (isWheel) greeting += "wheel ", guest.Find<GachaPopup>()->Close();
        else return greeting;
    }
}

TEST(Evening, BeginsWithAGiftOnEachDay) {
    const TemporaryFolder folder;
    for (int day = 0; day < 3; ++day) {
        SCOPED_TRACE(day);
        Guest guest({.framesPerSecond = 10, .data = folder}); // panels don't overlap on a slow phone either
        guest.clock.RunByHand(guest.clock.UtcNow() + std::chrono::days(day));
        PlayerDataStore::IsLoginBonusPopupShown = false;
        auto& sung = DataTransaction::Instance().matchRecorder;
        sung = nullptr;
        if (day == 0) {
            EXPECT_EQ(GreetingOf(guest), "wheel ");
            PlayerDataStore::SetGachaShown("lantern-wheel", 0);
            sung = std::make_shared<MatchRecorder>("slowboat", 1, "lamp", DifficultMode::normal);
            sung->SetGameMode(GameMode::StoryMode);
        }
        EXPECT_EQ(GreetingOf(guest), day < 2 ? "gift present " : "gift present present ");
        EXPECT_EQ(GreetingOf(guest), day == 0 ? "wheel " : "") << "on the next visit to the hub";
    }
}

TEST(Evening, TheWheelOpensOnceThereAreTicketsEvenIfItWasSeenBefore) {
    Guest guest;
    guest.Open("ModeSelect5");
    PlayerDataStore::SetGachaItemCount("lantern-ticket", 0);
    guest.Touch("shelf/wheel");
    ASSERT_TRUE(guest.Has<GachaPopup>());
    guest.Find<GachaPopup>()->Close();
    PlayerDataStore::SetGachaItemCount("lantern-ticket", 10);
    guest.Load("scenes/ModeSelect5");
    guest.Run(3);
    EXPECT_TRUE(guest.Has<GachaPopup>());
}

TEST(Evening, TheGiftCanBeTakenWhileADownloadOfCosmeticsHangs) {
    WebServer server;
    server.Serve("/words", {.body = "no collection", .delay = 5});
    Guest guest;
    guest.Open("ModeSelect5");
    GameConfig::IS_CALL_API_REQUEST = 1;
    GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL = server.Address("/words");
    guest.Touch("shelf/gift");
    guest.Touch("skip");
    guest.Touch("button 2"); // confirms the skip
    guest.Touch("claim");
    EXPECT_TRUE(guest.Has<RewardReceivedPopup>());
}

TEST(Evening, TheGiftOfANewDayOpensWithoutARestart) {
    Guest guest;
    guest.Open("ModeSelect5");
    guest.Touch("story");
    for (const bool isAway : {false, true}) { // away from the hub at midnight, for example in a song
        guest.clock.RunByHand(guest.clock.UtcNow() + std::chrono::days(1));
        if (isAway) guest.Load("scenes/ModeSelect5");
        guest.Run(1);
        ASSERT_TRUE(guest.Has<LoginBonusPopup>()) << isAway;
        guest.Find<LoginBonusPopup>()->Hide();
        guest.Run(1);
        EXPECT_FALSE(guest.Has<LoginBonusPopup>()) << isAway;
    }
}

}
