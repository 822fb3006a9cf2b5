// Plays the whole story like a new player, from the first countdown to the last farewell.
#include "engine/ui/find_part.h"
#include "game/ads/banner_area.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/saved_week.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(Story, LeadsFromTheFirstCountDownToTheLastFarewell) {
    Playthrough player;
    OpenSong(player.app, "", DifficultMode::easy);
    const struct {
        const char* id;
        bool endsWeek;
    } songs[] = {{"tutorial", true},    {"slowboat", false},  {"quarter", false}, {"blowitout", true},
                 {"sideways", false},   {"sinking", false},   {"brighter", true}, {"counting", false},
                 {"nightshift", false}, {"fiveminutes", true}};
    for (const auto& [id, endsWeek] : songs) {
        SCOPED_TRACE(id);
        ASSERT_TRUE(player.PlayToResult());
        EXPECT_EQ(TheLevel().GetCurrentSong()->id, id);
        player.Touch("next", 2);
        if (endsWeek) player.Tap("on"); // continues from the panel with the new week
    }
    EXPECT_TRUE(player.ComesTo("ModeSelect5", 20)) << "to the menu, not " << player.Scene();
    player.ExpectNoErrors();
}

TEST(Story, ReportsAWeekWithoutAStage) {
    Playthrough player;
    const auto none = std::make_shared<Template>();
    none->object = std::make_unique<Object>();
    player.app.resources.Add("maps/slowboat", none);
    LevelController::UnlockToWeek(1);
    player.Open("ModeSelect5");
    player.Touch("story", 2); // this page preloads the first stage
    player.Touch("open");
    EXPECT_TRUE(player.RunUntil([] { return CommonPopup::ins->container->IsActive(); }));
    EXPECT_TRUE(player.Logged("has no MapData"));
}

static bool IsSinging() { return GameController::THIS && GameController::THIS->isPlaying(); }

// Wins a song, and waits until its result is complete.
static void Win(Playthrough& player, const char* song) {
    PlayerDataStore::SetPlayGameCount(5); // not the first start of the game
    PlayerDataStore::IsLoginBonusPopupShown = true;
    OpenSong(player.app, song, DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil(IsSinging));
    GameController::THIS->score = 100;
    GameController::THIS->EndSong();
    ASSERT_TRUE(player.ComesTo("GameResult"));
    player.Run(11);
    while (player.Has<RewardReceivedPopup>()) player.Touch("dialog/take");
}

static void WinWeek(Playthrough& player) { Win(player, "blowitout"); }

TEST(Story, ContinuesWithTheNextSongOfAWeekThatWasLeft) {
    TemporaryFolder folder;
    {
        Playthrough player({.data = folder});
        Win(player, "quarter");
    }
    Playthrough player({.data = folder});
    LevelController::UnlockToWeek(1);
    const auto play = [&] {
        player.Open("ModeSelect5");
        if (!player.Has<Button>("open")) player.Touch("story");
        player.Touch("open");
    };
    play();
    if (const char* pictures = std::getenv("SCREENS")) player.SavePicture(std::string(pictures) + "/go on.png");
    player.Touch("button 1");
    ASSERT_TRUE(player.RunUntil(IsSinging));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "blowitout");
    EXPECT_EQ(TheLevel().weekScore, 100);

    play(); // the player has left in the middle of the song
    player.Touch("button 2");
    ASSERT_TRUE(player.RunUntil(IsSinging));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "slowboat");
    EXPECT_EQ(TheLevel().weekScore, 0);

    GameController::THIS->gameOver();
    ASSERT_TRUE(player.ComesTo("GameResult"));
    play();
    ASSERT_TRUE(player.ComesTo("Game")) << "a lost week begins again";
}

TEST(Story, KeepsAWeekThatWasLeftWhileAnotherIsPlayed) {
    Playthrough player;
    Win(player, "quarter");
    Win(player, "tutorial"); // a week of its own
    TheLevel().currentWeek = TheLevel().GetSong("quarter")->week;
    ASSERT_TRUE(SavedWeek::Find());
    EXPECT_EQ(SavedWeek::Find()->next->id, "blowitout");
}

static int WeekAnnouncements(Playthrough& player) {
    const auto labels = player.game.FindAll<Label>();
    return int(std::ranges::count(labels, "A new week is open", &Label::text));
}

TEST(Story, SavesAClearedWeekBeforeTheFarewell) {
    TemporaryFolder folder;
    const auto tickets = [] { return PlayerDataStore::GetGachaItemCount("lantern-ticket"); };
    const auto sing = [](Playthrough& player) {
        OpenSong(player.app, "blowitout", DifficultMode::normal);
        ASSERT_TRUE(player.RunUntil(IsSinging));
        GameController::THIS->EndSong();
        player.Run(1);
        EXPECT_EQ(player.Scene(), "Game") << "the singers should still be talking";
    };
    {
        Playthrough player({.data = folder});
        sing(player);
    }
    Playthrough player({.data = folder});
    EXPECT_TRUE(PlayerDataStore::IsWeekCompleted(GameMode::StoryMode, TheLevel().GetSong("blowitout")->weekId));
    EXPECT_GT(tickets(), 0);
    sing(player);
    const int won = tickets();
    ASSERT_TRUE(player.ComesTo("GameResult"));
    EXPECT_EQ(tickets(), won) << "the tickets should be given only once";
}

TEST(Story, AnnouncesANewWeekOnceHoweverThePlayerLeavesTheLastOne) {
    TemporaryFolder folder;
    {
        Playthrough player({.data = folder});
        WinWeek(player);
    } // the game is closed before it announces the new week
    {
        Playthrough player({.data = folder});
        WinWeek(player);
        player.Touch("next", 4);
        EXPECT_EQ(WeekAnnouncements(player), 1) << "the week is unlocked, but wasn't announced yet";
    }
    {
        Playthrough player({.data = folder});
        WinWeek(player);
        player.Touch("next", 4);
        EXPECT_EQ(WeekAnnouncements(player), 0) << "the week was announced already";
    }
    Playthrough other;
    WinWeek(other);
    other.Touch("leave");
    ASSERT_TRUE(other.ComesTo("ModeSelect5"));
    other.Run(1);
    other.Touch("story");
    EXPECT_EQ(WeekAnnouncements(other), 1);
    EXPECT_EQ(other.Find<Label>("week")->text, "TOLLIVER");
    if (const char* pictures = std::getenv("SCREENS")) other.SavePicture(std::string(pictures) + "/new week.png");
}

TEST(Story, AnnouncesTheWeekThatTheLessonUnlocks) {
    Playthrough player;
    PlayerDataStore::IsFirstTutorialPlay = false; // the player has left the lesson once
    Win(player, "tutorial");
    player.Touch("next", 4);
    EXPECT_EQ(WeekAnnouncements(player), 1);
}

TEST(Story, ThePanelWithANewWeekIsAboveTheAdBanner) {
    Playthrough player;
    WinWeek(player);
    BannerArea::heightDevideWidth = 0.16f;
    player.Run(0.1);
    player.Touch("next", 4);
    EXPECT_GT(FindOnScreen(player.app.game, "week clear/on").value().y, 0.25f * ScreenSize().x);
    BannerArea::heightDevideWidth = 0;
}

TEST(Story, BeginsAgainAfterItsEnd) {
    TemporaryFolder folder;
    const auto seeWhereItLeads = [](Playthrough& player) {
        EXPECT_TRUE(player.Has<Label>("words after the end"));
        if (const char* pictures = std::getenv("SCREENS"))
            player.SavePicture(std::string(pictures) + "/after the end.png");
        EXPECT_NE(player.Find<Label>("board/words")->text, "Wake the Morning") << "the player has cleared that week";
        player.Touch("story");
        EXPECT_EQ(player.Find<Label>("week")->text, "MARL");
    };
    {
        Playthrough player({.data = folder});
        LevelController::UnlockToWeek(3);
        for (int week : {1, 2}) TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, week, true);
        ModeSelectController::pageToReopen = "Achievements"; // an achievement has led to this week
        Win(player, "fiveminutes");
        player.Touch("next", 6);
        EXPECT_TRUE(player.Find<Label>("week")->text.starts_with("DOZEN")) << "as the map calls the week";
        player.Touch("on");
        ASSERT_TRUE(player.ComesTo("ModeSelect5"));
        player.Run(1);
        seeWhereItLeads(player);
    }
    Playthrough player({.data = folder}); // after a restart
    player.Open("ModeSelect5");
    if (player.Has<Button>("back")) player.Touch("back");
    seeWhereItLeads(player);
}

}
