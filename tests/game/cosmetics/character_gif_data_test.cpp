#include "engine/store/archive.h"
#include "engine/store/files.h"
#include "game/core/game_config.h"
#include "game/cosmetics/gif_poses.h"
#include "game/cosmetics/wardrobe.h"
#include "tests/support/gif.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

static GifPosesPtr Load(Stage& stage, std::shared_ptr<CharacterGifData> data, std::int64_t maxBytes = 10'000) {
    const Routine load = Wardrobe::Instance().StartRoutine(LoadGifPoses(data, maxBytes));
    stage.RunUntil([&] { return !load.IsRunning(); });
    return *load.As<GifPosesPtr>();
}

// The addresses of the files differ only in their query, as on some servers. Each file must still be kept separately.
TEST(CharacterGifData, FetchesItsFilesAndDeletesThem) {
    WebServer server;
    server.Serve("/get", {.body = MakeGif(2, {true, false})});
    server.Serve("/lose.gif", {.body = "<html>Log in to this network first"});
    Stage stage;
    const auto data = std::make_shared<CharacterGifData>();
    for (const char* name : {"Idle", "Sing0", "Sing1", "rest", "lose1"}) {
        GifAnimation& animation = data->animations.emplace_back();
        animation.name = name;
        animation.url = server.Address(Format("/get?file={}", name));
    }
    data->animations[2].url = server.Address("/gone.gif");
    data->animations[3].url = "";
    data->animations[4].url = server.Address("/lose.gif");
    EXPECT_FALSE(data->IsDownloaded());
    const GifPosesPtr poses = Load(stage, data);
    EXPECT_EQ(poses->fault, "") << "what can't be fetched is left out";
    EXPECT_TRUE(poses->gifs.contains("Sing0") && !poses->gifs.contains("Sing1"));
    EXPECT_FALSE(data->animations[4].FindFile()) << "it is no GIF, so it isn't kept and will be downloaded again";
    EXPECT_NE(poses->gifs.at("Idle"), poses->gifs.at("Sing0"));
    EXPECT_EQ(poses->gifs.at("SingLongStart0"), poses->gifs.at("Sing0")) << "poses that share a GIF share its memory";

    std::erase_if(data->animations, [](const GifAnimation& one) { return one.name.ends_with('1'); });
    EXPECT_TRUE(data->IsDownloaded());
    const auto idle = *data->animations[0].FindFile();
    std::filesystem::last_write_time(idle, std::filesystem::last_write_time(idle) - std::chrono::hours(3));
    GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 2;
    EXPECT_FALSE(data->IsDownloaded()) << "one file is too old";
    data->poses.reset();
    Load(stage, data);
    EXPECT_TRUE(data->IsDownloaded()) << "it was downloaded again";
    GameConfig::Reset();

    The<Files>().Write("characters/gif/mine.json", "{}");
    data->animations.back().url = "no address";
    data->DeleteDownloadedFiles();
    EXPECT_FALSE(data->IsDownloaded());
    EXPECT_TRUE(The<Files>().Has("characters/gif/mine.json"));
}

TEST(CharacterGifData, CanComeFromAnArchiveTogetherWithItsFiles) {
    Stage stage;
    const TemporaryFolder folder;
    Files(folder).Write("idle", MakeGif(2, {true}));
    Files(folder).Write("record", R"({"id": "x", "animations": [{"name": "Idle", "file": "gifs/x/Idle"}]})");
    const Archive::Entry entries[] = {{"gifs/x.json", folder / "record"}, {"gifs/x/Idle.gif", folder / "idle"}};
    Archive::Write(folder / "packed", entries);
    std::shared_ptr<CharacterGifData> data;
    {
        const auto archive = Archive::Open(folder / "packed");
        data = archive->Find<CharacterGifData>("gifs/x");
        archive->Close();
    }
    EXPECT_TRUE(data->IsDownloaded());
    EXPECT_TRUE(Load(stage, data)->gifs.contains("Idle"));
}

TEST(CharacterGifData, IsRefusedWhenItsFilesAreTooLargeTogether) {
    WebServer server;
    server.Serve("/get", {.body = MakeGif(4, {true, false})}); // 128 bytes in memory
    Stage stage;
    const auto data = std::make_shared<CharacterGifData>();
    for (const char* name : {"Idle", "Lose"}) {
        data->animations.emplace_back().name = name;
        data->animations.back().url = server.Address(Format("/get?file={}", name));
    }
    EXPECT_EQ(Load(stage, data, 256)->gifs.size(), 2);
    EXPECT_TRUE(Load(stage, data, 255)->gifs.empty());
    EXPECT_TRUE(stage.Logged("can't be used: there isn't enough memory"));
}

TEST(CharacterGifData, IsKeptInAFolderOfItsOwn) {
    Stage stage;
    CharacterGifData data;
    for (const char* id : {"../mine", "a/b", "", ".."}) {
        data.id = id;
        EXPECT_FALSE(data.Save()) << id;
        EXPECT_FALSE(CharacterGifData::Load(id)) << id;
    }
    data.id = "mine";
    data.animations.emplace_back().speed = 1.5f;
    EXPECT_TRUE(data.Save());
    EXPECT_EQ(CharacterGifData::Load("mine")->animations[0].speed, 1.5f);
    EXPECT_EQ(CharacterGifData::FromJson("{}")->scale, 1);
}

}
