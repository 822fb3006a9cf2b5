#include "game/assets/asset_client.h"
#include "game/assets/asset_source_chain.h"
#include "game/assets/cloud_collection_loader.h"
#include "game/assets/file_downloader_client.h"
#include "game/assets/image_downloader.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/application_client.h"
#include "tests/game/assets/content_server.h"

namespace turnsong {

namespace {

class DownloadedFiles : public ContentServer {
protected:
    std::any Download(AssetDownload wanted) { return Finish(ApplicationClient::Get<IAssetClient>().Download(wanted)); }
    static bool HasFailed(const std::any& value) { return std::any_cast<HttpError>(&value) != nullptr; }
    bool WasTimed() const {
        return std::ranges::any_of(stage.app.analytics.events, [](const Analytics::Event& event) {
            return event.name.starts_with("DownloadSongTime:");
        });
    }
};

}

TEST_F(DownloadedFiles, ComeFromTheBackupWhenTheMainAddressFails) {
    const std::string song = Pack({{"song.txt", "la"}}) + std::string(3'700'000, ' '); // 3.5 MiB
    server.Serve("/backup/song", {.body = song});
    const AssetDownload wanted{.fileUrl = server.Address("/song"),
                               .localPath = "bundles/song",
                               .backupUrl = server.Address("/backup/song"),
                               .check = nullptr};
    EXPECT_FALSE(HasFailed(Download(wanted)));
    EXPECT_EQ(files.Read("bundles/song")->size(), song.size());
    EXPECT_EQ(Noted("Download:SongData:FromBackup:song"), 1);
    const std::string host = Replace(Replace(server.Address(), "http://", ""), ".", "");
    EXPECT_EQ(Noted("DownloadSongTime:" + host + ":3MB"), 1);

    const std::any again = Download(wanted);
    ASSERT_TRUE(std::any_cast<HttpResponse>(&again));
    EXPECT_TRUE(std::any_cast<HttpResponse>(&again)->isCached);
    EXPECT_EQ(server.Requests().size(), 2u) << "the second download comes from the cache";
}

TEST_F(DownloadedFiles, ReplaceAnOlderOneOnlyWhenCompleteAndValid) {
    const std::string good = Pack({{"a.txt", std::string(100, 'a')}});
    server.Serve("/gone", {.status = 404});
    server.Serve("/empty", {.body = ""});
    server.Serve("/page", {.body = "<html>Please log in</html>"});
    server.Serve("/broken", {.body = good, .breaksOff = true});
    server.Serve("/long", {.body = good, .extraBytes = -50});
    server.Serve("/short", {.body = good, .extraBytes = 50});
    server.Serve("/good", {.body = good});
    files.Write("bundles/song", "the old one");
    const AssetDownload wanted{.localPath = "bundles/song", .allowToCache = false};
    for (const char* path : {"/gone", "/empty", "/page", "/broken", "/long", "/short"}) {
        AssetDownload one = wanted;
        one.fileUrl = server.Address(path);
        EXPECT_TRUE(HasFailed(Download(one))) << path;
        EXPECT_EQ(files.Read("bundles/song"), "the old one") << path;
    }
    AssetDownload last = wanted;
    last.fileUrl = server.Address("/good");
    last.localPath = "../song";
    EXPECT_TRUE(HasFailed(Download(last))) << "the path leads out of the data folder";
    last.localPath = "bundles/song";
    EXPECT_FALSE(HasFailed(Download(last)));
    EXPECT_EQ(files.Read("bundles/song"), good);
    EXPECT_TRUE(files.List("Downloading").empty());
}

TEST_F(DownloadedFiles, TwoParallelDownloadsReportOnceEach) {
    server.Serve("/song", {.body = Pack({{"a.txt", "a"}}), .delay = 0.1f});
    std::string told;
    const AssetDownload wanted{.fileUrl = server.Address("/song"), .localPath = "song", .allowToCache = false};
    for (int i = 0; i < 2; ++i)
        ApplicationClient::Get<IAssetClient>().Download(
            wanted, {ForEver(), [&](bool isCached) { told += isCached ? "cached " : "fetched "; }},
            {ForEver(), [&] { told += "failed "; }}, {});
    stage.RunUntil([&] { return told.size() >= 16; });
    stage.Run(0.2);
    EXPECT_EQ(told, "fetched fetched ");
    EXPECT_FALSE(WasTimed());
}

TEST_F(DownloadedFiles, AreCachedUnderThePathOfTheirUrlForSomeHours) {
    auto& downloader = ApplicationClient::Get<IFileDownloaderClient>();
    EXPECT_EQ(downloader.GetLocalPath("https://cdn.example.com:8/a/b/c?d=/e#f"), "Files/a/b/c");
    for (const char* url : {"", "a/b", "http://host", "http://host/", "http://host/../settings.db"})
        EXPECT_EQ(downloader.GetLocalPath(url), "") << url;

    server.Serve("/a/b/c", {.body = Pack({{"skins/Old.json", R"({"name": "old"})"}, {"skins/old.txt", "x"}})});
    const std::string url = server.Address("/a/b/c");
    const auto load = [&](bool fromServer, const std::string& name, int hours = 12) {
        const std::any last = Finish(AssetBundleResourceLoader(url, name, true, fromServer, hours).Load<Template>());
        const auto* result = std::any_cast<AssetLoadResult>(&last);
        return result ? result->As<Template>()->object->name : "none";
    };
    EXPECT_EQ(load(false, "old"), "none") << "it was never downloaded";
    EXPECT_EQ(load(true, "OLD"), "old");
    EXPECT_TRUE(files.Has("Files/a/b/c"));
    EXPECT_EQ(load(true, "old"), "old");
    EXPECT_EQ(load(true, "new"), "none") << "the archive has no asset of that name";
    EXPECT_EQ(Asked("/a/b/c"), 1);
    EXPECT_FALSE(WasTimed());

    const AssetBundleResourceLoader loader(url, "old", false, true, 12);
    EXPECT_TRUE(loader.IsDownloaded());
    const Date longAgo = stage.clock.UtcNow() - std::chrono::minutes(12 * 60 + 1);
    StorageRegistry::Instance().GetCachedAssetStorage().SetCacheTime(longAgo, url);
    EXPECT_FALSE(loader.IsDownloaded());
    EXPECT_EQ(load(false, "old"), "old") << "an expired file is used if the server isn't asked";
    EXPECT_EQ(load(true, "old"), "old");
    EXPECT_EQ(Asked("/a/b/c"), 2);
    EXPECT_TRUE(downloader.DeleteFile(url));
    EXPECT_FALSE(downloader.DeleteFile(url));
}

TEST_F(DownloadedFiles, CanHaveTheNameOfAFolder) {
    const std::string skins = server.Address("/skins"), coral = server.Address("/skins/coral");
    for (const char* path : {"/skins", "/skins/coral"})
        server.Serve(path, {.body = Pack({{"skin.json", R"({"name": "skin"})"}})});
    for (const std::string& url : {skins, coral})
        Finish(AssetBundleResourceLoader(url, "skin", true, true).Load<Template>());
    for (const std::string& url : {skins, coral})
        EXPECT_TRUE(ApplicationClient::Get<IFileDownloaderClient>().IsDownloaded(url, 12)) << url;
}

TEST_F(DownloadedFiles, AreOneOfSeveralSourcesThatAreTriedInOrder) {
    stage.app.resources.Add("chars/mic", std::make_shared<Template>());
    const auto ask = [&](const std::string& path) {
        std::string told;
        AssetSourceChain::Create(TheLevel())
            .Add(PackedFileBundleSource::FromAssetPath("", "mic"))
            .Add(std::make_shared<AssetDeliveryBundleSource>("pack", "mic"))
            .Add(std::make_shared<ResourcesAssetSource>(path))
            .LoadObject({ForEver(), [&](const AssetLoadResult&) { told += "found"; }},
                        {ForEver(), [&] { told += "none"; }});
        stage.Run(0.1);
        return told;
    };
    EXPECT_EQ(ask("chars/mic"), "found");
    EXPECT_EQ(ask("chars/gone"), "none");
}

TEST_F(DownloadedFiles, TheImageDownloaderHasAFolderOfItsOwn) {
    const TemporaryFolder folder;
    WritePng({2, 1, std::vector<std::uint8_t>(8, 255)}, folder / "a.png");
    server.Serve("/picture", {.body = ReadFile(folder / "a.png")});
    server.Serve("/text", {.body = "{}"});
    const auto fetch = [&](const char* path, const char* name, const char* type) {
        std::string told;
        ImageDownloader::download(server.Address(path), name, type,
                                  {ForEver(), [&](bool isThere) { told += isThere ? "yes" : "no"; }});
        stage.RunUntil([&] { return !told.empty(); });
        return told;
    };
    EXPECT_EQ(fetch("/picture", "banner", "image"), "yes");
    EXPECT_EQ(ImageDownloader::loadSprite("banner")->size, Vec2(2, 1));
    EXPECT_EQ(fetch("/text", "/remote_values.json", "json"), "yes");
    EXPECT_FALSE(files.Has("remote_values.json"));
    EXPECT_EQ(ImageDownloader::loadText("/remote_values.json"), "{}");
    EXPECT_EQ(fetch("/text", "broken", "image"), "no");
    EXPECT_EQ(fetch("/text", "../settings", "json"), "no");
    EXPECT_EQ(fetch("/text", "text", "film"), "no");
    EXPECT_EQ(fetch("/gone", "gone", "json"), "no");
    EXPECT_FALSE(ImageDownloader::loadSprite("broken"));
}

}
