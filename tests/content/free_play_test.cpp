// The song list of free play, with a catalogue of twenty songs.
#include "engine/ui/list_view.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/songs/song_option_popup.h"
#include "game/flow/songs/song_ui.h"
#include "game/screens/browser/free_play_controller.h"
#include "game/start/start.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class FreePlay : public testing::Test {
protected:
    FreePlay() { Begin(); }

    // Starts the game, or restarts it with the player's stored data.
    void Begin() {
        stage = nullptr;
        stage = std::make_unique<Stage>("", Stage::Options{.data = folder});
        auto catalogue = std::make_shared<SongData>();
        for (int i = 0; i < 20; ++i) {
            auto song = std::make_shared<Song>();
            song->id = Format("song{}", i);
            song->fileId = "tutorial"; // plays the music of the tutorial
            song->songName = Format("Song {}", i);
            song->singer = "Mo";
            song->weekId = Format("w{}", i / 4);
            catalogue->listSong.push_back(song);
        }
        songs = catalogue->listSong;
        change(songs);
        stage->app.resources.Add("SongData", catalogue);
        const auto pier = stage->app.resources.Find<Template>("maps/tutorial");
        for (const SongPtr& song : songs) stage->app.resources.Add("maps/" + song->id, pier);
        StartGame(stage->app);
        GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 3;
        GameConfig::NUM_COIN_UNLOCK_EACH_SONG = 100;
        GameConfig::NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK = 50;
        TheLevel().PrepareListSong();
        Open();
    }

    void Open() {
        stage->Load("scenes/LevelSelect2");
        stage->Run(0.5);
    }

    void FetchSong() const {
        auto song = std::make_shared<Song>(*songs[0]);
        song->id = "fetched";
        song->weekId = "crossing";
        TheLevel().songData->listSong.push_back(song);
        TheLevel().PrepareListSong();
        SongDataLoaderController::ins->onDownloadedSongData.Invoke();
    }

    ListView& List() { return *stage->Find<ListView>("list"); }
    SongUI& Row(int index) {
        List().JumpTo(index);
        stage->Frame();
        return *List().CellAt(index)->object->Get<SongUI>();
    }
    const std::string& Scene() { return stage->app.scenes.ActiveName(); }
    std::string Shown() {
        std::string ids;
        for (const SongPtr& song : stage->Find<ListSongController>()->Songs()) ids += song->id + " ";
        return ids;
    }

    TemporaryFolder folder;
    std::unique_ptr<Stage> stage;
    std::vector<SongPtr> songs;
    std::function<void(const std::vector<SongPtr>&)> change = [](const auto&) {}; // edits the catalogue in Begin()
};

TEST_F(FreePlay, EveryThirdSongCostsMore) {
    for (const auto& [row, price] : {std::pair{3, "100"}, {6, "150"}, {9, "200"}}) {
        EXPECT_TRUE(Row(row).lockGroup->IsActive());
        EXPECT_EQ(Row(row).numCoinNeedText->text, price);
    }
    EXPECT_TRUE(Row(4).unlockGroup->IsActive());
}

// A server can offer songs of singers whose icon this game lacks.
TEST_F(FreePlay, ShowsNoOtherIconIfASongHasNone) {
    songs[1]->opCharacterIcon = stage->app.resources.Find<Picture>("art/singers/marl/icon");
    SwapCharacterSelect& sides = *Row(0).swapCharacterSelect;
    for (const int index : {0, 1, 2}) {
        sides.Init(songs[std::size_t(index)]); // rows are reused in this way while the list scrolls
        EXPECT_EQ(sides.char2Image->isVisible, index == 1) << index;
    }
}

TEST_F(FreePlay, ASongIsPaidOnceAndStaysUnlocked) {
    PlayerDataStore::SetCoins(99);
    Row(3).OnClickUnlockByCoin();
    EXPECT_EQ(PlayerDataStore::GetCoins(), 99);
    EXPECT_TRUE(Row(3).lockGroup->IsActive());

    PlayerDataStore::SetCoins(250);
    Row(3).OnClickUnlockByCoin();
    Row(6).OnClickUnlockByCoin(); // ignored, because a song is about to start
    Row(3).OnClickUnlockByCoin();
    EXPECT_EQ(PlayerDataStore::GetCoins(), 150);
    stage->Run(2);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "song3");

    Begin();
    EXPECT_EQ(PlayerDataStore::GetCoins(), 150);
    EXPECT_TRUE(Row(3).unlockGroup->IsActive());
    EXPECT_TRUE(Row(6).lockGroup->IsActive());
}

TEST_F(FreePlay, TooFewCoinsAreReportedBeforeTheDownload) {
    songs[3]->isIncludeInBuild = false;
    PlayerDataStore::SetCoins(99);
    Row(3).OnClickUnlockByCoin();
    stage->Run(0.2);
    EXPECT_TRUE(stage->Has<Toast>());
    EXPECT_FALSE(LoadingScreen::IsShown());
}

TEST_F(FreePlay, NothingIsPaidForASongWithoutAStage) {
    songs[3]->id = "nowhere";
    PlayerDataStore::SetCoins(250);
    Row(3).OnClickUnlockByCoin();
    stage->Run(1);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 250);
    EXPECT_EQ(Scene(), "LevelSelect2");
    EXPECT_TRUE(Row(3).lockGroup->IsActive());
}

TEST_F(FreePlay, SearchesByNameThenSingerThenId) {
    change = [](const auto& all) {
        all[2]->id = "may-2";
        all[5]->singer = "Mây";
        all[9]->songName = all[9]->singer = "May Day";
    };
    Begin();
    stage->Tap("Tab_2");
    stage->Find<TextField>("search")->Set("may "); // phone keyboards add a space
    EXPECT_EQ(Shown(), "song9 song5 may-2 ");
    stage->Find<TextField>("search")->Set("nobody");
    EXPECT_TRUE(stage->Has<Label>("nothing/words"));
    EXPECT_FALSE(stage->Has<Label>("no favourites"));
    for (const char* nothing : {"", " ♪"}) {
        stage->Find<TextField>("search")->Set(nothing);
        EXPECT_EQ(Shown(), "") << "without a search the tab shows the favourites, and there are none";
        EXPECT_TRUE(stage->Has<Label>("no favourites"));
    }
}

TEST_F(FreePlay, ASearchFromElsewhereReplacesThePlayersOwnOnlyOnce) {
    const auto search = [&](const char* song) {
        stage->Find<FreePlayController>()->OpenSubScreen(Format("search_{}", song));
        stage->Run(0.5);
    };
    search("Song 7");
    EXPECT_EQ(Shown(), "song7 ");
    stage->Find<TextField>("search")->Set("");
    EXPECT_TRUE(Shown().starts_with("song0 song1 "));

    for (const char* own : {"", "Song 1"}) { // what the player had typed; it must return after the other search
        stage->Find<TextField>("search")->Set(own);
        stage->Frame();
        search("Song 8");
        EXPECT_EQ(Shown(), "song8 ");
        Open();
        EXPECT_EQ(stage->Find<TextField>("search")->text, own);
    }
}

TEST_F(FreePlay, ReopensWithTheSameTabAndPosition) {
    List().JumpTo(12);
    stage->Frame();
    Open();
    EXPECT_EQ(List().FirstVisible(), 12);
    for (int row : {0, 14, 0}) {
        stage->Tap("Tab_1");
        stage->Frame();
        EXPECT_EQ(List().FirstVisible(), row);
    }
    stage->Tap("Tab_7w1");
    EXPECT_EQ(Shown(), "song4 song5 song6 song7 ");
    Open();
    EXPECT_EQ(Shown(), "song4 song5 song6 song7 ");
}

TEST_F(FreePlay, ATabOfPracticeAlwaysOpensAtItsTop) {
    stage->Find<FreePlayController>()->gameMode = GameMode::PracticeFreePlay;
    for (int tap = 0; tap < 2; ++tap) {
        List().JumpTo(5);
        stage->Tap("Tab_1");
        stage->Frame();
        EXPECT_EQ(List().FirstVisible(), 0);
    }
}

TEST_F(FreePlay, ListsTheSongsOfOneWeek) {
    ListSongController& list = *stage->Find<ListSongController>();
    list.LoadListSongWeek(2);
    EXPECT_EQ(Shown(), "song8 song9 song10 song11 ");
    list.gameMode = GameMode::CharacterTestV2;
    songs[9]->hasVocal = false;
    list.reloadData();
    EXPECT_EQ(Shown(), "song8 song10 song11 ");
}

// This list has only the required fields, and a slider.
TEST_F(FreePlay, AListWithoutASearchFieldCanHaveASlider) {
    Template simple;
    simple.object = ReadObject(
        R"({"name": "simple", "template": "templates/songs/FreePlay", "children": [{"name": "screen", "children": [{"name": "column", "children": [
        {"name": "songs", "ListSongController": {"searchInputField": null, "informText": null, "noFavorites": null, "btnGoToTop": null, "verticalSlider": "slider", "songTemplateNew": null, "playFullSongTemplate": null, "adSongTemplate": null, "endTemplate": null},
         "children": [{"name": "slider", "RectArea": {}, "Slider": {"isVertical": true}}]}]}]}]})",
        "simple");
    Instantiate(*simple.object, stage->Find<FreePlayController>()->object->parent);
    stage->Find<FreePlayController>()->object->SetActive(false);
    stage->Run(0.5);
    EXPECT_TRUE(Shown().starts_with("song0 song1 "));
    Slider& slider = *stage->Find<Slider>("slider");
    EXPECT_EQ(slider.value, 1);
    slider.Set(0);
    EXPECT_EQ(List().LastVisible(), 19);
    List().JumpTo(0);
    EXPECT_EQ(slider.value, 1);
}

TEST_F(FreePlay, ShowsAllSongsAfterABannerForAMissingSong) {
    TheLevel().screenName = "FreePlay";
    Open();
    TheLevel().currentWeek = 2; // the week of another song that was played instead
    Open();
    EXPECT_TRUE(Shown().starts_with("song0 song1 "));
}

TEST_F(FreePlay, ASearchIsStillThereAfterASong) {
    List().JumpTo(7);
    stage->Frame();
    stage->Find<TextField>("search")->Set("Song 1");
    List().JumpTo(3);
    stage->Frame();
    for (int visit = 0; visit < 3; ++visit) Open();
    EXPECT_EQ(stage->Find<TextField>("search")->text, "Song 1");
    EXPECT_EQ(List().FirstVisible(), 3);
    stage->Find<TextField>("search")->Set("");
    stage->Frame();
    Open();
    EXPECT_TRUE(Shown().starts_with("song0 song1 "));
}

TEST_F(FreePlay, HasOneDifficultyForAllSongs) {
    stage->Tap("difficulty");
    stage->Frame();
    for (const auto* row : stage->game.FindAll<SongUI>())
        EXPECT_EQ(row->selectMode->currentDifficultMode, DifficultMode::hard);
    Row(1).OnClickCustomSongOptionPopup();
    stage->Frame();
    EXPECT_TRUE(stage->Has<Label>("how/difficulty/hard"));
    EXPECT_FALSE(SongOptionPopup::ins->buttonPlayByAds->IsActive());
}

TEST_F(FreePlay, FurtherTapsDontChangeTheSongThatIsStarting) {
    GameConfig::IS_LOCK_SWAP_CHARACTER = 0;
    SongUI& row = Row(1);
    row.swapCharacterSelect->SelectChar2();
    row.Play();
    row.swapCharacterSelect->SelectChar1();
    row.Play();
    Row(2).Play();
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "Game"; }, 5));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "song1");
    EXPECT_TRUE(TheLevel().isSwapCharacter);
}

TEST_F(FreePlay, OffersTheStoryOnlyForItsOwnSongs) {
    songs[1]->isFreePlayOnly = true;
    for (int row : {0, 1}) {
        Row(row).OnClickCustomSongOptionPopup();
        EXPECT_EQ(SongOptionPopup::ins->storyButton->IsActive(), row == 0);
    }
}

TEST_F(FreePlay, AnOnlineSongThatCostsNoAdvertsIsUnlocked) {
    songs[3]->IsOnline = true;
    List().RefreshVisible();
    EXPECT_TRUE(Row(3).unlockGroup->IsActive());
}

TEST_F(FreePlay, LogsThatThereIsNoAdvertToUnlockASongWith) {
    Row(3).viewAdsToUnlock();
    stage->Run(1);
    EXPECT_TRUE(stage->app.log.Has("No ads avaiable now"));
}

TEST_F(FreePlay, OffersToRequestAMissingSongIfThereIsAStorePage) {
    for (const char* store : {"", "https://store.example"}) {
        GameConfig::STORE_URL = store;
        Open();
        stage->Find<TextField>("search")->Set("nobody");
        stage->Frame();
        EXPECT_EQ(stage->Has<Button>("ask"), *store != 0);
    }
}

TEST_F(FreePlay, OffersToShowTheSongsOfANewCatalogue) {
    FetchSong();
    EXPECT_FALSE(Shown().ends_with("fetched "));
    stage->Run(0.5);
    stage->Tap("button 1");
    EXPECT_TRUE(Shown().ends_with("fetched "));
    EXPECT_TRUE(stage->Has<Button>("Tab_7crossing")) << "the week of the new song should have a tab";
    EXPECT_FALSE(stage->Has<Drawable>("Tab_7crossing/lit")) << "the new tab shouldn't be selected";
}

TEST_F(FreePlay, AsksAboutNewSongsOnceNoOtherQuestionIsOpen) {
    stage->Find<TextField>("search")->Set("song1");
    bool isBought = false;
    CommonPopup::ins->Ask("", "For 200 coins?", {ForEver(), [&] { isBought = true; }});
    stage->Run(0.5);
    FetchSong();
    stage->Tap("button 1");
    EXPECT_TRUE(isBought) << "the first question should stay until it is answered";
    stage->Run(0.5);
    stage->Tap("button 1");
    stage->Run(0.5);
    EXPECT_TRUE(Shown().starts_with("song1 ")) << "the search should stay";
}

TEST_F(FreePlay, DoesntAskAboutNewSongsWhileABoughtSongStarts) {
    GameConfig::NUM_COIN_UNLOCK_EACH_SONG = 200; // a price that the player has to confirm
    TheLevel().PrepareListSong();
    PlayerDataStore::SetCoins(250);
    Row(3).OnClickUnlockByCoin();
    stage->Run(0.5);
    FetchSong();
    stage->Tap("button 1");
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "Game"; }, 5));
    EXPECT_FALSE(CommonPopup::ins->container->IsActive()) << CommonPopup::ins->messageText->text;
}

TEST_F(FreePlay, ShowsNewSongsOnTheNextVisitIfThePlayerDeclines) {
    FetchSong();
    stage->Run(0.5);
    stage->Tap("button 2");
    EXPECT_FALSE(Shown().ends_with("fetched "));
    Object& list = *stage->Find<ListSongController>()->object;
    for (const bool isOpen : {false, true}) list.SetActive(isOpen); // as the hub closes and opens its page
    EXPECT_TRUE(Shown().ends_with("fetched "));
}

TEST_F(FreePlay, DoesntSellASongThatTheNewCatalogueLacks) {
    PlayerDataStore::SetCoins(500);
    SongUI& row = Row(3);
    std::erase(TheLevel().songData->listSong, songs[3]);
    TheLevel().songDataCharacterTest = std::make_shared<SongData>();
    TheLevel().songDataCharacterTest->listSong = songs; // Solo still has these songs
    TheLevel().PrepareListSong();                       // the screen still shows the old list
    row.OnClickUnlockByCoin();
    stage->Run(3);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 500);
    EXPECT_EQ(Scene(), "LevelSelect2") << "no song should start";
}

TEST_F(FreePlay, AnAdvertStillEarnsItsRewardIfASongWasStartedAtOnce) {
    ScriptedAds ads;
    ads.kinds = {AdKind::Rewarded};
    const Provide<AdProvider> provided(ads);
    SongUI& row = Row(0);
    row.Play(); // one thumb taps Play while the other taps the locked direction
    row.selectGameNoteDirection->SelectGameNoteUp();
    stage->Run(5);
    for (const AdEvent event : {AdEvent::Opened, AdEvent::Earned, AdEvent::Closed}) ads.SendEvent(event);
    EXPECT_TRUE(songs[0]->IsNoteUpUnlocked(GameMode::FreePlay));
    EXPECT_TRUE(stage->RunUntil([&] { return Scene() == "Game"; }));
}

TEST_F(FreePlay, AnAdvertInTheOptionsUnlocksRisingNotesInTheRowToo) {
    songs[0]->hasNoteUpMode = false;
    GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT = 0;
    stage->app.ads.kinds = {AdKind::Rewarded};
    Row(0).OnClickCustomSongOptionPopup();
    EXPECT_FALSE(SongOptionPopup::ins->selectGameNoteDirection->object->IsActive()) << "its notes only fall";
    Row(1).OnClickCustomSongOptionPopup();
    stage->Run(0.5);
    stage->Tap("how/arrows");
    stage->Run(0.2);
    stage->app.ads.SendEvent(AdEvent::Earned);
    stage->app.ads.SendEvent(AdEvent::Closed);
    stage->Run(1);
    EXPECT_FALSE(Row(1).selectGameNoteDirection->iconNoteUpLock->IsActive());
    stage->Tap("panel/play");
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "GameDownToUp"; }, 5));
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "song1");
}

TEST_F(FreePlay, RisingNotesAreChosenForOneSongOnly) {
    songs[1]->UnlockNoteUp(GameMode::FreePlay);
    Row(1).selectGameNoteDirection->SelectGameNoteUp();
    Row(15);
    for (const auto* row : stage->game.FindAll<SongUI>())
        EXPECT_EQ(row->selectGameNoteDirection->noteDirection, NoteDirection::UP_TO_DOWN);
}

TEST_F(FreePlay, PlaysAPartOfASong) {
    const struct {
        const char *from, *to;
        int start, end;
    } cases[] = {{"10", "20", 10, 20}, {"1a0", "", 10, 0}, {"", "99999999999", 0, 0}};
    for (const auto& [from, to, start, end] : cases) {
        Open();
        Row(1).OnClickCustomSongOptionPopup();
        SongOptionPopup& options = *SongOptionPopup::ins;
        options.startTime->Set(from);
        options.endTime->Set(to);
        options.OnSelectBotPlay();
        options.Play();
        stage->Run(1);
        EXPECT_EQ(TheLevel().startTimeCustom, start);
        EXPECT_EQ(TheLevel().endTimeCustom, end);
        EXPECT_TRUE(TheLevel().isBotPlay);
        EXPECT_EQ(TheLevel().GetCurrentSong()->id, "song1");
    }
}

}
