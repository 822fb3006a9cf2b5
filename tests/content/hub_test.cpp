// From the first touch to a song: home, the hub and its panels, and the settings.
#include "engine/base/background.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"
#include "engine/ui/scroll.h"
#include "game/ads/ads_manager.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/songs_of_target.h"
#include "game/flow/boards/screens/player_pp_ranking_controller.h"
#include "game/flow/boards/screens/song_pp_ranking_controller.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/player_info.h"
#include "game/flow/songs/list_song_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/browser/week_select.h"
#include "game/screens/home/select_player_avatar_popup.h"
#include "game/screens/home/setting_screen.h"
#include "game/services/remote/remote_config.h"
#include "game/sound/audio_manager2.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/something_went_wrong.h"
#include "tests/support/playthrough/playthrough.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

struct Player : Playthrough {
    using Playthrough::Playthrough;

    void Touch(const char* part) { Playthrough::Touch(part, 0.5); }
    void GoBack() {
        app.input.PressKey(Key::Back);
        Frame();
        app.input.ReleaseKey(Key::Back);
        Run(0.5);
    }
    std::string Text(const char* label) { return Find<Label>(label)->text; }
};

TEST(Home, LeadsIntoTheLessonFirstAndIntoTheHubFromThenOn) {
    const TemporaryFolder data;
    {
        Player player({.data = data});
        StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
        player.Open("Home");
        EXPECT_EQ(PlayerDataStore::GetPlayGameCount(), 1);
        player.Touch("enter");
        ASSERT_TRUE(player.RunUntil([&] { return player.Scene() == "Game"; }, 5));
        EXPECT_EQ(TheLevel().GetCurrentSong()->id, "tutorial");
        player.Open("Home");
        EXPECT_EQ(PlayerDataStore::GetPlayGameCount(), 1)
            << "a return to this screen doesn't count as a start of the game";
    }
    Player player({.data = data});
    player.Open("Home");
    EXPECT_EQ(PlayerDataStore::GetPlayGameCount(), 2);
    player.Touch("enter");
    EXPECT_TRUE(player.RunUntil([&] { return player.Scene() == "ModeSelect5"; }, 5));
}

TEST(Home, AsksOnceForConsentToAdsIfThatIsRequired) {
    const TemporaryFolder data;
    Files(data).Write("remote_values.json", R"({"GDPRENABLE": 1})");
    for (const bool isAsked : {true, false}) {
        Player player({.data = data});
        StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
        player.Open("Home");
        ASSERT_EQ(CommonPopup::ins->container->IsActive(), isAsked);
        if (isAsked) {
            player.GoBack(); // doesn't count as an answer
            player.Touch("button 2");
        }
        EXPECT_EQ(player.app.settings.GetInt("ad_consent"), 2);
        player.Touch("enter");
        EXPECT_TRUE(player.RunUntil([&] { return player.Scene() != "Home"; }, 5));
    }
}

TEST(Hub, LeadsBackToTheFirstScreenThroughItsSettings) {
    Player player;
    player.Open("ModeSelect5");
    player.Touch("settings");
    player.Find<ScrollView>("Settings/screen/column/list")->SetPosition({0, 1});
    player.Run(0.5);
    player.Touch("title screen");
    EXPECT_TRUE(player.RunUntil([&] { return player.Scene() == "Home"; }, 5));
}

TEST(Hub, KeepsATypedNameThatWasNotSaved) {
    Player player;
    PlayerStorage& own = StorageRegistry::Instance().GetPlayerStorage();
    player.Open("ModeSelect5");
    player.Touch("player/name");
    auto& field = *player.Find<TextField>("name panel/dialog/name");
    EXPECT_EQ(field.text, "");
    field.Set("Lot");
    player.Touch("name panel/dialog/back");
    player.Touch("player/name");
    EXPECT_EQ(field.text, "Lot");
    player.Touch("name panel/dialog/back");
    own.SetPlayerName("Lotte"); // on another screen
    player.Touch("player/name");
    EXPECT_EQ(field.text, "Lotte");
}

TEST(Hub, ShowsThePictureThatWasChosenForTheBoards) {
    Player player;
    player.Open("ModeSelect5");
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    player.Run(0.5);
    player.Find<Dropdown>("name/picture")->Set(2);
    EXPECT_EQ(StorageRegistry::Instance().GetPlayerStorage().GetPlayerAvatarId(), "art/singers/marl/icon");
    player.Touch("name panel/dialog/back");
    ModeSelectController::ins->GoBack();
    player.Run(0.5);
    EXPECT_EQ(player.Find<Image>("picture/face")->picture->name, "art/singers/marl/icon");
}

TEST(Hub, OffersAllPicturesExceptTheOneInUse) {
    Player player;
    player.Open("ModeSelect5");
    const auto chosen = [] { return StorageRegistry::Instance().GetPlayerStorage().GetPlayerAvatarId(); };
    const auto openBoard = [&] {
        ModeSelectController::ins->OnClickPlayerPPRankingButton();
        player.Run(0.5);
        return player.Find<Dropdown>("name/picture");
    };
    const auto closeBoard = [&] {
        player.Touch("name panel/dialog/back");
        ModeSelectController::ins->GoBack();
        player.Run(0.5);
    };
    player.Touch("player/picture");
    player.Touch("choose");
    const std::string first = chosen();
    openBoard()->Set(2);
    closeBoard();
    player.Touch("player/picture");
    for (const PlayerAvatarItem* cell : player.game.FindAll<PlayerAvatarItem>())
        EXPECT_EQ(cell->selectButton->object->IsActive(), cell->id != chosen()) << cell->id;
    player.Touch("choose");
    EXPECT_NE(chosen(), first);

    auto& faces = *openBoard();
    EXPECT_EQ(faces.image->picture->name, chosen());
    const std::string last = faces.options.back().picture->name;
    TheLevel().PrepareListSong(std::make_shared<SongData>()); // a new catalogue was loaded
    faces.Set(int(faces.options.size()) - 1);
    EXPECT_EQ(chosen(), last);
}

TEST(Hub, SaysThatTheStoryIsOverOnceAllWeeksAreCleared) {
    Player player;
    for (int week : {3, 1, 2}) { // in any order, because an advert unlocks any week
        player.Open("ModeSelect5");
        EXPECT_TRUE(player.Has<Label>("story/words"));
        TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, week, true);
    }
    player.Open("ModeSelect5");
    EXPECT_TRUE(player.Has<Label>("story/words after the end"));
    EXPECT_FALSE(player.Has<Label>("story/words"));
}

TEST(Hub, ReopensTheLastPageUnlessThePlayerClosedIt) {
    Player player;
    player.Open("ModeSelect5");
    EXPECT_EQ(TheLevel().gameMode, GameMode::StoryMode);
    player.Touch("free play");
    EXPECT_TRUE(player.Has<RectArea>("FreePlay/screen/column"));
    EXPECT_FALSE(player.Has<Button>("menu/screen/column/settings")) << "the menu should be inactive below a page";
    EXPECT_EQ(TheLevel().gameMode, GameMode::FreePlay);
    player.Open("ModeSelect5");
    EXPECT_TRUE(player.Has<RectArea>("FreePlay/screen/column"));

    player.GoBack();
    EXPECT_TRUE(player.Has<Button>("settings"));
    EXPECT_EQ(TheLevel().gameMode, GameMode::StoryMode);
    player.Open("ModeSelect5");
    EXPECT_FALSE(player.Has<RectArea>("FreePlay/screen/column"));

    player.GoBack();
    EXPECT_TRUE(player.Has<Label>("dialog/message"))
        << "nothing else is open, so the dialog asks whether to leave the game";
    player.GoBack();
    EXPECT_FALSE(player.Has<Label>("dialog/message"));
}

TEST(Hub, OffersTheOptionsOfASongWhicheverListWasSeenLast) {
    Player player;
    player.Open("ModeSelect5");
    for (const char* list : {"free play", "practice"}) {
        player.Touch(list);
        player.GoBack();
    }
    player.Touch("free play");
    player.Touch("open/options");
    EXPECT_TRUE(player.Has<Label>("how to play/covers/panel/title"));
}

TEST(Hub, AsksOnceAboutNewSongsEvenIfTwoPagesAreOpen) {
    Player player;
    player.Open("ModeSelect5");
    for (const char* part : {"free play", "open/options", "others/story"}) player.Touch(part);
    SongDataLoaderController::ins->onDownloadedSongData.Invoke();
    player.Run(0.5);
    player.Touch("button 1");
    EXPECT_FALSE(player.Has<Label>("dialog/message"));
}

TEST(Hub, IgnoresATapThatWasMeantForThePageThatJustClosed) {
    Player player;
    player.Open("ModeSelect5");
    // The back button of a page. The menu has the player's picture at the same place.
    const Vec2 back{68 / 640.0f, 1 - 68 * 540 / 640.0f / 960};
    for (const double pause : {0.05, 0.15, 0.3}) {
        player.Touch("story");
        player.Tap(back);
        player.Run(pause);
        player.Tap(back);
        player.Run(0.5);
        EXPECT_FALSE(player.Has<Layout>("dialog")) << pause;
        EXPECT_TRUE(player.Has<Button>("settings"));
    }
    player.Tap(back);
    player.Run(0.5);
    EXPECT_TRUE(player.Has<Layout>("dialog"));
}

TEST(Hub, ShowsOnAShortPhoneThatThereIsMoreBelow) {
    Player player;
    player.Open("ModeSelect5");
    const auto heading = FindOnScreen(player.game, "word for others");
    ASSERT_TRUE(heading);
    EXPECT_TRUE(heading->y > 0 && heading->y < 960) << heading->y;
}

TEST(Hub, ShowsTheMenuInsteadOfAPageThatIsGone) {
    Player player;
    player.app.settings.SetText("ModeSelect5subScene", "Racing");
    player.Open("ModeSelect5");
    EXPECT_TRUE(player.Has<Button>("settings"));
    EXPECT_EQ(player.app.settings.GetText("ModeSelect5subScene"), "");
    player.ExpectNoErrors();
    ModeSelectController::ins->OpenSubScreen("StoreyMode"); // misspelled, as it could be in a notice
    EXPECT_TRUE(player.Logged("no page StoreyMode"));
}

TEST(Hub, ShowsTheMenuInsteadOfAModeThatRemoteValuesHaveClosed) {
    for (const bool isClosed : {false, true}) {
        Player player;
        player.Open("ModeSelect5");
        ModeSelectController::ins->OnClickFreePlayTwoZorbel();
        if (isClosed) player.app.analytics.SetValue("OTWOZB", "0");
        player.Open("ModeSelect5");
        EXPECT_EQ(player.Has<Button>("settings"), isClosed);
        EXPECT_EQ(TheLevel().gameMode, isClosed ? GameMode::StoryMode : GameMode::TwoZorbel);
    }
}

TEST(Hub, ShowsAModeAsSoonAsRemoteValuesAllowIt) {
    Player player;
    player.app.analytics.SetValue("OTWOZB", "0");
    player.Open("ModeSelect5");
    EXPECT_FALSE(player.Has<Button>("duel"));
    player.app.analytics.SetValue("OTWOZB", "1");
    RemoteConfig::ins->onRemoteConfigLoad.Invoke();
    EXPECT_TRUE(player.Has<Button>("duel"));
    EXPECT_FALSE(player.app.settings.Has("")) << "no value should be stored for modes without a flag";
}

TEST(Hub, ExplainsWhyAModeIsLockedAfterOtherPagesWereOpen) {
    Player player;
    player.Open("ModeSelect5");
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    player.Run(0.5);
    // This ends typing the player's name, closes the panel that asks for it, and leaves the page.
    for (int i = 0; i < 3; ++i) player.GoBack();
    player.Find<Button>("others/challenge")->Click();
    EXPECT_TRUE(player.Has<SomethingWentWrong>());
}

TEST(Hub, FindsASongOfFreePlayWhateverWasPlayedBefore) {
    Player player;
    player.Open("ModeSelect5");
    player.Touch("free play");
    player.GoBack();
    ModeSelectController::ins->OpenSubScreen("search_Wide Awake"); // a song that isn't part of the story
    player.Run(0.5);
    EXPECT_EQ(player.Find<ListSongController>()->Songs().size(), 1);
    EXPECT_EQ(TheLevel().gameMode, GameMode::FreePlay);
    player.GoBack();
    EXPECT_EQ(TheLevel().gameMode, GameMode::StoryMode);
    player.Touch("free play");
    EXPECT_GT(player.Find<ListSongController>()->Songs().size(), 10)
        << "the search of the link shouldn't filter the player's own visit";
}

TEST(Hub, ASongOfTheRankingLeadsToFreePlayIfTheGameHasIt) {
    Player player;
    player.Open("ModeSelect5");
    PlayerDataStore::SetCachedSongPPList("x", R"({"board": [{"playerId": "unknown"}, {"playerId": "slowboat"}]})");
    for (const bool isKnown : {false, true}) {
        ModeSelectController::ins->OnClickPlayerPPRankingButton();
        player.Find<PlayerPPRankingController>()->songPPRankingController->Open("x", "Bob");
        player.Frame();
        player.app.game.FindAll<SongPPRankingItemUI>()[isKnown]->OnClick();
        player.Run(0.5);
        EXPECT_FALSE(player.Has<PlayerPPRankingController>());
        ASSERT_EQ(player.Has<ListSongController>(), isKnown);
    }
    EXPECT_EQ(player.Find<ListSongController>()->Songs().size(), 1);
}

TEST(Hub, KeepsThePlayersSearchAndPlaceInFreePlayWhenALinkSearchesThere) {
    for (const char* search : {"", "i"}) {
        Player player;
        player.Open("ModeSelect5");
        player.Touch("free play");
        player.Find<TextField>("search")->Set(search);
        player.Frame();
        player.Find<ListView>("songs/list")->JumpTo(3);
        player.Frame();
        player.GoBack();
        player.Open("ModeSelect5");
        ModeSelectController::ins->OpenSubScreen("search_Wide Awake");
        player.app.Frame(0.001); // too short for a fixed step, like many frames on a fast screen
        player.Run(0.5);
        EXPECT_EQ(player.Find<ListSongController>()->Songs().size(), 1);
        player.GoBack();
        player.Touch("free play");
        EXPECT_EQ(player.Find<TextField>("search")->text, search);
        EXPECT_EQ(player.Find<ListView>("songs/list")->FirstVisible(), 3);
    }
}

TEST(Hub, TheStoryStaysAtItsWeekWhateverIsPlayedInFreePlay) {
    Player player;
    LevelController::UnlockToWeek(3);
    const auto seeStory = [&] {
        player.Touch("story");
        EXPECT_EQ(player.Text("column/week"), "DOZEN");
        player.GoBack();
    };
    TheLevel().StartGame(GameMode::FreePlay, "slowboat", false);
    player.Open("ModeSelect5");
    seeStory();
    player.Touch("free play");
    TheLevel().StartGame(GameMode::FreePlay, "slowboat", false);
    player.Open("ModeSelect5");
    player.GoBack();
    seeStory();
}

TEST(Hub, TheStoryStaysAtTheSelectedWeekAfterAVisitToFreePlay) {
    Player player;
    LevelController::UnlockToWeek(3);
    player.Open("ModeSelect5");
    player.Touch("story");
    player.Find<WeekSelect>()->SelectWeek(1);
    const std::string week = player.Text("column/week");
    EXPECT_NE(week, "Dozen");
    player.GoBack();
    player.Touch("free play");
    player.GoBack();
    player.Touch("story");
    EXPECT_EQ(player.Text("column/week"), week);
}

TEST(Hub, TheStoryReturnsToItsWeekAfterALinkToAnotherOne) {
    Player player;
    LevelController::UnlockToWeek(3);
    player.Open("ModeSelect5");
    for (const bool isLeafing : {false, true}) {
        SelectForPage("StoryMode", "lamp"); // as an achievement does, or a notice
        player.Touch("story");
        EXPECT_EQ(player.Text("column/week"), "MARL");
        if (isLeafing) player.Find<WeekSelect>()->SelectWeek(2);
        player.GoBack();
        player.Touch("story");
        EXPECT_EQ(player.Text("column/week"), isLeafing ? "TOLLIVER" : "DOZEN");
        player.GoBack();
    }
}

TEST(Hub, TheBackButtonClosesAGiftBeforeThePageBelowIt) {
    const TemporaryFolder data;
    {
        Player player({.data = data});
        player.Open("ModeSelect5");
        player.Touch("story");
        RewardData gift("coins", RewardType::GET_COIN, 5);
        RewardSystem::ins->StoreForLater(gift);
    }
    Player player({.data = data});
    player.Open("ModeSelect5");
    player.Run(1);
    ASSERT_TRUE(player.Has<RewardReceivedPopup>()) << "the gift was still owed when the game was closed";
    player.GoBack();
    EXPECT_FALSE(player.Has<RewardReceivedPopup>());
    EXPECT_TRUE(player.Has<WeekSelect>());
}

TEST(Hub, AWeeksMusicEndsWithItsPage) {
    for (const bool isNextOneComing : {false, true}) {
        Player player;
        player.Open("ModeSelect5");
        player.Run(2);
        const auto music = [] { return AudioManager2::Instance().GetBgmClip(); };
        const auto ofMenu = music();
        player.Touch("free play");
        ModeSelectController::ins->OpenSubScreen("StoryMode");
        ASSERT_TRUE(player.RunUntil([&] { return music() && music() != ofMenu; }, 60));
        if (isNextOneComing) {
            hasWindow = true; // frames don't wait until the music is decoded
            player.Touch("after");
            player.Run(0.6);
        }
        player.GoBack();
        player.Run(1);
        hasWindow = false;
        EXPECT_TRUE(player.Has<RectArea>("FreePlay/screen/column"));
        EXPECT_EQ(music(), ofMenu) << isNextOneComing;
    }
}

TEST(Hub, AWeeksMusicComesBackAfterAnAdvertThatCouldNotBeWatched) {
    Player player;
    player.Open("ModeSelect5");
    player.Run(2);
    const auto ofMenu = AudioManager2::Instance().GetBgmClip();
    const auto isWeekHeard = [&] {
        const AudioManager2& sound = AudioManager2::Instance();
        return sound.IsPlayingBGM() && sound.GetBgmClip() != ofMenu;
    };
    player.Touch("story");
    player.Touch("after");
    ASSERT_TRUE(player.RunUntil(isWeekHeard, 600)); // the music is decoded in the background, in real time
    AdsManager::ins->object->Destroy();
    player.Touch("locked");
    player.Run(3);
    EXPECT_EQ(player.Scene(), "ModeSelect5");
    EXPECT_TRUE(player.RunUntil(isWeekHeard, 600));
}

TEST(Hub, SkippingTheAdvertForAWeekCancelsItsDownload) {
    WebServer server;
    server.Serve("/song", {.body = std::string(100000, 'x'), .length = 5}); // damaged, which a message would say
    ScriptedAds ads;
    ads.kinds = {AdKind::Rewarded};
    Player player;
    const Provide<AdProvider> provided(ads);
    LevelController::UnlockToWeek(1);
    player.Open("ModeSelect5");
    player.Touch("story");
    player.Touch("column/arrows/after");
    const SongPtr song = TheLevel().GetWeekSong(2).front();
    song->isIncludeInBuild = false;
    song->songUrlCollection.songUrls = {{DifficultMode::normal, server.Address("/song")}};
    player.Touch("locked");
    ASSERT_TRUE(player.RunUntil([&] { return !ads.shown.empty(); }));
    ads.SendEvent(AdEvent::Closed);
    player.Run(1);
    EXPECT_TRUE(player.Has<Button>("locked"));
    EXPECT_FALSE(player.RunUntil([] { return CommonPopup::ins->container->IsActive(); }));
}

TEST(Hub, ItsMusicPlaysOnEveryScreenThatASongReturnsTo) {
    Player player;
    player.Open("ModeSelect5");
    AudioManager2& sound = AudioManager2::Instance();
    const auto ofMenu = sound.GetBgmClip();
    TheLevel().eventService.SelectEvent("masquerade");
    std::set<std::string> homes;
    for (const GameMode mode : AllModes()) homes.insert(ConfiguredScenes::Get().HomeOf(mode));
    for (const std::string& home : homes) {
        sound.PlayBGMusic("resultPoor");
        sound.StopBGM();
        player.Load("scenes/" + home);
        player.Run(2);
        EXPECT_TRUE(sound.IsPlayingBGM() && sound.GetBgmClip() == ofMenu) << home;
    }
}

TEST(Hub, OpensOnePanelAfterTheOther) {
    Player player;
    auto& sung = DataTransaction::Instance().matchRecorder;
    sung = std::make_shared<MatchRecorder>("slowboat", 1, "lamp", DifficultMode::normal);
    sung->SetGameMode(GameMode::StoryMode);
    CommonPopup::ins->Show("", "There is news", "OK", nullptr);
    player.Load("scenes/ModeSelect5");
    player.Run(1);
    EXPECT_FALSE(player.Has<Button>("claim"));
    CommonPopup::ins->Hide();
    player.Run(1);
    EXPECT_TRUE(player.Has<Button>("claim")) << "today's gift should wait until the dialog is closed";
}

TEST(Hub, TakesANameOfPlainLettersOnly) {
    Player player;
    const auto write = [&](const char* name) {
        player.Touch("player/name");
        player.Find<TextField>()->Set("");
        player.Touch("dialog/name");
        player.app.input.Type(name);
        player.Frame();
        const std::string written = player.Find<TextField>()->text;
        player.Touch("save");
        return written;
    };
    player.Open("ModeSelect5");
    EXPECT_EQ(write("Zoë <b>!"), "Zoe b");
    EXPECT_FALSE(player.Has<TextField>());
    EXPECT_EQ(player.Text("player/name/label"), "Zoe b");

    EXPECT_EQ(write("Bob"), "Bob");
    EXPECT_TRUE(player.Has<TextField>()) << "the name is too short, so the panel stays open";
    EXPECT_EQ(StorageRegistry::Instance().GetPlayerStorage().GetPlayerName(), "Zoe b");

    player.Find<TextField>()->Set("    ");
    player.Touch("save");
    EXPECT_TRUE(player.Has<TextField>()) << "spaces aren't a name";

    player.Find<TextField>()->Set("Bob");
    player.Touch("dialog/name");
    player.app.input.Type("by");
    player.Frame();
    player.app.input.PressKey(Key::Enter);
    player.Run(0.5);
    EXPECT_EQ(player.Text("player/name/label"), "Bobby");
}

TEST(Hub, PanelsCloseAtATouchOutsideThem) {
    Player player;
    player.Open("ModeSelect5");
    for (const char* opens : {"player/name", "player/picture"}) {
        player.Touch(opens);
        ASSERT_TRUE(player.Has<Layout>("dialog")) << opens;
        player.Tap(Vec2{0.5f, 0.02f});
        player.Run(0.3);
        EXPECT_FALSE(player.Has<Layout>("dialog")) << opens;
    }
}

TEST(Hub, ShowsTheChosenPictureAtOnce) {
    Player player;
    player.app.settings.SetText("PlayerAvatarIdKey", "a singer who left");
    player.Open("ModeSelect5");
    const auto& icons = TheLevel().songData->CharacterIcons();
    EXPECT_EQ(player.Find<Image>("picture/face")->picture, icons[0]);
    player.Touch("player/picture");
    player.Touch("choose"); // the first one that isn't in use
    EXPECT_EQ(player.Find<Image>("picture/face")->picture, icons[1]);
    EXPECT_EQ(StorageRegistry::Instance().GetPlayerStorage().GetPlayerAvatarId(), icons[1]->name);
}

TEST(Hub, OffersCoinsTenTimesADay) {
    Player player;
    player.Open("ModeSelect5");
    EXPECT_EQ(player.Text("menu/screen/column/coins/count"), "100");
    player.Touch("more");
    EXPECT_TRUE(player.Text("dialog/message").starts_with("Watch an ad and get 10 coins"));
    player.GoBack();
    PlayerDataStore::AddCoins(-101);
    PlayerDataStore::SetMoreCoinByAdsToday(10);
    PlayerInfoController::Instance().UpdatePlayerCoin();
    EXPECT_EQ(player.Text("menu/screen/column/coins/count"), "-1");
    EXPECT_FALSE(player.Has<Button>("coins/more"));
    player.clock.Advance(24 * 60 * 60);
    player.Run(0.1);
    EXPECT_TRUE(player.Has<Button>("coins/more")) << "although the game wasn't closed in the meantime";
}

TEST(Settings, KeepALatencyForEachAudioOutput) {
    Player player;
    player.Open("ModeSelect5");
    player.Touch("settings");
    auto& more = *player.Find<Button>("delay/more");
    auto& less = *player.Find<Button>("delay/less");
    more.Click();
    EXPECT_EQ(player.Text("delay/value"), "10ms");
    for (int i = 0; i < 150; ++i) more.Click();
    EXPECT_EQ(player.Text("delay/value"), "1000ms");
    player.Find<Button>("headphones")->Click();
    EXPECT_EQ(player.Text("delay/value"), "400ms");
    for (int i = 0; i < 150; ++i) less.Click();
    EXPECT_EQ(player.Text("delay/value"), "-1000ms");
    EXPECT_EQ(SettingController::GetTimeNoteDelay(""), 1000);
}

TEST(Settings, OfferFrameRatesUpToThatOfTheScreen) {
    Player player;
    player.app.device.refreshRate = 144;
    player.Open("ModeSelect5");
    player.Touch("settings");
    EXPECT_EQ(player.Text("frame rate/value"), "120");
    player.Find<Button>("frame rate/more")->Click();
    EXPECT_EQ(player.Text("frame rate/value"), "30");
    player.Find<Button>("frame rate/less")->Click();
    EXPECT_EQ(player.Text("frame rate/value"), "144");
    player.app.device.refreshRate = 59; // reported by some screens of 60 Hz
    player.Find<Button>("frame rate/less")->Click();
    EXPECT_EQ(player.Text("frame rate/value"), "30");
}

TEST(Settings, DeletingAllDataStartsANewGame) {
    Player player;
    TheLevel().gameDifficultMode = DifficultMode::hell;
    LevelController::UnlockToWeek(3);
    player.Open("ModeSelect5");
    player.Touch("settings");
    player.Find<SettingScreen>()->OnClearData();
    player.Run(0.5);
    player.Touch("button 2");
    ASSERT_TRUE(player.ComesTo("Home", 5));
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::normal);
    for (GameMode story : {GameMode::StoryMode, GameMode::StoryModeNoteUp})
        EXPECT_EQ(TheLevel().GetMaxWeekUnlocked(story), 0) << NameOf(story);
    EXPECT_TRUE(TheLevel().IsWeekUnlocked(GameMode::StoryMode, 0));
}

TEST(Settings, ANewLanguageAppliesToTheSettingsFirstAndThenToTheHub) {
    Player player;
    player.Open("ModeSelect5");
    const std::string news = player.Text("board/words");
    player.Touch("settings");
    const auto menuText = [&] { return player.game.Find("practice")->GetBelow<Label>(true)->text; };
    player.Find<Button>("language")->Click();
    player.Frame();
    player.Find<Button>("languages/LanguageTab(Clone)")->Click(); // the first language
    EXPECT_EQ(player.Text("column/title"), "Settings");
    player.Touch("done");
    EXPECT_EQ(player.Text("column/title"), "Einstellungen");
    EXPECT_EQ(player.Text("language/label"), "Deutsch");
    player.GoBack();
    EXPECT_EQ(menuText(), "Übung");
    EXPECT_NE(player.Text("board/words"), news) << "this text is set by code";
}

TEST(Settings, SilenceTheWordsOfSingersWithTheOtherSounds) {
    Player player;
    player.Open("ModeSelect5");
    player.Touch("settings");
    player.Find<Button>("rows/effects")->Click();
    OpenSong(player.app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<SoundSource>("greeting"); }));
    EXPECT_EQ(player.app.sound.Volume(player.Find<SoundSource>("greeting")->group), 0);
}

TEST(Settings, ANewLanguageAppliesToThePausedSongBehindThem) {
    Player player;
    OpenSong(player.app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<Button>("hud/pause"); }));
    player.Run(6);
    player.Touch("hud/pause");
    player.Touch("options");
    player.Find<Button>("language")->Click();
    player.Frame();
    player.Find<Button>("languages/LanguageTab(Clone)")->Click(); // German
    player.Touch("done");
    player.GoBack();
    EXPECT_EQ(player.Text("resume/label"), "Weiter");
    EXPECT_TRUE(player.Text("hud/info").ends_with("Wertung:?")) << player.Text("hud/info");
}

TEST(Settings, ApplyToAPausedSong) {
    Player player;
    OpenSong(player.app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<Button>("hud/pause"); }));
    player.Run(6);
    EXPECT_TRUE(player.Has<Label>("frames"));
    player.Touch("hud/pause");
    player.Touch("options");
    player.Find<Button>("frame counter")->Click();
    EXPECT_FALSE(player.Has<Label>("frames")) << "the counter should disappear at once";
    EXPECT_FALSE(player.Has<Button>("settings/music")) << "this switch would silence the song";
    player.GoBack();
    EXPECT_TRUE(player.Has<Button>("resume")) << "the song is still paused";
}

}
