// The dinner mode as a player meets it: a song, its food, a loss, a revival, and the record.
#include "engine/store/archive.h"
#include "engine/ui/picture_preloader.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/hud/replay_game.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/music_time_bar.h"
#include "game/modes/food/food_game_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

class Dinner : public testing::Test {
protected:
    Dinner() {
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        TheLevel().gameDifficultMode = DifficultMode::hell;
        SitDown();
    }

    void SitDown() {
        TheLevel().gameMode = GameMode::Food;
        stage.Load("scenes/GameFood");
        stage.Run(3);
    }
    FoodGameController& Game() { return static_cast<FoodGameController&>(TheRun()); }
    bool Sing(double seconds = 60) {
        return stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return !Game().currentDisk;
            },
            seconds);
    }

    Stage stage;
    SimulatedPlayer player{stage.app.input};
};

TEST_F(Dinner, EachDishIsASongAndThenAFood) {
    EXPECT_EQ(Game().healthBar->currentHealth, 15);
    EXPECT_EQ(Game().healthBar->MAX_HEALTH, 100);
    stage.Tap("first");
    stage.Tap("second");
    EXPECT_TRUE(Game().disks[1]->CanOpen()) << "one song at a time";
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::easy);
    const Song& part = *Game().musicController->currentSong;
    EXPECT_GE(part.endTime - part.startTime, 15);
    const std::weak_ptr music = stage.Find<SoundSource>("instruments")->clip;
    ASSERT_TRUE(Sing());
    EXPECT_GT(Game().perfectCount, 5);
    EXPECT_EQ(Game().healthBar->currentHealth, 15) << "hits give no health";
    EXPECT_EQ(Game().matchRecorder->songId, part.id);
    EXPECT_TRUE(Game().disks[0]->HasFood());
    EXPECT_EQ(Game().disks[0]->health, 4);
    stage.Run(0.1);
    EXPECT_TRUE(music.expired()) << "otherwise a dinner of many songs fills the memory";

    stage.Tap("second");
    stage.Tap("first"); // its food is eaten while the next song loads, or after that song
    stage.Run(2);
    if (Game().disks[0]->HasFood()) {
        ASSERT_TRUE(Sing());
        stage.Tap("first");
        stage.Run(2);
    }
    EXPECT_TRUE(Game().disks[0]->CanOpen());
    EXPECT_EQ(DataTransaction::Instance().totalDisk, 1);
    ASSERT_TRUE(Game().isPlaying() ? Sing() : true);
    EXPECT_EQ(stage.Find<Label>("eaten/count")->text, "1");
    EXPECT_GE(PlayerDataStore::GetHighScore(GameMode::Food, "disk"), 1);
}

// The bar's pictures used to be rendered as large as half the screen, and took 40 MB until the game was closed.
TEST_F(Dinner, TheTimeBarIsRenderedAtTheSizeItHasOnScreen) {
    stage.Tap("first");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    PicturePreloader ahead;
    ahead.Find(stage.game.root);
    for (const Image* image : stage.Find<MusicTimeBar>()->object->GetAllBelow<Image>(true))
        for (const PictureSize& one : ahead.pictures)
            if (one.picture == image->picture) EXPECT_LT(one.scale, 3 * stage.app.renderer.UsualScale());
}

TEST_F(Dinner, ASongWaitsForTheEndOfAMeal) {
    stage.Tap("first");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    ASSERT_TRUE(Sing());
    for (const int dish : {1, 0}) Game().OnDiskClicked(*Game().disks[dish]); // in one frame, with two thumbs
    ASSERT_EQ(DataTransaction::Instance().totalDisk, 1);
    EXPECT_TRUE(Sing()) << "the music of the next song should start";
}

// A server can offer a catalogue in which every song has to be downloaded first.
TEST_F(Dinner, ServesSongsThatAreNotDownloadedYet) {
    for (const SongPtr& song : TheLevel().songData->listSong) song->isIncludeInBuild = false;
    SitDown();
    stage.Tap("first");
    stage.Run(2);
    EXPECT_TRUE(Game().disks[0]->CanOpen()) << "the download fails here, so the dish closes again";
}

TEST_F(Dinner, TheDownloadOfASongCanBeCancelled) {
    WebServer server;
    server.Serve("/slow", {.body = "a stage", .stall = 60});
    auto song = std::make_shared<Song>();
    song->id = "ferry";
    song->isIncludeInBuild = false;
    song->songUrlCollection.songUrls = {{DifficultMode::easy, server.Address("/slow"), ""}};
    Game().disks[0]->song = song;
    stage.Tap("first");
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<Button>("leave"); }, 5));
    stage.Run(0.5);
    stage.Tap("leave");
    stage.Run(2);
    EXPECT_TRUE(Game().disks[0]->CanOpen());
    EXPECT_FALSE(LoadingScreen::IsShown());
    stage.Tap("second");
    EXPECT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
}

TEST_F(Dinner, BeginsWithTheHealthThatItsFirstSongHas) {
    BoostState::isHealthBoostActive = true;
    SitDown();
    const float share = Game().healthBar->Share();
    stage.Tap("first");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_EQ(Game().healthBar->Share(), share);
}

TEST_F(Dinner, ASongIsPlayedWithoutItsVideo) {
    MapData& itsStage = *The<Resources>().Find<Template>("maps/slowboat")->object->Get<MapData>();
    itsStage.videoPlayer = itsStage.object->Add<VideoPlayer>();
    itsStage.videoPlayer->source = "http://127.0.0.1:1/film.mp4";
    itsStage.videoPlayer->object->Add<YoutubeVideoPlayer>();
    itsStage.isYoutubeVideoOnly = true;
    const auto& songs = TheLevel().listSong;
    Game().DebugNextGame(int(std::ranges::find(songs, "slowboat", &Song::id) - songs.begin()));
    EXPECT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
}

TEST_F(Dinner, MusicOfTheStageContinuesAtTheTable) {
    stage.Tap("first");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    const auto music = The<Resources>().Find<Sound>("MusicData/slowboat_Inst");
    Game().mapData->musicInst = music; // as the stages of downloaded songs have it
    Game().EndSong();
    stage.Run(1);
    EXPECT_TRUE(Game().disks[0]->HasFood());
    EXPECT_EQ(AudioManager2::Instance().object->Get<SoundSource>()->clip->name, music->name);
}

TEST_F(Dinner, TheTimeBarOfASongDisappearsWithIt) {
    const auto& songs = TheLevel().listSong;
    for (const char* song : {"anytime", "slowboat"}) {
        Game().DebugNextGame(int(std::ranges::find(songs, song, &Song::id) - songs.begin()));
        ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
        EXPECT_EQ(stage.Has<Image>("time/sun"), song == std::string("anytime"));
        ASSERT_TRUE(Sing());
    }
}

TEST_F(Dinner, TheNotesOfAStageDisappearWithIt) {
    const auto own = std::make_shared<Template>();
    own->object = Clone(*stage.app.resources.Find<Template>("notes/ShortNote")->object);
    own->object->name = "of the stage";
    stage.app.resources.Find<Template>("maps/slowboat")->object->Need<MapData>().shortNote = own;
    const auto& songs = TheLevel().listSong;
    for (const char* song : {"slowboat", "sinking"}) {
        Game().DebugNextGame(int(std::ranges::find(songs, song, &Song::id) - songs.begin()));
        ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<BoxBase>(); }));
        EXPECT_EQ(stage.Has<BoxBase>("of the stage"), song == std::string("slowboat"));
        ASSERT_TRUE(Sing());
    }
}

TEST_F(Dinner, WhatAStageAttachesToTheReceptorsDisappearsWithIt) {
    stage.Tap("first");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    const Ref<Object> weed = Game().rows[0].area->AddNew("weed");
    ASSERT_TRUE(Sing());
    stage.Tap("second");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_FALSE(weed);
}

TEST_F(Dinner, AStageCanServeItsOwnFood) {
    const auto& songs = TheLevel().listSong;
    Game().DebugNextGame(int(std::ranges::find(songs, "wideawake", &Song::id) - songs.begin()));
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_EQ(Game().currentDisk->food->name, "foods/coffee");
}

TEST_F(Dinner, ASingerThatTheStageHidesIsShownAtTheTable) {
    stage.app.resources.Find<Template>("maps/slowboat")->object->Need<MapData>().opPlayer->object->SetActive(false);
    const auto& songs = TheLevel().listSong;
    Game().DebugNextGame(int(std::ranges::find(songs, "slowboat", &Song::id) - songs.begin()));
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_TRUE(Game().mapData->opPlayer->object->IsActiveInTree());
    EXPECT_TRUE(Sing());
}

// A server can offer an archive for each difficulty, and the first song of a dinner is an easy one.
TEST_F(Dinner, ADownloadedSongHasTheStageOfItsDifficulty) {
    auto song = std::make_shared<Song>();
    song->id = "ferry";
    song->isIncludeInBuild = false;
    song->songUrlCollection.songUrls = {{DifficultMode::easy, "http://127.0.0.1:1/easy", ""},
                                        {DifficultMode::normal, "http://127.0.0.1:1/normal", ""}};
    TheLevel().listSong.push_back(song);
    Files& files = stage.app.files;
    std::filesystem::create_directories(*files.Find("bundles"));
    for (const std::string name : {"ferry-easy", "ferry"}) { // already downloaded
        files.Write("stage", R"({"name": ")" + name + R"(", "template": "maps/slowboat", "MapData": {
            "musicInst": "MusicData/slowboat_Inst", "noteDatas": ["Level/slowboat", "Level/slowboat"]}})");
        const Archive::Entry entry{"maps/" + name + ".json", *files.Find("stage")};
        Archive::Write(*files.Find("bundles/" + name), {&entry, 1});
    }
    bool isCovered = false;
    stage.game.onEnd.Add(ForEver(), [&] { isCovered |= LoadingScreen::IsShown(); });
    Game().DebugNextGame(int(TheLevel().listSong.size()) - 1);
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_EQ(Game().mapData->object->name, "ferry-easy(Clone)");
    EXPECT_FALSE(isCovered) << "the loading screen is only for downloads";
}

// The size changes when the player drags the window or unfolds the phone.
TEST_F(Dinner, TheTableFitsAResizedScreenBeforeTheFirstSongToo) {
    const auto edge = [&] { return Game().mapCamera->ToScreen(Game().disks[3]->object->WorldPosition()).x; };
    EXPECT_LT(edge(), 540);
    stage.app.renderer.Resize(1080, 2400);
    stage.Run(0.1);
    const float resized = edge();
    SitDown();
    EXPECT_NEAR(resized, edge(), 1) << "the same as if the screen had had this size from the beginning";
}

// On a wide screen the table is smaller, and singers used to stand in front of the next dish.
TEST_F(Dinner, SingersStandBesideTheirOwnDishOnAWideScreenToo) {
    const auto fromDish = [&](int width, int height) {
        stage.app.renderer.Resize(width, height);
        SitDown();
        const auto& songs = TheLevel().listSong;
        Game().DebugNextGame(int(std::ranges::find(songs, "slowboat", &Song::id) - songs.begin()));
        EXPECT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
        const Object& table = *Game().table->object;
        return table.ToLocal(Game().mapData->opPlayer->object->WorldPosition()) -
               table.ToLocal(Game().currentDisk->object->WorldPosition());
    };
    const Vec3 tall = fromDish(540, 960), wide = fromDish(1280, 720);
    EXPECT_NEAR(tall.x, wide.x, 0.05f);
    EXPECT_NEAR(tall.y, wide.y, 0.05f);
}

TEST_F(Dinner, ADishWithoutAValidStageClosesAgain) {
    const auto& songs = TheLevel().listSong;
    const auto serve = [&](const char* song, const char* broken) {
        const auto none = std::make_shared<Template>();
        none->object = std::make_unique<Object>();
        none->name = broken;
        stage.app.resources.Add(broken, none);
        Game().DebugNextGame(int(std::ranges::find(songs, song, &Song::id) - songs.begin()));
        return stage.RunUntil([&] { return Game().isPlaying() || !Game().currentDisk; });
    };
    EXPECT_TRUE(serve("slowboat", "maps/slowboat"));
    EXPECT_TRUE(stage.Logged("maps/slowboat has no MapData"));
    EXPECT_TRUE(Game().disks[0]->CanOpen());
    EXPECT_TRUE(CommonPopup::ins->messageText->text.ends_with("the file is damaged."));
    stage.Run(1);
    stage.Tap("button 1");
    EXPECT_TRUE(serve("flipside", "maps/flipside-pier"));
    EXPECT_TRUE(Game().isPlaying()) << "only the singer from the damaged stage is missing";
}

TEST_F(Dinner, AFoodThatIsMissingIsLeftOut) {
    const auto scene = stage.app.resources.Find<Template>("scenes/GameFood");
    scene->object->GetBelow<FoodGameController>(true)->listFoodDefault[0] = nullptr; // as after a misspelled name
    SitDown();
    Game().OnDiskClicked(*Game().disks[0]);
    EXPECT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
}

TEST_F(Dinner, LeavingShowsTheResultOnceADishWasEaten) {
    const auto leaveFor = [&](const char* button, const char* scene) {
        stage.Tap(button);
        return stage.RunUntil([&] { return stage.app.scenes.ActiveName() == scene; }, 10);
    };
    ASSERT_TRUE(leaveFor("between songs/home", "ModeSelect5")) << "nothing was eaten yet, so there is no result";
    for (const bool isInSong : {false, true}) {
        SitDown();
        stage.Tap("first");
        ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
        ASSERT_TRUE(Sing());
        const int score = TheLevel().currentScore;
        stage.Tap("first");
        stage.Run(3);
        EXPECT_EQ(Game().healthBar->currentHealth, 15 + 4);
        if (isInSong) {
            stage.Tap("second");
            ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
            stage.Tap("hud/pause");
            stage.Run(0.5);
        }
        ASSERT_TRUE(leaveFor(isInSong ? "dialog/home" : "between songs/home", "GameResultFood"));
        stage.Run(4);
        EXPECT_NE(stage.Find<Label>("lines")->text.find("Dishes: 1 "), std::string::npos);
        EXPECT_EQ(TheLevel().currentScore, score) << "the score should count only once";
    }
}

TEST_F(Dinner, ARestartAsksBeforeDishesAreLost) {
    const auto sing = [&] {
        stage.Tap("first");
        ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    };
    const auto beginAnew = [&] {
        stage.Tap("hud/pause");
        stage.Run(0.5);
        stage.Tap("dialog/again");
        stage.Run(0.5);
    };
    sing();
    ASSERT_TRUE(Sing());
    stage.Tap("first");
    stage.Run(3);
    sing();
    beginAnew();
    EXPECT_EQ(stage.Find<CommonPopup>()->messageText->text,
              "You'll lose all dishes and points of this dinner. Start again?");
    const Ref<GameController> same = GameController::THIS;
    stage.Tap("dialog/button 1"); // "No", which is highlighted
    stage.Run(1);
    EXPECT_EQ(same, GameController::THIS);
    EXPECT_EQ(DataTransaction::Instance().totalDisk, 1);
    stage.Tap("dialog/again");
    stage.Run(0.5);
    stage.Tap("dialog/button 2");
    ASSERT_TRUE(stage.RunUntil([&] { return !same && GameController::THIS; }, 10));
    stage.Run(3);
    sing();
    beginAnew();
    EXPECT_TRUE(stage.RunUntil([&] { return DataTransaction::Instance().totalDisk == 0 && !TheRun().isLevelLoaded; }, 10))
        << "there is nothing to lose, so it doesn't ask";
}

// Otherwise the singer would keep singing at the table.
TEST_F(Dinner, ALongNoteEndsWithItsSong) {
    const auto& songs = TheLevel().listSong;
    Game().DebugNextGame(int(std::ranges::find(songs, "quarter", &Song::id) - songs.begin()));
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    const auto isHolding = [&] { return Game().defaultPlayer->curAnim.starts_with("SingLongStart"); };
    ASSERT_TRUE(stage.RunUntil([&] {
        player.Step(1 / 60.0);
        return isHolding();
    }));
    const int score = Game().score;
    Game().musicController->currentSong->endTime = float(Game().clock.time) + 0.2f;
    ASSERT_TRUE(Sing());
    EXPECT_FALSE(isHolding());
    EXPECT_GT(TheLevel().currentScore, score) << "the part that was held counts";
}

TEST_F(Dinner, LuresAndAirDontChangeTheHealth) {
    GameConfig::TIME_FOOD_SONG = 1000; // whole songs
    Game().healthBar->SetPlayerHealth(99);
    const auto serve = [&](const char* song) {
        const auto& songs = TheLevel().listSong;
        Game().DebugNextGame(int(std::ranges::find(songs, song, &Song::id) - songs.begin()));
        return stage.RunUntil([&] { return Game().isPlaying(); });
    };
    const auto endSong = [&] {
        Game().EndSong();
        stage.Run(0.5);
    };
    ASSERT_TRUE(serve("slowboat")); // the first song is on easy, which has neither lures nor air
    endSong();
    for (const auto& [song, tag] : {std::pair("brighter", "lure"), std::pair("sinking", "air")}) {
        ASSERT_TRUE(serve(song));
        const auto isLaid = [tag](const Ref<BoxBase>& box) { return box && box->boxBaseData->note_tag == tag; };
        const auto& boxes = Game().boxes;
        ASSERT_TRUE(stage.RunUntil([&] { return std::ranges::any_of(boxes, isLaid); })) << song;
        const float health = Game().healthBar->currentHealth;
        Game().TouchBox(**std::ranges::find_if(boxes, isLaid));
        EXPECT_EQ(Game().healthBar->currentHealth, health) << "only dishes change the health";
        endSong();
    }
    for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
}

TEST_F(Dinner, ALossKeepsTheFreeRevivalOfANewcomer) {
    PlayerDataStore::IsFreeRevivalUsed = false;
    stage.Tap("third");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    Game().healthBar->Decrease(999);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<ReplayGame>(); }));
    EXPECT_FALSE(PlayerDataStore::IsFreeRevivalUsed);
}

TEST_F(Dinner, ALossLeadsToARevivalOrToTheResultWithTheRecord) {
    PlayerDataStore::SetHighScoreIfHigher(GameMode::Food, "disk", 5);
    const int coins = PlayerDataStore::GetCoins();
    stage.Tap("third");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    Game().healthBar->Decrease(999);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<ReplayGame>(); }));
    Game().Revival(true);
    EXPECT_EQ(Game().healthBar->currentHealth, 15);
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    Game().healthBar->Decrease(999);
    stage.Run(4);
    Game().gameOver();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "GameResultFood"; }));
    stage.Run(4);
    EXPECT_NE(stage.Find<Label>("lines")->text.find("Dishes: 0 - <color=#FBEF73>Best: 5"), std::string::npos);
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins);
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::hell) << "as it was before dinner";
}

TEST(ClosestFood, IsTheFirstOfThoseWithTheClosestColor) {
    std::vector<std::shared_ptr<Food>> foods;
    for (const Color color : {Color(0, 0, 1), Color(1, 0, 0), Color(1, 0, 0)}) {
        foods.push_back(std::make_shared<Food>());
        foods.back()->color = color;
    }
    EXPECT_EQ(FoodGameController::ClosestFood(foods, Color(0.9f, 0.2f, 0)), foods[1]);
}

}
