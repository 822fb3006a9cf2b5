// Singers with their own voices, the modes in which one singer performs alone, and the player's own music.
#include "engine/sound/wave_file.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/song_data.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/stage/piano_sound_controller.h"
#include "game/modes/singing/character_config.h"
#include "game/progression/record/data_transaction.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/content/screens.h"
#include "tests/support/stage.h"
#include <chrono>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

namespace turnsong {

static int TonesHeard(Stage& stage) {
    int heard = 0;
    for (const SoundSource* source : stage.game.FindAll<SoundSource>())
        heard += source->object->name == "tone" && source->IsPlaying();
    return heard;
}

// Watches the requested advert to its end.
static void Earn(Stage& stage) {
    stage.Run(0.5);
    stage.app.ads.SendEvent(AdEvent::Earned);
    stage.app.ads.SendEvent(AdEvent::Closed);
}

// The number of frames in the first 25 seconds of a song in which singers are heard with their own voices.
static int FramesWithOwnVoice(Stage& stage, const char* song) {
    OpenSong(stage.app, song, DifficultMode::hard, GameMode::FreePlay);
    stage.Frame();
    stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); });
    SimulatedPlayer player(stage.app.input);
    int frames = 0;
    while (TheRun().clock.time < 25) {
        player.Step(1 / 60.0);
        stage.Frame();
        frames += TonesHeard(stage) > 0;
    }
    return frames;
}

TEST(VoicesOfTheirOwn, AreHeardUntilTheyAreSwitchedOff) {
    const TemporaryFolder folder;
    {
        Stage stage("", {.data = folder / "player"});
        StartGame(stage.app);
        EXPECT_EQ(FramesWithOwnVoice(stage, "slowboat"), 0) << "the song's own singers are heard as recorded";
        Wardrobe::Instance().PutOn("", "clove");
        EXPECT_GT(FramesWithOwnVoice(stage, "slowboat"), 100);
    }
    Stage stage("", {.data = folder / "player"});
    StartGame(stage.app);
    EXPECT_GT(FramesWithOwnVoice(stage, "slowboat"), 100) << "also after a restart";
    CharacterResource::IsVoiceEnabled.Set("clove", false);
    EXPECT_EQ(FramesWithOwnVoice(stage, "slowboat"), 0);
}

TEST(VoicesOfTheirOwn, BelongToAllPlayersAndOpponentsOfTheWardrobe) {
    Stage stage;
    StartGame(stage.app);
    for (const char* kind : {"", "OP-"}) {
        for (const ResourcePtr& one : Wardrobe::Instance().Collection(kind)->collection) {
            if (one->id.starts_with("default-")) continue;
            SCOPED_TRACE(one->id);
            Wardrobe::Instance().PutOn(kind, one->id);
            OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlay);
            stage.Frame();
            stage.RunUntil([] { return GameController::THIS && TheRun().isLevelLoaded; });
            const MapData& map = *TheRun().mapData;
            const Character& singer = *(*kind ? map.opPlayer : map.myPlayer);
            EXPECT_TRUE(singer.IsVoiceEnabled());
            ASSERT_TRUE(singer.SoundFontData);
            EXPECT_EQ(singer.SoundFontData->Items.size(), 16u);
            EXPECT_EQ(singer.SoundFontData->offsetKey, 0) << "with the usual sides the voice needs no shift by octaves";
        }
    }
}

// Every listed song needs its own charts. Without one, the notes of the tutorial appear.
TEST(Solo, EverySingerHasThreeTunes) {
    Stage stage;
    StartGame(stage.app);
    const auto roster = stage.app.resources.Find<CharacterConfig>("CharacterConfig");
    ASSERT_TRUE(roster);
    TheLevel().SetGameMode(GameMode::CharacterTest);
    for (const CharacterData& singer : roster->characterData) {
        SCOPED_TRACE(singer.characterID);
        const auto original = stage.app.resources.Find<Template>("chars_test_sim/" + singer.characterID);
        ASSERT_TRUE(original && singer.characterIcon);
        const Character& character = *Instantiate(*original->object, &stage.game.root)->Get<Character>();
        EXPECT_TRUE(character.HasVoiceData() || singer.voices.size() == 4);
        EXPECT_EQ(singer.songIds.size(), 3u);
        for (const std::string& id : singer.songIds) EXPECT_TRUE(TheLevel().GetSong(id)) << id;
    }
    for (const SongPtr& song : TheLevel().listSong) {
        for (const char* difficulty : {"-easy", "", "-hard"}) {
            SCOPED_TRACE(song->id + difficulty);
            const auto chart = stage.app.resources.Find<TextAsset>("LevelCharacterTest/" + song->id + difficulty);
            ASSERT_TRUE(chart);
            LevelData tune;
            tune.Init(*chart);
            ASSERT_GT(tune.boxes.size(), 10u);
            for (std::size_t i = 1; i < tune.boxes.size(); ++i)
                EXPECT_LE(tune.boxes[i - 1]->end_time(), tune.boxes[i]->start_time) << i << ": notes must not overlap";
        }
    }
}

TEST(Solo, LogsATuneThatIsNotInTheCatalogue) {
    Stage stage;
    StartGame(stage.app);
    const auto roster = stage.app.resources.Find<CharacterConfig>("CharacterConfig");
    std::ranges::find(roster->characterData, "marl", &CharacterData::characterID)->songIds[1] = "slowbote";
    OpenHub(stage);
    ModeSelectController::ins->OnClickCharacterTestMode();
    stage.Run(0.5);
    stage.Tap("marl/open");
    EXPECT_TRUE(stage.Logged("CharacterConfig/marl/songIds: there is no song \"slowbote\""));
}

TEST(Solo, ATuneIsPlayedAtTheDifficultyThatItShows) {
    Stage stage;
    StartGame(stage.app);
    OpenHub(stage);
    TheLevel().gameDifficultMode = DifficultMode::hell; // no tune has this difficulty
    ModeSelectController::ins->OnClickCharacterTestMode();
    stage.Run(0.5);
    stage.Tap("marl/open");
    stage.Run(0.5);
    for (const char* word : {"hard", "easy", "normal", "hard"}) {
        EXPECT_TRUE(stage.Has<Label>(std::string("difficulty/") + word)) << word;
        stage.Tap("difficulty");
        stage.Run(0.2);
    }
    TheLevel().gameDifficultMode = DifficultMode::hell;
    stage.Tap("open/play");
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isLevelLoaded; }, 60));
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::hard);
}

TEST(Solo, IsSungToItsEndBySimulatedTouches) {
    for (const GameMode mode : {GameMode::CharacterTest, GameMode::CharacterTestV2}) {
        Stage stage;
        StartGame(stage.app);
        OpenSong(stage.app, "slowboat", DifficultMode::easy, mode);
        SimulatedPlayer player(stage.app.input);
        EXPECT_TRUE(stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return stage.app.scenes.ActiveName() == "GameResult";
            },
            200));
        EXPECT_EQ(DataTransaction::Instance().missCount, 0);
        const std::string singer = mode == GameMode::CharacterTest ? CharacterConfig::Selected().characterID + "_" : "";
        EXPECT_GT(PlayerDataStore::GetHighScore(mode, singer + "slowboat"), 0)
            << "the score should be stored where the song list looks for it";
    }
}

TEST(Solo, APianoReplacesMissingInstruments) {
    Stage stage;
    StartGame(stage.app);
    auto& singers = stage.app.resources.Find<CharacterConfig>("CharacterConfig")->characterData;
    const auto squeeze = std::ranges::find(singers, "squeeze", &CharacterData::characterID);
    squeeze->voices.assign(4, nullptr);
    TheLevel().currentCharacterIndex = int(squeeze - singers.begin());
    OpenSong(stage.app, "slowboat", DifficultMode::easy, GameMode::CharacterTest);
    SimulatedPlayer player(stage.app.input);
    EXPECT_TRUE(stage.RunUntil(
        [&] {
            player.Step(1 / 60.0);
            return TonesHeard(stage) > 0;
        },
        60));
}

TEST(Solo, AnAdvertUnlocksASingerWithTheFirstTune) {
    Stage stage;
    StartGame(stage.app);
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    stage.app.ads.kinds = {AdKind::Rewarded};
    OpenHub(stage);
    ModeSelectController::ins->OnClickCharacterTestMode();
    stage.Run(0.5);
    EXPECT_FALSE(stage.Has<Button>("huff/open"));
    stage.Tap("huff/locked");
    Earn(stage);
    stage.Run(1);
    stage.Tap("huff/open");
    stage.Run(0.5);
    stage.Tap("open/play"); // plays the only unlocked tune
    ASSERT_TRUE(stage.RunUntil([&] { return GameController::THIS && TheRun().isLevelLoaded; }, 60));
    EXPECT_EQ(TheRun().songID, "slowboat");
    EXPECT_TRUE(TheRun().mapData->myPlayer->SoundFontData);
}

TEST(Solo, ATuneIsUnlockedForOneSingerOnly) {
    Stage stage;
    StartGame(stage.app);
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    stage.app.ads.kinds = {AdKind::Rewarded};
    for (int advert = 1; advert <= 3; ++advert) {
        OpenHub(stage);
        ModeSelectController::ins->OnClickCharacterTestMode();
        stage.Run(0.5);
        stage.Tap("marl/open");
        stage.Run(0.5);
        EXPECT_FALSE(PlayerDataStore::IsCharacterTestSongUnlocked("slowboat", "marl"));
        stage.Tap("adverts");
        Earn(stage);
        ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "GameCharTestSimulator"; }, 60))
            << advert;
    }
    EXPECT_TRUE(PlayerDataStore::IsCharacterTestSongUnlocked("slowboat", "marl"));
    EXPECT_FALSE(PlayerDataStore::IsCharacterTestSongUnlocked("slowboat", "volute"));
    EXPECT_EQ(
        std::ranges::count(stage.app.analytics.events, "CharacterTest:WatchAds:marl:slowboat", &Analytics::Event::name),
        3);
}

// ---- the player's own music

static std::string WriteMusic(const std::filesystem::path& file, int seconds) {
    std::vector<std::int16_t> second(88200, 500);
    WaveFile wave(file.string(), 44100);
    for (int i = 0; i < seconds; ++i) wave.Add(second);
    return file.string();
}

// Drops a music file onto the hub, and waits until the game has analysed it. That happens in the background, in real
// time, while the game's own time is virtual.
static bool DropMusicFile(Stage& stage, const std::filesystem::path& folder, int seconds) {
    StartGame(stage.app);
    stage.app.ads.kinds = {AdKind::Rewarded};
    OpenHub(stage);
    stage.app.input.Drop(WriteMusic(folder / "mine.wav", seconds));
    const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!stage.Has<Button>("what to do/next") && std::chrono::steady_clock::now() < latest) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        stage.Frame();
    }
    return stage.Has<Button>("what to do/next");
}

TEST(OwnMusic, ReplacesTheMusicOfTheChosenSongOnly) {
    const TemporaryFolder folder;
    Stage stage;
    ASSERT_TRUE(DropMusicFile(stage, folder, 300));
    stage.Find<Button>("slowboat")->Click();
    stage.Run(1); // until nothing covers the button
    stage.Tap("what to do/next");
    Earn(stage);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
    const MusicController& music = *TheRun().musicController;
    EXPECT_EQ(TheRun().songID, "slowboat");
    EXPECT_FLOAT_EQ(float(music.musicPlayer->GetLength()), 300);
    EXPECT_NEAR(music.currentSong->endTime, music.levelData->boxes.back()->end_time() + 2, 0.01);
    TheRun().GoToHome();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "ModeSelect5"; }, 60));
    EXPECT_FALSE(LevelController::ins->customAudioClip);
}

TEST(OwnMusic, TheResultSaysThatItWasTooShort) {
    const TemporaryFolder folder;
    Stage stage;
    ASSERT_TRUE(DropMusicFile(stage, folder, 3));
    const int coins = PlayerDataStore::GetCoins();
    stage.Find<Button>("slowboat")->Click();
    stage.Run(1);
    stage.Tap("what to do/next");
    Earn(stage);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "GameResult"; }, 60));
    stage.Run(8);
    const std::string lines = stage.Find<Label>("lines")->text;
    EXPECT_TRUE(lines.starts_with("MUSIC TOO SHORT\n")) << lines;
    EXPECT_FALSE(DataTransaction::Instance().IsWin()) << "there was no note to hit";
    EXPECT_EQ(DataTransaction::Instance().gameAccuracy, 0);
    EXPECT_EQ(lines.find("Top"), std::string::npos) << "there shouldn't be a line like \"Top 5% player\" either";
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins);
    if (const char* pictures = std::getenv("SCREENS")) stage.SavePicture(std::string(pictures) + "/too short.png");
}

TEST(OwnMusic, TakesAnySongOfFreePlay) {
    const TemporaryFolder folder;
    Stage stage;
    ASSERT_TRUE(DropMusicFile(stage, folder, 60));
    EXPECT_FALSE(stage.Has<Image>("lock")) << "every song can be chosen";
    std::erase_if(TheLevel().listAllSongs, [](const SongPtr& song) { // keeps one song and those of an event
        return song->id != "slowboat" && !song->id.starts_with("mask-");
    });
    stage.Run(1);
    stage.Tap("what to do/next");
    Earn(stage);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
    EXPECT_EQ(TheRun().songID, "slowboat");
}

TEST(OwnMusic, NoAdvertIsWatchedForASongThatCantBeDownloaded) {
    const TemporaryFolder folder;
    Stage stage;
    ASSERT_TRUE(DropMusicFile(stage, folder, 60));
    const SongPtr song = TheLevel().FindSong("slowboat");
    song->isIncludeInBuild = false;
    song->songUrlCollection.songUrls = {{DifficultMode::normal, "http://127.0.0.1:1/slowboat", ""}};
    stage.Find<Button>("slowboat")->Click();
    stage.Run(1);
    stage.Tap("what to do/next");
    EXPECT_TRUE(stage.RunUntil([] { return CommonPopup::ins->container->IsActive(); }, 20));
    EXPECT_TRUE(stage.app.ads.shown.empty());
}

TEST(OwnMusic, AFileWithoutMusicIsRefusedWithAMessage) {
    const TemporaryFolder folder;
    Stage stage;
    StartGame(stage.app);
    OpenHub(stage);
    std::ofstream(folder / "letter.txt") << "la la la";
    stage.app.input.Drop((folder / "letter.txt").string());
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Logged("File load error."); }, 600));
    stage.Run(0.5);
    EXPECT_FALSE(stage.Has<Button>("what to do/next"));
    EXPECT_FALSE(LevelController::ins->customAudioClip);
}

}
