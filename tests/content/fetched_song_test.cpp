// Songs and singers that don't ship with the game: the player downloads them, and then has them without a network, too.
#include "engine/store/text_asset.h"
#include "game/ads/posters/poster_ads.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/asset_source.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/songs/song_download_button.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/tools/modscript/mod_script_event_converter.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

std::filesystem::path Offered() { return GameContent().front().parent_path() / "offered"; }

class FetchedSong : public testing::Test {
protected:
    std::unique_ptr<Stage> Start() {
        auto stage = std::make_unique<Stage>("", Stage::Options{.data = folder});
        StartGame(stage->app);
        EXPECT_TRUE(stage->RunUntil([] { return SongDataLoaderController::ins->isDownloadedSongData; }));
        return stage;
    }

    // Serves the song "Rough Crossing". With `isForAdvert` its download costs an advert.
    void OfferSong(WebServer& server, bool isForAdvert = false) const {
        server.Serve("/SongData", {.body = CatalogueOf(server)});
        server.Serve("/roughcrossing", {.body = ReadFile(Offered() / "roughcrossing")});
        Files(folder).Write("remote_values.json", Format(R"({{"ISCLLAPI": 1, "ISSAWDS": {}, "SONGDTURL": "{}"}})",
                                                         int(isForAdvert), server.Address("/SongData")));
    }

    std::string CatalogueOf(const WebServer& server) const { return ListOf(server, "SongData", "SongData.asset"); }

    // Returns the archive of a list of songs or singers, whose links lead to this server instead of ./serve.
    std::string ListOf(const WebServer& server, const char* archive, const std::string& name) const {
        const Provide<Resources> none(resources);
        const auto packed = Archive::Open(Offered() / archive)->Find<TextAsset>(name);
        const std::string text = Replace(packed->text, "http://127.0.0.1:8014", server.Address());
        Files(folder).Write("list", Replace(text, "art/singers/drizzle/icon", "art/singers/huff/icon"));
        const Archive::Entry entry{name + ".json", folder / "list"};
        Archive::Write(folder / "packed", {&entry, 1});
        return ReadFile(folder / "packed");
    }

    static void FindInList(Stage& stage) {
        stage.Load("scenes/LevelSelect2");
        stage.Run(0.5);
        stage.Find<TextField>("search")->Set("rough");
        stage.Run(0.5);
    }

    // Plays the song to its result, and returns the accuracy in percent.
    static float Sing(Stage& stage, const std::string& id) {
        OpenSong(stage.app, id, DifficultMode::normal);
        stage.Run(0.1); // leaves the result of an earlier song
        SimulatedPlayer player(stage.app.input);
        std::shared_ptr<MatchRecorder> result;
        stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                if (GameController::THIS && GameController::THIS->hasStarted)
                    result = GameController::THIS->matchRecorder;
                return stage.app.scenes.ActiveName() == "GameResult";
            },
            180);
        return result && result->songId == id ? result->accuracy : 0;
    }

    TemporaryFolder folder;
    mutable Resources resources{{}};
};

}

TEST_F(FetchedSong, IsDownloadedPlayedAndKept) {
    {
        WebServer server;
        OfferSong(server);
        const auto stage = Start();
        const SongPtr song = LevelController::ins->GetSong("roughcrossing");
        ASSERT_TRUE(song);
        EXPECT_FALSE(AssetDeliveryDownload::IsLoaded(*song));
        std::string texts;
        stage->game.onEnd.Add(ForEver(), [&] { texts += SceneLoading::Instance().loadingText->text + "\n"; });
        EXPECT_GT(Sing(*stage, "roughcrossing"), 90);
        EXPECT_NE(texts.find("Downloading Rough Crossing..."), texts.npos);
        for (const Log::Line& line : stage->app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
    }
    const auto stage = Start();
    EXPECT_GT(Sing(*stage, "roughcrossing"), 90) << "without a network, after a restart";
    EXPECT_GT(Sing(*stage, "slowboat"), 90);
}

TEST_F(FetchedSong, IsDownloadedWithItsButton) {
    WebServer server;
    OfferSong(server);
    const auto stage = Start();
    FindInList(*stage);
    stage->Tap("download");
    const SongPtr song = LevelController::ins->GetSong("roughcrossing");
    EXPECT_TRUE(stage->RunUntil([&] { return AssetDeliveryDownload::IsDownloaded(*song); }));
}

TEST_F(FetchedSong, AllItsButtonsShowTheDownload) {
    WebServer server;
    OfferSong(server);
    const auto stage = Start();
    FindInList(*stage);
    stage->Find<SongUI>()->OnClickCustomSongOptionPopup();
    stage->Run(0.5);
    const auto buttons = stage->game.FindAll<SongDownloadButton>();
    ASSERT_EQ(buttons.size(), 2u) << "one in its row, and one in its options";
    for (const bool isComing : {true, false}) {
        if (isComing) buttons.front()->Download();
        else ASSERT_TRUE(stage->RunUntil([&] { return !buttons.front()->object->IsActive(); }));
        for (const auto* button : buttons) {
            EXPECT_EQ(button->object->IsActive(), isComing);
            EXPECT_EQ(button->iconLoading->IsActive(), isComing);
        }
    }
}

TEST_F(FetchedSong, HasNoDownloadButtonAfterItWasDownloadedToUnlockIt) {
    WebServer server;
    OfferSong(server);
    const auto stage = Start();
    FindInList(*stage);
    EXPECT_TRUE(stage->Has<SongDownloadButton>());
    stage->Find<SongUI>()->viewAdsToUnlock();
    ASSERT_TRUE(stage->RunUntil([&] { return stage->Has<Toast>(); })) << "there are no adverts, so it stays locked";
    EXPECT_FALSE(stage->Has<SongDownloadButton>());
}

TEST_F(FetchedSong, CostsOnlyOneAdvertIfTheDownloadFailsFirst) {
    WebServer server;
    OfferSong(server, true);
    server.Serve("/roughcrossing", {.status = 503});
    PosterAds ads;
    {
        const auto stage = Start();
        const Provide<AdProvider> provided(ads);
        FindInList(*stage);
        stage->Tap("download");
        stage->Run(0.5);
        stage->Tap("button 1");
        ASSERT_TRUE(stage->RunUntil([&] { return stage->Has<Toast>(); }))
            << "a message should say that the download has failed";
    }
    server.Serve("/roughcrossing", {.body = ReadFile(Offered() / "roughcrossing")});
    const auto stage = Start();
    FindInList(*stage);
    stage->Tap("download");
    const SongPtr song = LevelController::ins->GetSong("roughcrossing");
    ASSERT_TRUE(stage->RunUntil([&] { return AssetDeliveryDownload::IsDownloaded(*song); }));
    song->ClearCachedAsset();
    FindInList(*stage);
    stage->Tap("download");
    stage->Run(0.5);
    EXPECT_TRUE(stage->Has<Button>("button 1")) << "another download takes another advert";
}

TEST_F(FetchedSong, TheNewDownloadOfADamagedSongCanBeLeft) {
    WebServer server;
    server.Serve("/SongData", {.body = CatalogueOf(server)});
    server.Serve("/roughcrossing", {.body = "a better one", .stall = 60});
    Files(folder).Write("remote_values.json",
                        R"({"ISCLLAPI": 1, "SONGDTURL": ")" + server.Address("/SongData") + R"("})");
    Files(folder).Write("stage", "{}");
    const Archive::Entry entries[] = {{"maps/roughcrossing.json", folder / "stage"},
                                      {"Audio/splash.ogg", folder / "stage"}};
    std::filesystem::create_directory(folder / "bundles");
    Archive::Write(folder / "bundles/roughcrossing", entries);
    const auto stage = Start();
    stage->Load("scenes/LevelSelect2");
    stage->Find<SceneController>()->EnterSong({.song = LevelController::ins->GetSong("roughcrossing")});
    ASSERT_TRUE(stage->RunUntil([&] { return stage->Has<Button>("leave"); }));
    stage->Tap("leave");
    stage->Run(2);
    EXPECT_EQ(stage->app.scenes.ActiveName(), "ModeSelect5");
}

TEST_F(FetchedSong, ItsStageCanBeDownloadedInTheWardrobe) {
    WebServer server;
    OfferSong(server);
    const auto stage = Start();
    const SongPtr song = TheLevel().GetSong("roughcrossing");
    TheLevel().screenName = "Map";
    TheLevel().screenId = song->id;
    PlayerDataStore::IsLoginBonusPopupShown = true;
    stage->Load("scenes/ModeSelect5");
    stage->Run(0.5);
    stage->Tap("wardrobe");
    stage->Run(1);
    EXPECT_EQ(stage->Find<Image>("view/icon")->picture, song->opCharacterIcon);
    EXPECT_EQ(server.Requests().size(), 1u) << "looking at a stage downloads nothing";
    if (const char* pictures = std::getenv("SCREENS")) stage->SavePicture(std::string(pictures) + "/to-fetch.png");
    stage->Tap("view/fetch");
    EXPECT_TRUE(stage->RunUntil([&] { return stage->Has<MapData>("roughcrossing"); }));
    EXPECT_FALSE(stage->Has<Button>("view/fetch"));
}

TEST_F(FetchedSong, AsShippedTheGameSendsNoRequests) {
    const auto stage = Start();
    EXPECT_GT(Sing(*stage, "slowboat"), 90);
    EXPECT_EQ(stage->app.http.Sent(), 0);
}

TEST_F(FetchedSong, ASongOfAnotherGameOpensItsWebPage) {
    WebServer server;
    server.Serve("/adverts", {.body = ReadFile(Offered() / "adverts")});
    Files(folder).Write("remote_values.json",
                        R"({"ISCLLAPI": 1, "SONGDTAURL": ")" + server.Address("/adverts") + R"("})");
    const auto stage = Start();
    ASSERT_TRUE(stage->RunUntil([] { return SongDataLoaderController::ins->isDownloadedSongDataAds; }));
    stage->Load("scenes/LevelSelect2");
    stage->Run(0.5);
    stage->Find<TextField>("search")->Set("thunder");
    stage->Run(0.5);
    EXPECT_EQ(stage->Find<AdSongUI>()->songNameTxt->text, "<color=#00FF00>[ADS]</color>Thunder Roll");
    stage->Tap("look");
    stage->Run(0.1);
    EXPECT_EQ(stage->app.device.openedLinks, std::vector<std::string>{"http://127.0.0.1:8014/news"});
}

TEST_F(FetchedSong, ASingerCanBeDownloadedAndChosen) {
    WebServer server;
    server.Serve("/singers", {.body = ListOf(server, "singers", "resourceManager")});
    server.Serve("/drizzle", {.body = ReadFile(Offered() / "drizzle")});
    Files(folder).Write("remote_values.json", R"({"ISCLLAPI": 1, "CHACU": ")" + server.Address("/singers") + R"("})");
    const auto stage = Start();
    const Routine lists = stage->game.StartRoutine(Wardrobe::Instance().DownloadCollections());
    ASSERT_TRUE(stage->RunUntil([&] { return !lists.IsRunning(); }));
    const ResourcePtr drizzle = Wardrobe::Instance().Find("", "drizzle");
    ASSERT_TRUE(drizzle);
    EXPECT_TRUE(Wardrobe::Instance().Find("", "clove")) << "the game's own singers should still be there";
    Wardrobe::Instance().PutOn("", "drizzle");
    OpenSong(stage->app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(stage->RunUntil([] { return GameController::THIS && GameController::THIS->isLevelLoaded; }));
    const Character& singer = *GameController::THIS->mapData->myPlayer;
    EXPECT_EQ(singer.characterResource, drizzle);
    EXPECT_GE(singer.poses.size(), 10u);
}

// The game takes the first file whose name contains the singer's id.
TEST_F(FetchedSong, ASingerComesBeforeItsVoiceInTheArchive) {
    for (const char* file : {"Voices/drizzle.json", "characters/drizzle.json"}) Files(folder).Write(file, "{}");
    const std::string pack = (Offered().parent_path() / "pack").string(), made = (folder / "made").string();
    ASSERT_EQ(std::system(Format("'{}' assets '{}' '{}'", pack, made, (folder / "").string()).c_str()), 0);
    const Provide<Resources> none(resources);
    EXPECT_EQ(Archive::Open(made)->Names().front(), "characters/drizzle.json");
}

// Downloaded songs have the voices of both sides in one recording, unlike the game's own songs.
TEST_F(FetchedSong, HasTheVoicesOfBothSides) {
    Stage stage;
    for (const std::string id : {"roughcrossing", "stormboat"}) {
        SCOPED_TRACE(id);
        const auto archive = Archive::Open(Offered() / id);
        const AssetLoadResult found{FindByPartOfName(*archive, "maps/" + id, TypeOf<Template>())};
        const MapData* song = found.As<MapData>();
        ASSERT_TRUE(song && song->musicVoice && song->voiceData);
        LevelData sung;
        ASSERT_TRUE(sung.Init(*song->voiceData));
        const Sound& voices = *song->musicVoice;
        const auto loudness = [&](bool ofPlayer) {
            double sum = 0, count = 1;
            for (const BoxBaseDataPtr& tone : sung.boxes) {
                if (tone->mustHitSection != ofPlayer) continue;
                const auto sample = [&](float time) { return std::size_t(time * float(voices.rate)) * voices.channels; };
                for (auto i = sample(tone->start_time); i < sample(tone->end_time()); ++i, ++count)
                    sum += std::abs(voices.Samples().at(i));
            }
            return sum / count;
        };
        EXPECT_GT(loudness(true), 1000);
        EXPECT_GT(loudness(false), 1000);
    }
}

TEST_F(FetchedSong, HasMoreNotesOnEachDifficulty) {
    Stage stage;
    for (const std::string id : {"roughcrossing", "stormboat"}) {
        SCOPED_TRACE(id);
        const auto archive = Archive::Open(Offered() / id);
        const AssetLoadResult found{FindByPartOfName(*archive, "maps/" + id, TypeOf<Template>())};
        std::size_t easier = 0;
        for (const auto& notes : found.As<MapData>()->noteDatas) {
            LevelData chart;
            ASSERT_TRUE(notes && chart.Init(*notes));
            EXPECT_GT(chart.boxes.size(), std::exchange(easier, chart.boxes.size()));
        }
        EXPECT_EQ(found.As<MapData>()->noteDatas.size(), 4u);
    }
}

TEST_F(FetchedSong, ReactsToEveryCallOfItsScript) {
    Stage stage;
    const auto archive = Archive::Open(Offered() / "stormboat");
    const AssetLoadResult found{FindByPartOfName(*archive, "maps/stormboat", TypeOf<Template>())};
    const auto* events = found.As<DataEventHandler>();
    ASSERT_TRUE(events && events->eventLua);
    const auto calls = ModScriptEventConverter::Convert(events->eventLua->text);
    EXPECT_EQ(calls.size(), 5);
    for (const NoteEventData& call : calls)
        EXPECT_EQ(std::ranges::count(events->listNoteEvents, call.tag, &Vesk::NoteEventItem::noteTag), 1) << call.tag;
}

TEST_F(FetchedSong, BringsASingerOfItsOwn) {
    Stage stage;
    const auto archive = Archive::Open(Offered() / "drizzle");
    ASSERT_TRUE(archive);
    const AssetLoadResult found{FindByPartOfName(*archive, "characters/drizzle", TypeOf<Template>())};
    ASSERT_TRUE(found.As<Character>());
    EXPECT_TRUE(found.As<Character>()->icon);
    const auto catalogue = SongData::Read(Offered() / "SongData");
    ASSERT_TRUE(catalogue);
    for (const SongPtr& song : catalogue->listSong) EXPECT_TRUE(song->opCharacterIcon) << song->id;
}

}
