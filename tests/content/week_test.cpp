// Plays the whole story like a new player, from the first count-down to the last farewell.
#include "engine/ui/find_part.h"
#include "game/ads/banner_area.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/guest/guest.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(Story, LeadsFromTheFirstCountDownToTheLastFarewell) {
    Guest guest;
    OpenSong(guest.app, "", DifficultMode::easy);
    const struct {
        const char* id;
        bool endsWeek;
    } songs[] = {{"tutorial", true},    {"slowboat", false},  {"quarter", false}, {"blowitout", true},
                 {"sideways", false},   {"sinking", false},   {"brighter", true}, {"counting", false},
                 {"nightshift", false}, {"fiveminutes", true}};
    for (const auto& [id, endsWeek] : songs) {
        SCOPED_TRACE(id);
        ASSERT_TRUE(guest.SingToResult());
        EXPECT_EQ(TheLevel().GetCurrentSong()->id, id);
        guest.Touch("next", 2);
        if (endsWeek) guest.Tap("on"); // continues from the panel with the new week
    }
    EXPECT_TRUE(guest.ComesTo("ModeSelect5", 20)) << "to the menu, not " << guest.Scene();
    guest.SeeNoErrors();
}

TEST(Story, ReportsAWeekWithoutAStage) {
    Guest guest;
    const auto none = std::make_shared<Template>();
    none->object = std::make_unique<Object>();
    guest.app.resources.Add("maps/slowboat", none);
    LevelController::UnlockToWeek(1);
    guest.Open("ModeSelect5");
    guest.Touch("story", 2); // this page preloads the first stage
    guest.Touch("open");
    EXPECT_TRUE(guest.RunUntil([] { return CommonPopup::ins->container->IsActive(); }));
    EXPECT_TRUE(guest.Logged("has no MapData"));
}

static bool IsSinging() { return GameController::THIS && GameController::THIS->isPlaying(); }

// Wins a song, and waits until its result is complete.
static void Win(Guest& guest, const char* song) {
    PlayerDataStore::SetPlayGameCount(5); // not the first start of the game
    PlayerDataStore::IsLoginBonusPopupShown = true;
    OpenSong(guest.app, song, DifficultMode::normal);
    ASSERT_TRUE(guest.RunUntil(IsSinging));
    GameController::THIS->score = 100;
    GameController::THIS->EndSong();
    ASSERT_TRUE(guest.ComesTo("GameResult"));
    guest.Run(11);
    while (guest.Has<RewardReceivedPopup>()) guest.Touch("dialog/take");
}

static void WinWeek(Guest& guest) { Win(guest, "blowitout"); }

TEST(Story, ContinuesWithTheNextSongOfAWeekThatWasLeft) {
    TemporaryFolder folder;
    {
        Guest guest({.data = folder});
        Win(guest, "quarter");
    }
    Guest guest({.data = folder});
    LevelController::UnlockToWeek(1);
    const auto play = [&] {
        guest.Open("ModeSelect5");
        if (!guest.Has<Button>("open")) guest.Touch("story");
        guest.Touch("open");
    };
    play();
    if (const char* pictures = std::getenv("SCREENS")) guest.SavePicture(std::string(pictures) + "/go on.png");
    guest.Touch("button 1");
    ASSERT_TRUE(guest.RunUntil(IsSinging));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "blowitout");
    EXPECT_EQ(TheLevel().weekScore, 100);

    play(); // the player has left in the middle of the song
    guest.Touch("button 2");
    ASSERT_TRUE(guest.RunUntil(IsSinging));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "slowboat");
    EXPECT_EQ(TheLevel().weekScore, 0);

    GameController::THIS->gameOver();
    ASSERT_TRUE(guest.ComesTo("GameResult"));
    play();
    ASSERT_TRUE(guest.ComesTo("Game")) << "a lost week begins again";
}

static int TimesTold(Guest& guest) {
    const auto labels = guest.game.FindAll<Label>();
    return int(std::ranges::count(labels, "A new week is open", &Label::text));
}

TEST(Story, SavesAClearedWeekBeforeTheFarewell) {
    TemporaryFolder folder;
    const auto tickets = [] { return PlayerDataStore::GetGachaItemCount("lantern-ticket"); };
    const auto sing = [](Guest& guest) {
        OpenSong(guest.app, "blowitout", DifficultMode::normal);
        ASSERT_TRUE(guest.RunUntil(IsSinging));
        GameController::THIS->EndSong();
        guest.Run(1);
        EXPECT_EQ(guest.Scene(), "Game") << "the singers should still be talking";
    };
    {
        Guest guest({.data = folder});
        sing(guest);
    }
    Guest guest({.data = folder});
    EXPECT_TRUE(PlayerDataStore::IsWeekCompleted(GameMode::StoryMode, TheLevel().GetSong("blowitout")->weekId));
    EXPECT_GT(tickets(), 0);
    sing(guest);
    const int won = tickets();
    ASSERT_TRUE(guest.ComesTo("GameResult"));
    EXPECT_EQ(tickets(), won) << "the tickets should be given only once";
}

TEST(Story, AnnouncesANewWeekOnceHoweverThePlayerLeavesTheLastOne) {
    TemporaryFolder folder;
    {
        Guest guest({.data = folder});
        WinWeek(guest);
    } // the game is closed before it announces the new week
    {
        Guest guest({.data = folder});
        WinWeek(guest);
        guest.Touch("next", 4);
        EXPECT_EQ(TimesTold(guest), 1) << "the week is unlocked, but wasn't announced yet";
    }
    {
        Guest guest({.data = folder});
        WinWeek(guest);
        guest.Touch("next", 4);
        EXPECT_EQ(TimesTold(guest), 0) << "the week was announced already";
    }
    Guest other;
    WinWeek(other);
    other.Touch("leave");
    ASSERT_TRUE(other.ComesTo("ModeSelect5"));
    other.Run(1);
    other.Touch("story");
    EXPECT_EQ(TimesTold(other), 1);
    EXPECT_EQ(other.Find<Label>("week")->text, "Tolliver");
    if (const char* pictures = std::getenv("SCREENS")) other.SavePicture(std::string(pictures) + "/new week.png");
}

TEST(Story, AnnouncesTheWeekThatTheLessonUnlocks) {
    Guest guest;
    PlayerDataStore::IsFirstTutorialPlay = false; // the player has left the lesson once
    Win(guest, "tutorial");
    guest.Touch("next", 4);
    EXPECT_EQ(TimesTold(guest), 1);
}

TEST(Story, ThePanelWithANewWeekIsAboveTheAdBanner) {
    Guest guest;
    WinWeek(guest);
    BannerArea::heightDevideWidth = 0.16f;
    guest.Run(0.1);
    guest.Touch("next", 4);
    EXPECT_GT(FindOnScreen(guest.app.game, "week clear/on").value().y, 0.25f * ScreenSize().x);
    BannerArea::heightDevideWidth = 0;
}

TEST(Story, BeginsAgainAfterItsEnd) {
    TemporaryFolder folder;
    const auto seeWhereItLeads = [](Guest& guest) {
        EXPECT_TRUE(guest.Has<Label>("words after the end"));
        if (const char* pictures = std::getenv("SCREENS"))
            guest.SavePicture(std::string(pictures) + "/after the end.png");
        EXPECT_NE(guest.Find<Label>("board/words")->text, "Wake the Morning") << "the player has cleared that week";
        guest.Touch("story");
        EXPECT_EQ(guest.Find<Label>("week")->text, "Marl");
    };
    {
        Guest guest({.data = folder});
        LevelController::UnlockToWeek(3);
        for (int week : {1, 2}) TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, week, true);
        ModeSelectController::wayBack = "Achievements"; // an achievement has led to this week
        Win(guest, "fiveminutes");
        guest.Touch("next", 6);
        EXPECT_TRUE(guest.Find<Label>("week")->text.starts_with("DOZEN")) << "as the map calls the week";
        guest.Touch("on");
        ASSERT_TRUE(guest.ComesTo("ModeSelect5"));
        guest.Run(1);
        seeWhereItLeads(guest);
    }
    Guest guest({.data = folder}); // after a restart
    guest.Open("ModeSelect5");
    if (guest.Has<Button>("back")) guest.Touch("back");
    seeWhereItLeads(guest);
}

}
