// The notice board in the hub, banners on the first screen, and notices of new versions, as a player meets them.
#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_console.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/banner_ads.h"
#include "game/flow/banners/local_ads_banner_controller.h"
#include "game/flow/notices/notice_new_version_controller.h"
#include "game/flow/songs/song_ui.h"
#include "game/screens/browser/week_select.h"
#include "game/services/remote/remote_config.h"
#include "game/start/start.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/playthrough/playthrough.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>
#include <thread>

namespace turnsong {

struct Reader : Playthrough {
    using Playthrough::Playthrough;

    std::string Text(const char* label) { return Find<Label>(label)->text; }
    // Opens the hub, turns the board to this notice, and taps it.
    void Read(const char* paper) {
        Open("ModeSelect5");
        for (int i = 0; i < 5 && Text("board/words") != paper; ++i) Touch("board/after", 0.2);
        EXPECT_EQ(Text("board/words"), paper);
        Touch("board/words");
    }
    // The selected tab of a song list. Empty if it is outside of the screen.
    std::string MarkedTab() {
        const auto& tab = *Find<Drawable>("lit")->object->parent;
        const float edge = Camera::Of(tab.layer).ToWorld(Vec2()).x;
        const Box box = tab.Need<RectArea>().World();
        return box.min.x >= edge && box.max.x <= -edge ? tab.GetBelow<Label>()->text : "";
    }
};

TEST(Board, WrapsAroundAtBothEnds) {
    Reader player;
    player.Open("ModeSelect5");
    EXPECT_EQ(player.Text("board/words"), "Wake the Morning");
    player.Touch("board/before");
    EXPECT_EQ(player.Text("board/words"), "The Masquerade");
    player.Touch("board/after");
    EXPECT_EQ(player.Text("board/words"), "Wake the Morning");
    EXPECT_FALSE(player.Has<Button>("news/event")) << "the event has a notice on the board instead";
    EXPECT_TRUE(StorageRegistry::Instance().GetAdsBannerStorage().GetBannerCounters().bannerCounters.empty());
}

TEST(Board, ShowsADescriptionIfThereIsALabelForIt) {
    Reader player;
    player.Open("ModeSelect5");
    auto& paper = *player.Find<LocalAdsBannerItemController>();
    paper.descriptionTxt = paper.object->AddNew("description")->Add<Label>();
    player.Touch("board/before");
    EXPECT_EQ(player.Text("board/description"), "Everybody has dressed up as somebody else. Listen closely!");
}

TEST(Board, EachNoticeOpensWhatItNames) {
    Reader player;
    player.Read("Wake the Morning");
    EXPECT_EQ(TheLevel().GetWeekIdByWeek(TheLevel().currentWeek), "morning");
    EXPECT_TRUE(player.Has<WeekSelect>());
    player.Touch("StoryMode/screen/column/back");
    player.Read("More songs");
    EXPECT_TRUE(player.Has<RectArea>("FreePlay/screen/column"));
    EXPECT_EQ(player.Find<SongUI>()->song->id, "anytime");
    EXPECT_EQ(player.MarkedTab(), "Mistress Pendle");
    player.Touch("FreePlay/screen/column/back");
    player.Read("Practise in peace");
    EXPECT_EQ(TheLevel().gameMode, GameMode::PracticeFreePlay);
    EXPECT_EQ(player.MarkedTab(), "All") << "the week of the notice isn't unlocked yet";
    player.Touch("PracticeFreePlay/screen/column/back");
    player.Read("The Masquerade");
    EXPECT_TRUE(player.ComesTo("EventRegular", 10));
    player.ExpectNoErrors();
}

TEST(Board, HasNoNoticeOfAModeThatRemoteValuesHaveClosed) {
    for (const bool isClosed : {false, true}) {
        Reader player;
        player.Open("ModeSelect5");
        player.app.analytics.SetValue("PRACMODEE", isClosed ? "0" : "1");
        RemoteConfig::ins->onRemoteConfigLoad.Invoke();
        for (int i = 0; i < 2; ++i) player.Touch("board/after", 0.2);
        EXPECT_EQ(player.Text("board/words"), isClosed ? "The Masquerade" : "Practise in peace");
    }
}

TEST(Board, LeavesFreePlayAsItWas) {
    Reader player;
    const auto tabNextTime = [&] {
        player.Touch("FreePlay/screen/column/back");
        player.Touch("free play");
        return player.MarkedTab();
    };
    player.Read("More songs");
    player.Open("ModeSelect5"); // as after playing one of the songs
    EXPECT_EQ(player.MarkedTab(), "Mistress Pendle");
    EXPECT_EQ(tabNextTime(), "All");
    player.Touch("FreePlay/screen/column/back");
    player.Read("More songs");
    player.Touch("Tab_7extra");
    EXPECT_EQ(tabNextTime(), "Mistress Pendle") << "the player has chosen this tab";
}

TEST(Board, ShowsTheNoticesOfANewCatalogue) {
    Reader player;
    player.Open("ModeSelect5");
    TheLevel().songData->localAdsBanners.front().text = "The cellar is open"; // as in a new catalogue
    SongDataLoaderController::ins->onDownloadedSongData.Invoke();
    EXPECT_EQ(player.Text("board/words"), "The cellar is open");
}

TEST(Board, HasNoticesOfItsOwnUntilThereIsACatalogue) {
    Reader player;
    player.Open("ModeSelect5");
    auto& board = *player.Find<LocalAdsBannerController>();
    board.localAdsBanners = {{.adsId = "local", .text = "The songs are on their way"}};
    const SongDataPtr catalogue = std::exchange(TheLevel().songData, nullptr);
    board.UpdateNotices();
    EXPECT_EQ(player.Text("board/words"), "The songs are on their way");
    TheLevel().songData = catalogue;
    board.UpdateNotices();
    EXPECT_EQ(player.Text("board/words"), "Wake the Morning");
}

TEST(Board, SaysThatAnEventIsOver) {
    Reader player;
    player.Open("ModeSelect5");
    player.Touch("board/before");
    GameConfig::EVENT_SYSTEM_ENABLE = 0;
    player.Touch("board/words", 0.5);
    EXPECT_EQ(player.Scene(), "ModeSelect5");
    EXPECT_TRUE(player.Has<Toast>());
    EXPECT_NE(player.Text("board/words"), "The Masquerade") << "the notice should disappear afterwards";
}

TEST(Hub, OpensTheCurrentEventFromAButtonThatNamesNone) {
    Reader player;
    player.Open("ModeSelect5");
    ModeSelectController::ins->OnClickRegularEvent("");
    EXPECT_TRUE(player.ComesTo("EventRegular", 10));
}

TEST(Board, AnEventWhoseSongsAreGoneIsOver) {
    Reader player;
    player.Read("The Masquerade");
    ASSERT_TRUE(player.ComesTo("EventRegular", 10));
    player.Run(1);
    std::erase_if(TheLevel().songData->listSong, [](const SongPtr& song) { return song->weekId == "masks-stairs"; });
    TheLevel().PrepareListSong();
    player.Touch("next", 0.5);
    EXPECT_TRUE(player.Has<Toast>());
}

TEST(Board, IsGoneWhenItIsSwitchedOff) {
    Reader player;
    player.app.analytics.SetValue("LOCALABE", "0");
    player.Open("ModeSelect5");
    EXPECT_FALSE(player.Has<Button>("board"));
    EXPECT_TRUE(player.Has<Button>("news/event"));
}

TEST(Board, CanBeShownTogetherWithTheSignOfAnEvent) {
    Reader player;
    player.app.analytics.SetValue("LOCALABE", "2");
    player.Open("ModeSelect5");
    EXPECT_EQ(player.Text("board/words"), "Wake the Morning");
    player.Touch("news/event");
    EXPECT_TRUE(player.ComesTo("EventRegular", 10));
}

// ---- the first screen

class FirstScreen : public testing::Test {
protected:
    FirstScreen() {
        server.offered = GameContent().front().parent_path() / "offered";
        server.web.Serve("/SongData", {.body = ReadFile(server.offered / "SongData")});
        server.remoteValues["SONGDTURL"] = server.web.Address("/SongData");
        server.ConfigurePlayer(folder);
    }

    void OpenWithBanner(Reader& player) {
        StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
        player.Open("Home");
        ASSERT_TRUE(player.RunUntil([&] { return player.Has<Label>("home banner/words"); }));
    }

    const TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
};

TEST_F(FirstScreen, OpensTheSongOfABannerFromTheServer) {
    Reader player({.data = folder});
    PlayerDataStore::SetPlayGameCount(3);
    TheLevel().SetGameMode(GameMode::StoryMode);
    OpenWithBanner(player);
    EXPECT_EQ(player.Text("home banner/words"), "Drizzle is here!\nSing Rough Crossing");
    EXPECT_FALSE(player.Has<Button>("home banner/after")) << "there is only one banner";
    PlayerDataStore::IsLoginBonusPopupShown = true;
    ASSERT_TRUE(player.RunUntil([] { return SongDataLoaderController::ins->isDownloadedSongData; }));
    SongDataLoaderController::ins->isDownloadedSongData = false;
    player.app.settings.SetText("ModeSelect5subScene", "StoryMode"); // the page that was open when the game was closed
    player.Touch("home banner/words", 3);
    EXPECT_EQ(player.Scene(), "Home") << "the catalogue with the song isn't loaded yet";
    SongDataLoaderController::ins->isDownloadedSongData = true;
    ASSERT_TRUE(player.ComesTo("ModeSelect5", 10));
    player.Run(1);
    EXPECT_TRUE(player.Has<RectArea>("FreePlay/screen/column"));
    EXPECT_EQ(player.Find<SongUI>()->song->id, "roughcrossing") << "the song should be the first in the list";
    EXPECT_EQ(player.MarkedTab(), "Drizzle");
    EXPECT_FALSE(player.Has<WeekSelect>());
    EXPECT_TRUE(player.app.device.openedLinks.empty());
}

TEST_F(FirstScreen, ABannerLeadsToTheTutorialFirstAndThenToItsSong) {
    Reader player({.data = folder});
    OpenWithBanner(player);
    player.Touch("home banner/words");
    ASSERT_TRUE(player.ComesTo("Game"));
    EXPECT_TRUE(TheLevel().IsTutorialSong());
    OpenWithBanner(player); // the lesson leads back here
    player.Touch("home banner/words");
    ASSERT_TRUE(player.ComesTo("ModeSelect5"));
    player.Run(1);
    EXPECT_EQ(player.Find<SongUI>()->song->id, "roughcrossing");
}

TEST_F(FirstScreen, ShowsTheDownloadOfNewSongsUntilThePlayerSkipsIt) {
    server.web.Serve("/SongData", {.body = std::string(2000, '-'), .length = 20});
    Reader player({.data = folder});
    StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
    player.Open("Home");
    const auto isToldOf = [] { return SceneLoading::Instance().loadingText->text.starts_with("Loading new songs: "); };
    ASSERT_TRUE(player.RunUntil(isToldOf));
    player.Touch("skip");
    player.Touch("button 2");
    EXPECT_FALSE(LoadingScreen::IsShown());
    LoadingScreen::Show();
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    player.Run(0.1);
    EXPECT_FALSE(isToldOf()) << "the loading screen is for something else now";
    LoadingScreen::Hide();
    player.Run(0.5);
    player.Touch("enter");
    EXPECT_TRUE(player.RunUntil([&] { return player.Scene() != "Home"; }));
}

// ---- weeks that this game lacks

TEST(OtherWeeks, AreAnnouncedAfterTheLastWeek) {
    Reader player;
    player.Open("ModeSelect5");
    BannerMemory::Instance().listBanner = {{{.gameId = "Android", .text = "soon", .week = "Drizzle"},
                                            {.gameId = "Android", .text = "has it", .week = "Dozen"},
                                            {.gameId = "Android", .text = "again", .week = "Drizzle"}}};
    player.Touch("story");
    TheLevel().currentWeek = 3;
    player.Touch("column/arrows/after");
    EXPECT_EQ(player.Text("column/week"), "DRIZZLE");
    EXPECT_EQ(player.Text("news/words"), "soon");
    for (const char* button : {"open", "locked", "difficulty"}) EXPECT_FALSE(player.Has<RectArea>(button)) << button;
    // As if other fingers had tapped these buttons just before they disappeared. Nothing may happen.
    ModeSelectController::ins->OnClickStartStoryMode();
    ModeSelectController::ins->OnClickTryWeekWithAds();
    player.Touch("column/arrows/after");
    EXPECT_EQ(player.Text("column/week"), "VOLUTE");
    EXPECT_TRUE(player.Has<Button>("open"));
    player.Touch("column/arrows/before");
    player.Touch("column/arrows/before");
    EXPECT_EQ(player.Text("column/week"), "DOZEN");
    player.ExpectNoErrors();
}

// ---- request to contact the developers

TEST(Contact, IsAskedForInSomeCountries) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.ConfigurePlayer(folder);
    const struct {
        const char *answer, *countries;
        bool isAsked;
    } cases[] = {{R"({"status": "success", "countryCode": "DE"})", "CN,DE", true},
                 {R"({"status": "success", "countryCode": "DE"})", "CN, DE", false},
                 {R"({"status": "fail"})", "", false}};
    for (const auto& [answer, countries, isAsked] : cases) {
        server.web.Serve("/json", {.body = answer});
        Reader player({.data = folder});
        player.app.analytics.SetValue("COUNTRYNCA", countries);
        player.Open("ModeSelect5");
        const auto isThere = [&] { return player.Has<Button>("contact"); };
        EXPECT_EQ(player.RunUntil(isThere, isAsked ? 30 : 1), isAsked) << countries;
        if (!isAsked) continue;
        player.Touch("contact/close");
        EXPECT_FALSE(isThere());
    }
}

// ---- new versions

TEST(NewVersion, IsOfferedBeforeTheNextSong) {
    Reader player;
    GameConfig::WEEK_ID_HAS_NEW_VERSION = "bell,lamp";
    GameConfig::NEW_VERSION_GAME_URL = "https://example.com/new";
    OpenSong(player.app, "slowboat", DifficultMode::easy, GameMode::StoryMode);
    ASSERT_TRUE(player.PlayToResult());
    player.Touch("next");
    EXPECT_NE(player.Text("dialog/message")
                  .find("<color=#FF8000>Quarter to Never</color> from "
                        "<color=#FF8000>Mistress Pendle</color>"),
              std::string::npos);
    player.Touch("button 1");
    player.Touch("button 1");
    EXPECT_EQ(player.app.device.openedLinks.size(), 2u);
    player.Touch("button 2");
    EXPECT_TRUE(player.ComesTo("Game"));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "quarter");

    std::string told;
    for (const auto& event : player.app.analytics.events)
        if (event.name.ends_with("StoryMode_song_index_1"))
            told += event.name + " " + std::to_string(event.value > 0) + "\n";
    EXPECT_EQ(told, "Start:StoryMode_song_index_1 0\nComplete:StoryMode_song_index_1 1\n");
}

TEST(NewVersion, IsNotOfferedForASongWithoutAWeek) {
    Reader player;
    EXPECT_FALSE(NoticeNewVersionController::HasNewVersionOfWeek("")) << "by default, no week has one";
}

TEST(NewVersion, IsOfferedByADebugCommand) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.web.Serve("/ads_master.json", {.body = R"({"list": [{"adsId": "force-update", "url": "http://a/new"}]})"});
    server.ConfigurePlayer(folder);
    Reader player({.data = folder});
    PlayerDataStore::IsDebugMode = true;
    player.Open("ModeSelect5");
    ASSERT_TRUE(DebugConsole::Instance().Run("dfu"));
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<Button>("dialog/update"); }));
    player.Run(1);
    player.Touch("dialog/update");
    EXPECT_EQ(player.app.device.openedLinks, std::vector<std::string>{"http://a/new"});
    EXPECT_EQ(player.app.analytics.events.back().name, "BannerAds:Click-force-update");
    EXPECT_TRUE(player.Has<Button>("dialog/update")) << "the dialog should stay until the game is updated";
}

TEST(NewVersion, IsNeededOnceEnoughOfTheStoryIsCleared) {
    const struct {
        int last;
        std::vector<const char*> cleared;
        bool isNeeded;
    } cases[] = {{-1, {"pier", "lamp", "bell"}, false},
                 {-1, {"pier", "lamp", "bell", "morning"}, true},
                 {1, {"lamp"}, false},
                 {1, {"pier", "lamp"}, true},
                 {9, {"pier", "lamp", "bell", "morning"}, false}};
    for (const auto& [last, cleared, isNeeded] : cases) {
        Reader player;
        GameConfig::IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK = 1;
        GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = last;
        for (const char* week : cleared) PlayerDataStore::SetWeekCompleted(GameMode::StoryMode, week, 1);
        player.Open("ModeSelect5");
        EXPECT_EQ(player.Has<Button>("dialog/update"), isNeeded) << last;
        if (!isNeeded) continue;
        player.Touch("dialog/update");
        EXPECT_FALSE(player.Has<Button>("dialog/update")) << "there is no page to open, so the dialog closes";
    }
}

TEST(NewVersion, IsNeededEvenIfTheHubReopensWithAListOfSongs) {
    Reader player;
    GameConfig::IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK = 1;
    player.Open("ModeSelect5");
    player.Touch("free play");
    for (const char* week : {"pier", "lamp", "bell", "morning"})
        PlayerDataStore::SetWeekCompleted(GameMode::StoryMode, week, 1);
    player.Open("ModeSelect5");
    EXPECT_TRUE(player.Has<RectArea>("FreePlay/screen/column"));
    GameConfig::NEW_VERSION_GAME_URL_FORCE_UPDATE = "https://example.com/news?language={}";
    player.Touch("dialog/update");
    EXPECT_EQ(player.app.device.openedLinks, std::vector<std::string>{"https://example.com/news?language=en"});
}

}
