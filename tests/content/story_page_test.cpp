// The story's pages, with twelve weeks of one song each.
#include "engine/base/text.h"
#include "engine/motion/tween.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/stage/map_data.h"
#include "game/screens/browser/mod_list_ui.h"
#include "game/screens/browser/week_progression_item.h"
#include "game/screens/browser/week_progression_ui.h"
#include "game/screens/browser/week_select.h"
#include "game/sound/audio_manager2.h"
#include "game/start/start.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>

namespace turnsong {

class StoryPage : public testing::Test {
protected:
    StoryPage() {
        auto catalogue = std::make_shared<SongData>();
        for (int i = 0; i < 12; ++i) {
            auto song = std::make_shared<Song>();
            song->id = Format("song{}", i);
            song->songName = Format("Song {}", i);
            song->singer = Format("Singer {}", i);
            song->weekId = Format("w{}", i);
            if (i == 2 || i == 3) song->modId = "pair";
            catalogue->listSong.push_back(song);
        }
        catalogue->weeksRelationships = {{"w4", {"w5", "w6"}, {"w3"}, {"w5", "w6"}}, {"w5", {"gone", "w11"}, {}, {}}};
        stage.app.resources.Add("SongData", catalogue);
        StartGame(stage.app);
        TheLevel().SetGameMode(GameMode::StoryMode);
        LevelController::UnlockToWeek(4);
    }

    WeekSelect& Open() {
        stage.Load("templates/songs/Story");
        WeekSelect::ins->Open();
        stage.Frame();
        return *WeekSelect::ins;
    }
    std::string Groups() {
        std::string weeks;
        for (const WeekInfo& row : stage.Find<ModListUI>()->Rows()) weeks += Format("{} ", row.week);
        return weeks;
    }

    Stage stage;
};

TEST_F(StoryPage, BeginsWithTheNewestWeekThatIsOpen) {
    WeekSelect& page = Open();
    EXPECT_EQ(page.currentWeek->text, "SINGER 4");
    EXPECT_TRUE(page.gStartGame->IsActive());
    EXPECT_FALSE(stage.Find<WeekProgressionItem>()->weekIcon->isVisible)
        << "the singer has no picture, so there shouldn't be a white square";
    stage.Run(1);
    EXPECT_EQ(stage.Find<ListView>("weeks")->FirstVisible(), 2) << "the selected week should be the second in view";
    page.NextWeek();
    EXPECT_EQ(page.currentWeek->text, "SINGER 5");
    EXPECT_TRUE(page.gLockWeek->IsActive());
    page.SelectWeek(0);
    page.PrevWeek();
    EXPECT_EQ(page.currentWeek->text, "SINGER 11");
}

TEST_F(StoryPage, BeginsWithAWeekThatIsOpenWhateverWasSungBefore) {
    for (const int sung : {7, 40}) { // in free play: a song of a later week, and one that isn't in the story
        TheLevel().currentWeek = sung;
        EXPECT_EQ(Open().currentWeek->text, "SINGER 4");
    }
    TheLevel().currentWeek = 2;
    EXPECT_EQ(Open().currentWeek->text, "SINGER 2") << "the page should show the week where the player was";
    TheLevel().SetGameMode(GameMode::StoryModeNoteUp); // the player hasn't come as far there
    for (int week : {3, 4}) TheLevel().SetWeekUnlockStatus(GameMode::StoryModeNoteUp, week, false);
    TheLevel().currentWeek = 4;
    EXPECT_EQ(Open().currentWeek->text, "SINGER 2");

    TheLevel().currentWeek = 7;
    TheLevel().screenName = "StoryMode"; // another screen asks for this week
    EXPECT_EQ(Open().currentWeek->text, "SINGER 7");
}

TEST_F(StoryPage, DoesNotLeadToWeeksThatAreHeldBack) {
    GameConfig::MAX_WEEK_SHOW_IN_GAME = 6;
    TheLevel().PrepareListSong();
    TheLevel().currentWeek = 7;
    TheLevel().screenName = "StoryMode"; // as from the options of a song in free play
    EXPECT_EQ(Open().currentWeek->text, "SINGER 6");
}

TEST_F(StoryPage, ShowsItsFirstWeekIfTheRemoteLimitAllowsNone) {
    WeekSelect& page = Open();
    GameConfig::MAX_WEEK_SHOW_IN_GAME = -1;
    page.NextWeek();
    EXPECT_EQ(page.currentWeek->text, "SINGER 0");
}

TEST_F(StoryPage, ShowsTheWeekThatWouldBePlayedIfTheNewCatalogueLacksTheSelectedOne) {
    WeekSelect& page = Open();
    std::erase_if(TheLevel().songData->listSong, [](const SongPtr& song) { return song->weekId == "w4"; });
    TheLevel().PrepareListSong();
    SongDataLoaderController::ins->onDownloadedSongData.Invoke();
    EXPECT_EQ(page.currentWeek->text, ToUpper(TheLevel().GetWeekSong(TheLevel().currentWeek).front()->singer));
}

TEST_F(StoryPage, OffersASkippedWeekOnceTheLastOneIsCleared) {
    TheLevel().UnlockWeek(11, GameMode::StoryMode); // for an advert
    for (const int week : {0, 1, 2, 4, 11}) TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, week, true);
    EXPECT_EQ(Open().currentWeek->text, "SINGER 3");
}

TEST_F(StoryPage, ShowsTheUsualPictureOfAWeekWhoseOwnIsInvalid) {
    const auto boat = std::make_shared<Template>();
    boat->object = std::make_unique<Object>();
    stage.app.resources.Add("weekselect/w4", boat);
    Open();
    EXPECT_TRUE(stage.Has<WeekSelectItem>());
}

TEST_F(StoryPage, PlaysTheStagesOwnMusic) {
    const auto boat = std::make_shared<Template>();
    boat->object = std::make_unique<Object>();
    const auto own = std::make_shared<Sound>(Recording{100, 1, {1, 2, 3}});
    boat->object->Add<MapData>()->musicInst = own;
    stage.app.resources.Add("maps/song4", boat);
    Open();
    stage.Run(3);
    const auto heard = AudioManager2::Instance().GetBgmClip();
    ASSERT_TRUE(heard);
    EXPECT_EQ(heard->Samples(), own->Samples());
}

TEST_F(StoryPage, ShowsTheDifficultyThatWasChosenElsewhere) {
    Open();
    stage.Tap("difficulty");
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::hard);
    WeekSelect::ins->object->SetActive(false);
    TheLevel().gameDifficultMode = DifficultMode::easy;
    WeekSelect::ins->object->SetActive(true);
    stage.Frame();
    EXPECT_TRUE(stage.Has<Label>("difficulty/easy"));
}

TEST_F(StoryPage, ScrollsOnlyNamesOfSongsThatAreTooLong) {
    const auto look = std::make_shared<Template>();
    look->object = ReadObject(R"({"name": "week", "WeekSelectItem": {"listTrack": ["track"]}, "children": [
        {"name": "track", "RectArea": {"sizeDelta": [200, 30]}, "Label": {}, "TextScroller": {"uiText": ".", "auToStart": false}}]})",
                              "week");
    for (const char* week : {"weekselect/w3", "weekselect/w4"}) stage.app.resources.Add(week, look);
    TheLevel().listSong[4]->songName = "A song with a name that is much too long for this label";
    WeekSelect& page = Open();
    for (const int week : {4, 3}) {
        page.SelectWeek(week);
        stage.Run(0.2);
        EXPECT_EQ(stage.Find<RectArea>("track")->anchoredPosition.x != 0, week == 4);
    }
}

TEST_F(StoryPage, GroupsOpenAndTheSearchFindsWeeksByTheirSongs) {
    WeekSelect& page = Open();
    EXPECT_EQ(Groups(), "0 1 2 4 5 6 7 8 9 10 11 ");
    page.SelectWeek(3); // a week in a closed group
    EXPECT_EQ(Groups(), "0 1 2 3 4 5 6 7 8 9 10 11 ");
    stage.Find<ModListUI>()->OnClickWeekItem(3);
    EXPECT_EQ(Groups(), "0 1 2 4 5 6 7 8 9 10 11 ");
    TextField& search = *stage.Find<TextField>("search");
    search.Set("song 1");
    EXPECT_EQ(Groups(), "1 10 11 ");
    page.Open(); // as after the download of new songs
    EXPECT_EQ(Groups(), "1 10 11 ");
    stage.Find<ModListUI>()->OnClickWeekItem(10);
    EXPECT_EQ(page.currentWeek->text, "SINGER 10");
    search.Set("");
    EXPECT_EQ(Groups(), "0 1 2 4 5 6 7 8 9 10 11 ");
}

TEST_F(StoryPage, DrawsAPathOfItsOwnToEachWeekThatIsFartherAway) {
    for (const int week : {4, 9}) TheLevel().listSong[std::size_t(week)]->modId = "apart";
    Open();
    EXPECT_EQ(Groups(), "0 1 2 4 9 5 6 7 8 10 11 ");
    const auto weeks = stage.game.FindAll<WeekProgressionItem>();
    const auto shown = std::ranges::find(weeks, 4, [](const auto* week) { return week->weekInfo.week; });
    ASSERT_NE(shown, weeks.end());
    std::vector<std::size_t> lines;
    for (const auto& path : (*shown)->linePaths) lines.push_back(path->container->GetAllBelow<Image>().size());
    EXPECT_EQ(lines, (std::vector<std::size_t>{0, 3, 3})) << "weeks 5 and 6 follow week 4";
}

TEST(Story, MarksTheNewestWeekAmongTheOthersAsSoonAsItOpens) {
    Playthrough player;
    LevelController::UnlockToWeek(3);
    player.Open("ModeSelect5");
    player.Touch("story");
    const auto marked = [&] {
        for (const auto* week : player.game.FindAll<WeekProgressionItem>())
            if (week->border->IsActive()) return week->weekName->text;
        return std::string();
    };
    EXPECT_EQ(marked(), "Dozen") << "this is the second week of a group";
    TextField& search = *player.Find<TextField>("search");
    search.Set("quarter");
    EXPECT_EQ(marked(), "");
    EXPECT_EQ(player.Find<WeekProgressionItem>()->weekIcon->picture->name, "art/singers/pendle/icon");
    search.Set("");
    EXPECT_EQ(marked(), "Dozen");
}

TEST_F(StoryPage, TheMapShowsWhichWeeksAClearedWeekUnlocks) {
    TheLevel().currentWeek = 4;
    stage.Load("templates/songs/WeekMap");
    stage.Frame();
    const auto weeks = stage.game.FindAll<WeekProgressionItem>();
    ASSERT_EQ(weeks.size(), 8);
    stage.Find<WeekProgressionUI>()->PlayAnimUnlockNextWeek();
    stage.Run(0.75);
    EXPECT_NE(weeks[1]->container->scale.x, WeekProgressionItem::selectedScale);
    stage.Run(0.1);
    for (int opened : {1, 2}) {
        EXPECT_EQ(weeks[std::size_t(opened)]->lockIcon->color.a, 0);
        EXPECT_EQ(weeks[std::size_t(opened)]->container->scale.x, WeekProgressionItem::selectedScale);
    }
    EXPECT_EQ(weeks[3]->lockIcon->color.a, 1);

    LevelController::UnlockToWeek(7);
    TheLevel().currentWeek = 5;
    Object& map = *stage.Find<WeekProgressionUI>()->object;
    map.SetActive(false);
    map.SetActive(true);
    EXPECT_TRUE(weeks[1]->border->IsActive()) << "the map is up to date whenever it is shown";
    EXPECT_EQ(weeks[3]->lockIcon->color.a, 0);
}

}
