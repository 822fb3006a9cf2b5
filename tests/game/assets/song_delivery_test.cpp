#include "engine/base/register.h"
#include "engine/sound/wave_file.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/asset_source.h"
#include "game/assets/download_manager.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/core/storage_registry.h"
#include "game/ui/loading/scene_loading.h"
#include "tests/game/assets/content_server.h"

namespace turnsong {

namespace {

class FetchedSongs : public ContentServer {
protected:
    SongPtr AddSong(const std::string& id) {
        auto song = std::make_shared<Song>();
        song->id = song->songName = id;
        song->isIncludeInBuild = false;
        song->bundleFileSize = 12.5f;
        song->songUrlCollection.songUrls = {{DifficultMode::normal, server.Address("/" + id), ""}};
        return song;
    }
    std::string PackStage(const std::string& id) const {
        return Pack({{"maps/" + id + ".json", R"({"name": "stage of )" + id + R"("})"}});
    }
    std::string StageOf(const Song& song) const {
        const auto stage = AssetDeliveryDownload::GetMap(song);
        return stage ? stage->object->name : "none";
    }
};

}

TEST_F(FetchedSongs, AreDownloadedOnceAndThenPlayOffline) {
    const SongPtr a = AddSong("a"), b = AddSong("b");
    server.Serve("/a", {.body = PackStage("a"), .stall = 0.1f});
    server.Serve("/b", {.body = PackStage("b")});
    std::string texts;
    stage.game.onEnd.Add(ForEver(), [&] {
        if (stage.Has<SceneLoading>()) texts += stage.Find<SceneLoading>()->loadingText->text + "\n";
    });
    EXPECT_FALSE(AssetDeliveryDownload::IsLoaded(*a));
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(a));
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(b));
    EXPECT_NE(texts.find("Downloading a..."), texts.npos) << texts;
    EXPECT_NE(texts.find("% of 12.5MB"), texts.npos) << texts;
    EXPECT_EQ(StageOf(*a), "stage of a") << "the music of a run may come from another song";
    EXPECT_EQ(StageOf(*b), "stage of b");

    AssetDeliveryDownload::UnloadAllCurrentAssets(*b);
    EXPECT_EQ(StageOf(*b), "stage of b");
    server.Serve("/a", {.status = 404});
    EXPECT_TRUE(AssetDeliveryDownload::IsLoaded(*a));
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(a));
    EXPECT_EQ(StageOf(*a), "stage of a");
    EXPECT_EQ(server.Requests().size(), 2u);
}

TEST_F(FetchedSongs, CanHaveTheirStageInTheArchiveOfAnother) {
    server.Serve("/a", {.body = Pack({{"maps/a.json", "{}"}, {"maps/b.json", R"({"name": "stage of b"})"}})});
    const SongPtr a = AddSong("a"), b = AddSong("b");
    b->songUrlCollection.songUrls.clear();
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(a));
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(b));
    EXPECT_TRUE(AssetDeliveryDownload::IsLoaded(*b));
    AssetDeliveryDownload::UnloadAllCurrentAssets(*b);
    EXPECT_EQ(StageOf(*b), "stage of b");
}

namespace {

class NeedsPictures : public Component, public LoadsFromArchive { // like a singer
public:
    bool hasThem = false;
    void LoadMore(Archive&) override { hasThem = true; }

    FIELDS(NeedsPictures, Component)
};
REGISTER(NeedsPictures)

}

TEST_F(FetchedSongs, HaveThePicturesOfSingersInTheirOpening) {
    server.Serve("/a", {.body = Pack({{"maps/a.json", "{}"}, {"maps/opening.json", R"({"NeedsPictures": {}})"}})});
    const SongPtr song = AddSong("a");
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(song));
    const auto opening = AssetDeliveryDownload::GetMapAssetFromBundle(*song, "opening");
    EXPECT_TRUE(opening->object->Get<NeedsPictures>()->hasThem);
}

TEST_F(FetchedSongs, ThatCantBeReadAreFetchedOnceMoreAndThenGivenUp) {
    const SongPtr song = AddSong("a");
    server.Serve("/a", {.body = PackStage("a")});
    files.Write("bundles/a", "no archive");
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(song));
    EXPECT_EQ(StageOf(*song), "stage of a");

    const SongPtr gone = AddSong("gone");
    files.Write("bundles/gone", "no archive");
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(gone));
    EXPECT_FALSE(AssetDeliveryDownload::IsLoaded(*gone));
    EXPECT_EQ(AssetDeliveryDownload::failure, AssetDeliveryDownload::Failure::NotOffered);
    EXPECT_EQ(StageOf(*song), "stage of a") << "another song's stage stays: it may be on the screen";
}

TEST_F(FetchedSongs, WithoutAStageAreNotKept) {
    const std::pair<const char*, std::string> cases[] = {
        {"a", Pack({{"maps/b.json", "{}"}})},
        {"round", Pack({{"maps/round.json", R"({"children": [{"template": "maps/round"}]})"}})},
    };
    for (const auto& [id, archive] : cases) {
        server.Serve(Format("/{}", id), {.body = archive});
        const SongPtr song = AddSong(id);
        Finish(AssetDeliveryDownload::CheckAndDownloadMap(song));
        EXPECT_EQ(StageOf(*song), "none") << id;
        EXPECT_FALSE(AssetDeliveryDownload::IsLoaded(*song)) << id;
        EXPECT_EQ(AssetDeliveryDownload::failure, AssetDeliveryDownload::Failure::BrokenFile);
        EXPECT_EQ(Asked(Format("/{}", id)), 2);
    }
}

TEST_F(FetchedSongs, WithADamagedSoundStayUntilABetterOneIsThere) {
    const TemporaryFolder folder;
    WaveFile(folder / "splash.wav", 8000).Add(std::vector<std::int16_t>(800, 500));
    const std::string splash = ReadFile(folder / "splash.wav");
    const auto pack = [&](const char* name, const std::string& sound) {
        return Pack({{"maps/a.json", Format(R"({{"name": "{}"}})", name)}, {"Audio/splash.wav", sound}});
    };
    const std::string damaged = pack("old", "no sound"), good = pack("new", splash);
    const struct {
        const char* what;
        WebServer::Reply answer;
        std::string stage;
    } cases[] = {{"no network", {.status = 503}, "old"},
                 {"as bad", {.body = pack("new", "no sound")}, "old"},
                 {"without its stage", {.body = Pack({{"Audio/splash.wav", splash}})}, "old"},
                 {"better", {.body = good}, "new"}};
    const SongPtr song = AddSong("a");
    const auto open = [&] {
        AssetDeliveryDownload::UnloadAllCurrentAssets(*AddSong("b"));
        Finish(AssetDeliveryDownload::CheckAndDownloadMap(song));
        EXPECT_EQ(AssetDeliveryDownload::failure, AssetDeliveryDownload::Failure::None);
        return StageOf(*song);
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        AssetDeliveryDownload::Instance().object->DestroyNow(); // as after a restart
        files.Write("bundles/a", damaged);
        server.Serve("/a", c.answer);
        const int before = Asked("/a");
        EXPECT_EQ(open(), c.stage);
        EXPECT_EQ(open(), c.stage);
        EXPECT_EQ(Asked("/a"), before + 1);
        EXPECT_TRUE(files.Read("bundles/a") == (c.stage == "old" ? damaged : good));
    }
}

TEST_F(FetchedSongs, WithADamagedSoundAreNotFetchedTwiceAtOnce) {
    server.Serve("/a", {.body = Pack({{"maps/a.json", "{}"}, {"Audio/splash.wav", "no sound"}})});
    const SongPtr song = AddSong("a");
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(song));
    EXPECT_TRUE(AssetDeliveryDownload::GetMap(*song));
    EXPECT_EQ(Asked("/a"), 1);
}

TEST_F(FetchedSongs, ThatCantBeFetchedAgainAreReportedEvenIfTheirStageIsOpen) {
    const SongPtr song = AddSong("a");
    server.Serve("/a", {.body = PackStage("a")});
    Finish(AssetDeliveryDownload::CheckAndDownloadMap(song));
    files.Delete("bundles/a");
    server.Serve("/a", {.status = 404});
    std::string told;
    const Callback<> succeed{ForEver(), [&] { told += "fetched "; }}, fail{ForEver(), [&] { told += "failed "; }};
    Finish(AssetDeliveryDownload::DownloadMap(song, succeed, fail));
    EXPECT_EQ(told, "failed ");
}

TEST_F(FetchedSongs, CanBeCancelledWhileTheyDownload) {
    server.Serve("/a", {.body = PackStage("a"), .stall = 60});
    SceneLoading::Instance().StartLoading();
    const SongPtr song = AddSong("a");
    const Routine coming = stage.game.StartRoutine(AssetDeliveryDownload::CheckAndDownloadMap(song));
    stage.Run(0.5);
    files.Write("bundles/a", PackStage("a")); // as if the download button next to the song had fetched it first
    stage.Tap("leave");
    stage.Run(0.2);
    EXPECT_FALSE(coming.IsRunning());
    EXPECT_EQ(AssetDeliveryDownload::failure, AssetDeliveryDownload::Failure::GivenUp);
    EXPECT_FALSE(SceneLoading::Instance().btnLeave->IsActive());
    EXPECT_TRUE(AssetDeliveryDownload::IsDownloaded(*song));
}

TEST_F(FetchedSongs, OpenIfAnotherDownloadHasCompletedThem) {
    server.Serve("/a", {.body = PackStage("a"), .breaksOff = true});
    const SongPtr song = AddSong("a");
    const Routine coming = stage.game.StartRoutine(AssetDeliveryDownload::CheckAndDownloadMap(song));
    files.Write("bundles/a", PackStage("a"));
    EXPECT_TRUE(stage.RunUntil([&] { return !coming.IsRunning(); }));
    EXPECT_EQ(StageOf(*song), "stage of a");
    EXPECT_EQ(AssetDeliveryDownload::failure, AssetDeliveryDownload::Failure::None);
}

TEST_F(FetchedSongs, ThatShipWithTheGameAreReadyAtOnce) {
    auto shipped = std::make_shared<Song>();
    shipped->id = "pier";
    EXPECT_FALSE(stage.game.StartRoutine(AssetDeliveryDownload::CheckAndDownloadMap(shipped)).IsRunning());
    EXPECT_TRUE(AssetDeliveryDownload::IsLoaded(*shipped));
    EXPECT_FALSE(AssetDeliveryDownload::IsDownloaded(*shipped));
}

// ---- downloads that the player started

namespace {

struct Singer : ICloudAsset {
    explicit Singer(std::string id) : id(std::move(id)) {}
    std::string Id() const override { return id; }
    std::string Title() const override { return id; }
    std::string CloudAssetUrl() const override { return ""; }
    Routine LoadModel(Ref<Component>) override { return Load(id); }
    static Routine Load(std::string id) {
        co_yield NextFrame();
        if (id == "faulty") throw std::runtime_error("a fault of the singer");
        if (id == "good") co_yield AssetLoadResult{};
    }
    std::string id;
};

}

TEST_F(FetchedSongs, AndSingersAreDownloadedInTheOrderOfTheRequests) {
    auto& manager = *stage.game.root.AddNew("downloads")->Add<DownloadManager>();
    const SongPtr a = AddSong("a"), gone = AddSong("gone"), b = AddSong("b");
    server.Serve("/a", {.body = PackStage("a"), .delay = 0.1f});
    server.Serve("/b", {.body = PackStage("b")});
    std::string told;
    const auto tell = [&](const char* how) {
        return Callback<SongPtr>{ForEver(), [&, how](const SongPtr& song) {
                                     EXPECT_FALSE(manager.IsDownloadingSong(*song));
                                     told += how + song->id + " ";
                                 }};
    };
    const auto tellSinger = [&](const char* how) { return Callback<>{ForEver(), [&told, how] { told += how; }}; };
    for (const SongPtr& song : {a, a, gone}) manager.DownloadSong(song, tell("+"), tell("-"));
    for (const char* id : {"good", "silent", "faulty"})
        manager.DownloadCharacter(std::make_shared<Singer>(id), tellSinger("+singer "), tellSinger("-singer "));
    manager.DownloadSong(b, tell("+"), tell("-"));
    EXPECT_TRUE(manager.IsDownloadingSong(*b));
    EXPECT_TRUE(stage.RunUntil([&] { return !manager.IsDownloadingSong(*b); }));
    EXPECT_EQ(told, "+a -gone +singer -singer -singer +b ");
    EXPECT_TRUE(AssetDeliveryDownload::IsDownloaded(*a) && AssetDeliveryDownload::IsDownloaded(*b));
}

// ---- new catalogues

namespace {

class NewCatalogue : public FetchedSongs {
protected:
    NewCatalogue() {
        GameConfig::SONG_DATA_URL = server.Address("/SongData");
        files.Write("values.json", "{}");
        stage.app.analytics.LoadValues(files.Folder() / "values.json");
        stage.game.root.AddNew("configuration")->Add<RemoteConfig>();
        GameConfig::SONG_DATA_URL = server.Address("/SongData");
    }
    std::string PackCatalogue(const std::string& songs) const {
        return Pack({{"new/SongData.asset.json", R"({"type": "SongData", "listSong": [)" + songs + "]}"}});
    }
    // Loads the catalogue as a start of the game does. Returns "new" or "old", and the id of its first song.
    std::string Refresh() {
        auto& loader = *stage.game.root.AddNew("loader")->Add<SongDataLoaderController>();
        int told = 0;
        loader.onDownloadedSongData.Add(ForEver(), [&] { ++told; });
        stage.RunUntil([&] { return loader.isDownloadedSongData && loader.isDownloadedSongDataAds; });
        loader.object->DestroyNow();
        const auto& songs = LevelController::ins->listSong;
        return (told ? "new " : "old ") + (songs.empty() ? "" : songs.front()->id);
    }
};

}

TEST_F(NewCatalogue, IsDownloadedAfterTwelveHoursOrWhenItsUrlChanges) {
    server.Serve("/SongData", {.body = PackCatalogue(R"({"id": "first"})")});
    EXPECT_EQ(Refresh(), "new first");
    server.Serve("/SongData", {.body = PackCatalogue(R"({"id": "second"})")});
    const auto setAge = [&](int minutes) {
        const Date then = stage.clock.LocalNow() - std::chrono::minutes(minutes);
        StorageRegistry::Instance().GetPlayerStorage().SetSongDataCachedTime(then);
    };
    setAge(11 * 60 + 59);
    EXPECT_EQ(Refresh(), "new first");
    EXPECT_EQ(Asked("/SongData"), 1);
    setAge(12 * 60 + 1);
    EXPECT_EQ(Refresh(), "new second");
    GameConfig::SONG_DATA_URL += "?2";
    EXPECT_EQ(Refresh(), "new second");
    EXPECT_EQ(Asked("/SongData"), 3);
}

TEST_F(NewCatalogue, ThatIsInvalidNeverReplacesTheOldOne) {
    server.Serve("/SongData", {.body = PackCatalogue(R"({"id": "good"})")});
    EXPECT_EQ(Refresh(), "new good");
    GameConfig::SONG_DATA_URL += "?2";
    const std::string nowhere = R"({"id": "first"}, {"id": "nowhere", "isIncludeInBuild": false})";
    for (const std::string& body : {PackCatalogue(nowhere), PackCatalogue(""), std::string("<html>"), std::string()}) {
        server.Serve("/SongData", {.body = body});
        EXPECT_EQ(Refresh(), "old good");
        EXPECT_TRUE(SongData::LoadCached(SongData::CACHED_SONG_DATA))
            << "the cached one must be valid: the next start loads it without a check";
    }
    EXPECT_EQ(Asked("/SongData"), 5) << "a failed download isn't remembered, so each start tries again";
}

TEST_F(NewCatalogue, IsDroppedWhenAnUpdateOfTheGameShipsAnotherOne) {
    server.Serve("/SongData", {.body = PackCatalogue(R"({"id": "first"})")});
    EXPECT_EQ(Refresh(), "new first");
    const auto startAgain = [&] {
        LevelController::ins->object->DestroyNow();
        stage.game.root.AddNew("session")->Add<LevelController>();
        return files.Has(SongData::CACHED_SONG_DATA);
    };
    EXPECT_TRUE(startAgain());
    stage.app.settings.SetInt("shippedCatalogue", 1);
    EXPECT_FALSE(startAgain());
}

TEST_F(NewCatalogue, IsNotRequestedWithoutAUrlOrWhenRequestsAreOff) {
    GameConfig::IS_CALL_API_REQUEST = 0;
    EXPECT_EQ(Refresh(), "old ");
    GameConfig::IS_CALL_API_REQUEST = 1;
    GameConfig::SONG_DATA_URL = "";
    EXPECT_EQ(Refresh(), "old ");
    EXPECT_TRUE(server.Requests().empty());
}

}
