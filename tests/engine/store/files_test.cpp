#include "engine/store/files.h"
#include "tests/engine/store/full_disk.h"
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;
namespace fs = std::filesystem;

namespace {

class FilesInAFolder : public testing::Test {
protected:
    FilesInAFolder() { std::ofstream(outside / "secret") << "secret"; }

    TemporaryFolder outside;
    Files files{outside / "inside"};
};

}

TEST_F(FilesInAFolder, WritesReadsListsAndDeletes) {
    EXPECT_FALSE(files.Read("songs/a.mp3"));
    EXPECT_TRUE(files.Write("songs/b.mp3", std::string("\0\xFF", 2)));
    EXPECT_TRUE(files.Write("songs/a.mp3", "first"));
    EXPECT_TRUE(files.Write("songs/a.mp3", "second"));
    EXPECT_EQ(files.Read("songs/a.mp3"), "second");
    EXPECT_EQ(files.Read("songs/b.mp3")->size(), 2u);
    EXPECT_EQ(files.List("songs"), (std::vector<std::string>{"a.mp3", "b.mp3"}));

    EXPECT_FALSE(files.Has("songs")) << "a folder is no file";
    EXPECT_FALSE(files.Write("songs", "x"));
    EXPECT_TRUE(files.Delete("songs"));
    EXPECT_TRUE(files.Delete("songs")) << "there is nothing left to delete";
    EXPECT_TRUE(files.List("songs").empty());
}

TEST_F(FilesInAFolder, NeverLeavesItsFolder) {
    ASSERT_TRUE(files.Write("mine", "x"));
    const std::string absolute = outside / "secret";
    for (const std::string& path : {std::string("../secret"), std::string("a/../../secret"), absolute}) {
        EXPECT_FALSE(files.Find(path)) << path;
        EXPECT_FALSE(files.Read(path)) << path;
        EXPECT_FALSE(files.Write(path, "x")) << path;
        EXPECT_FALSE(files.Delete(path)) << path;
    }
    for (const char* itself : {"", ".", "./", "a/.."}) EXPECT_FALSE(files.Delete(itself)) << itself;
    EXPECT_FALSE(files.Write(std::string("a\0b", 3), "x"));
    EXPECT_TRUE(files.Has("a/../mine"));
    EXPECT_TRUE(fs::exists(outside / "secret"));
}

TEST_F(FilesInAFolder, KeepsTheOldFileWhenWritingFails) {
    ASSERT_TRUE(files.Write("save", "old"));
    {
        const FullDisk disk;
        EXPECT_FALSE(files.Write("save", "new"));
    }
    EXPECT_EQ(files.Read("save"), "old");
}

TEST_F(FilesInAFolder, TwoThreadsCanWriteTheSameFile) {
    const std::string texts[] = {std::string(100'000, 'a'), std::string(100'000, 'b')};
    const auto write = [&](const std::string& text) {
        for (int i = 0; i < 100; ++i) EXPECT_TRUE(files.Write("song", text));
    };
    std::thread other(write, texts[1]);
    write(texts[0]);
    other.join();
    const auto written = files.Read("song");
    EXPECT_TRUE(written == texts[0] || written == texts[1]);
}

TEST(FolderLock, KeepsASecondGameOut) {
    const TemporaryFolder folder;
    {
        const FolderLock first(folder);
        EXPECT_THROW(FolderLock{folder}, std::runtime_error);
        EXPECT_NO_THROW(FolderLock{folder / "another"});
    }
    EXPECT_NO_THROW(FolderLock{folder}) << "the first game has ended";
    EXPECT_NO_THROW(FolderLock{"/dev/null/nowhere"}) << "no data can be overwritten there";
}

TEST(FolderLock, WaitsForAGameThatIsJustClosing) {
    const TemporaryFolder folder;
    auto first = std::make_unique<FolderLock>(folder);
    std::thread closing([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        first = nullptr;
    });
    EXPECT_NO_THROW(FolderLock{folder});
    closing.join();
}

TEST(IsPlainName, TellsNamesFromPaths) {
    for (const char* name : {"song", "Sơn Tùng.mp3", "a-b_c.1"}) EXPECT_TRUE(IsPlainName(name)) << name;
    for (const char* name : {"", ".", "..", ".hidden", "a/b", "a\\b", "C:x", "line\nbreak", "end.", "end ", "a*"})
        EXPECT_FALSE(IsPlainName(name)) << name;
    EXPECT_FALSE(IsPlainName(std::string(300, 'a')));
}
