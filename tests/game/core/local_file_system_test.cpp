#include "engine/scene/game.h"
#include "game/core/local_file_system.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

class FileSystem : public NewPlayer {
protected:
    // Runs the routine to its end and returns its last value; empty if it failed.
    std::any Finish(const Routine& routine) {
        const Routine running = game.StartRoutine(routine);
        clock.scale = 0; // a paused game still reads and writes
        while (running.IsRunning()) game.Frame(0.001);
        return running.Value();
    }

    Game game{clock};
    LocalFileSystem fileSystem;
};

TEST_F(FileSystem, WritesAndReadsLargeFilesInTheBackground) {
    const std::string bytes(1 << 20, '\x7F');
    EXPECT_TRUE(std::any_cast<bool>(Finish(fileSystem.WriteBytesAsync("new/folder/song", bytes))));
    EXPECT_TRUE(fileSystem.FileExists("new/folder/song"));
    EXPECT_EQ(std::any_cast<std::string>(Finish(fileSystem.ReadBytesAsync("new/folder/song"))), bytes);
    fileSystem.DeleteDirectory("new");
    fileSystem.DeleteDirectory("new");
    EXPECT_FALSE(fileSystem.FileExists("new/folder/song"));
}

TEST_F(FileSystem, ReportsWhatFailed) {
    EXPECT_EQ(fileSystem.WriteText("folder/text", "Sơn"), "folder/text");
    EXPECT_EQ(fileSystem.ReadText("folder/text"), "Sơn");
    EXPECT_EQ(fileSystem.WriteText("folder", "x"), "") << "a folder has this name";
    EXPECT_EQ(fileSystem.WriteText("../outside", "x"), "");
    EXPECT_FALSE(std::any_cast<bool>(Finish(fileSystem.WriteBytesAsync("folder", "x"))));
    EXPECT_THROW(fileSystem.ReadText("absent"), std::exception);
    EXPECT_EQ(std::any_cast<std::string>(&static_cast<const std::any&>(Finish(fileSystem.ReadBytesAsync("absent")))),
              nullptr);
    fileSystem.DeleteFile("absent");
    EXPECT_TRUE(log.Has("Can't write folder"));
}

}
