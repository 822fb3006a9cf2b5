// Longer sessions with the game: from the story to an excerpt of a bought song, and the gifts that open by themselves.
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
#include "tests/support/playthrough/playthrough.h"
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
    Playthrough player;
    PlayerDataStore::SetPlayGameCount(5); // not the first start of the game
    player.Open("ModeSelect5");
    player.Touch("story");
    EXPECT_EQ(player.Find<Label>("week")->text, "VOLUTE");
    player.Touch("open"); // the first week is a single song
    ASSERT_TRUE(player.PlayToResult());
    player.Touch("next");
    player.Run(5);
    player.Touch("on"); // continues from the panel with the new week
    ASSERT_TRUE(player.ComesTo("Game"));

    player.Open("ModeSelect5"); // leaves the next song
    EXPECT_EQ(player.Find<Label>("week")->text, "MARL");
    EXPECT_TRUE(player.Has<Button>("open"));
    player.Touch("back");
    player.Touch("free play");

    PlayerDataStore::SetCoins(500);
    RowOf(player, "tutorial").toggleLikeSong();
    const auto& songs = TheLevel().listSong;
    const auto priced = std::ranges::find(songs, SongUnlockType::BY_COIN, &Song::unlockType);
    ASSERT_NE(priced, songs.end());
    const std::string bought = (*priced)->id;
    RowOf(player, bought).OnClickUnlockByCoin();
    player.Run(0.5);
    player.Touch("button 1"); // confirms the high price
    ASSERT_TRUE(player.ComesTo("Game"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 500 - (*priced)->GetCoinPrice());

    player.Open("ModeSelect5");
    RowOf(player, bought).OnClickCustomSongOptionPopup();
    SongOptionPopup::ins->startTime->Set("10");
    SongOptionPopup::ins->endTime->Set("20");
    SongOptionPopup::ins->Play();
    const int row = player.Find<ListView>("list")->FirstVisible();
    ASSERT_TRUE(player.PlayToResult());
    EXPECT_NEAR(player.songBegin, 10, 4) << "the song starts some seconds earlier, so that the first notes can arrive";
    EXPECT_NEAR(player.songEnd, 20, 0.5);
    player.Touch("home");
    ASSERT_TRUE(player.ComesTo("ModeSelect5"));
    player.Run(1);
    EXPECT_EQ(player.Find<ListView>("list")->FirstVisible(), row);
}

// Opens the hub, closes every panel that opens by itself, and returns their names in order.
static std::string PanelsOpenedByHub(Playthrough& player) {
    PlayerDataStore::SetGachaItemCount("lantern-ticket", 10); // enough for the wheel
    player.Load("scenes/ModeSelect5");
    for (std::string greeting;;) {
        player.Run(1.5);
        const bool isGift = player.Has<LoginBonusPopup>(), isPresent = player.Has<RewardReceivedPopup>();
        const bool isWheel = player.Has<GachaPopup>();
        EXPECT_LE(isGift + isPresent + isWheel, 1) << "two panels are open at once, after " << greeting;
        if (isPresent) greeting += "present ", player.Touch("dialog/take");
        else if (isGift) greeting += "gift ", player.Touch("claim");
        else if (isWheel) greeting += "wheel ", player.Find<GachaPopup>()->Close();
        else return greeting;
    }
}

TEST(Evening, BeginsWithAGiftOnEachDay) {
    const TemporaryFolder folder;
    for (int day = 0; day < 3; ++day) {
        SCOPED_TRACE(day);
        Playthrough player({.framesPerSecond = 10, .data = folder}); // panels don't overlap on a slow phone either
        player.clock.RunByHand(player.clock.UtcNow() + std::chrono::days(day));
        PlayerDataStore::IsLoginBonusPopupShown = false;
        auto& sung = DataTransaction::Instance().matchRecorder;
        sung = nullptr;
        if (day == 0) {
            EXPECT_EQ(PanelsOpenedByHub(player), "wheel ");
            PlayerDataStore::SetGachaShown("lantern-wheel", 0);
            sung = std::make_shared<MatchRecorder>("slowboat", 1, "lamp", DifficultMode::normal);
            sung->SetGameMode(GameMode::StoryMode);
        }
        EXPECT_EQ(PanelsOpenedByHub(player), day < 2 ? "gift present " : "gift present present ");
        EXPECT_EQ(PanelsOpenedByHub(player), day == 0 ? "wheel " : "") << "on the next visit to the hub";
    }
}

TEST(Evening, TheWheelOpensOnceThereAreTicketsEvenIfItWasSeenBefore) {
    Playthrough player;
    player.Open("ModeSelect5");
    PlayerDataStore::SetGachaItemCount("lantern-ticket", 0);
    player.Touch("shelf/wheel");
    ASSERT_TRUE(player.Has<GachaPopup>());
    player.Find<GachaPopup>()->Close();
    PlayerDataStore::SetGachaItemCount("lantern-ticket", 10);
    player.Load("scenes/ModeSelect5");
    player.Run(3);
    EXPECT_TRUE(player.Has<GachaPopup>());
}

TEST(Evening, TheGiftCanBeTakenWhileADownloadOfCosmeticsHangs) {
    WebServer server;
    server.Serve("/words", {.body = "no collection", .delay = 5});
    Playthrough player;
    player.Open("ModeSelect5");
    GameConfig::IS_CALL_API_REQUEST = 1;
    GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL = server.Address("/words");
    player.Touch("shelf/gift");
    player.Touch("skip");
    player.Touch("button 2"); // confirms the skip
    player.Touch("claim");
    EXPECT_TRUE(player.Has<RewardReceivedPopup>());
}

TEST(Evening, TheGiftOfANewDayOpensWithoutARestart) {
    Playthrough player;
    player.Open("ModeSelect5");
    player.Touch("story");
    for (const bool isAway : {false, true}) { // away from the hub at midnight, for example in a song
        player.clock.RunByHand(player.clock.UtcNow() + std::chrono::days(1));
        if (isAway) player.Load("scenes/ModeSelect5");
        player.Run(1);
        ASSERT_TRUE(player.Has<LoginBonusPopup>()) << isAway;
        player.Find<LoginBonusPopup>()->Hide();
        player.Run(1);
        EXPECT_FALSE(player.Has<LoginBonusPopup>()) << isAway;
    }
}

TEST(Evening, TheNextGiftOpensAfterTheClockWasAheadForAMoment) {
    Playthrough player;
    player.Open("ModeSelect5");
    const auto openNewGift = [&](int daysLater) {
        player.clock.RunByHand(player.clock.UtcNow() + std::chrono::days(daysLater));
        player.Run(1);
        if (!player.Has<LoginBonusPopup>()) return false;
        player.Find<LoginBonusPopup>()->Hide();
        return true;
    };
    EXPECT_TRUE(openNewGift(3650));
    EXPECT_FALSE(openNewGift(-3650));
    EXPECT_TRUE(openNewGift(1));
}

}
