#include "engine/base/log.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "tests/engine/store/full_disk.h"
#include <csignal>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace engine;
namespace fs = std::filesystem;

namespace {

class SettingsFile : public testing::Test {
protected:
    TemporaryFolder folder;
    fs::path file = folder / "deeper" / "settings.db";
    Log log;
    Provide<Log> provided{log};
};

constexpr int BATCH = 10'000; // values that are written together

// Stores the same number under all keys, then the next number, and so on. Reports each saved number through the pipe.
[[noreturn]] void CountUp(const fs::path& file, int pipe) {
    Settings settings(file);
    for (int round = 1;; ++round) {
        for (int key = 0; key < BATCH; ++key) settings.SetInt(Format("key {}", key), round);
        if (settings.Save() && write(pipe, &round, sizeof round) != sizeof round) _exit(1);
    }
}

struct Writer {
    explicit Writer(const fs::path& file) {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("no pipe");
        process = fork();
        if (process == 0) CountUp(file, ends[1]);
        close(ends[1]);
        output = ends[0];
    }
    int Next() {
        int round = 0;
        return read(output, &round, sizeof round) == sizeof round ? round : 0;
    }
    int Kill() {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        int last = 0;
        while (int round = Next()) last = round;
        close(output);
        return last;
    }

    pid_t process;
    int output;
};

void ExpectOneRound(const Settings& settings, int atLeast) {
    EXPECT_FALSE(settings.WasDamaged());
    const int round = settings.GetInt("key 0");
    EXPECT_GE(round, atLeast);
    for (int key = 0; key < BATCH; ++key) ASSERT_EQ(settings.GetInt(Format("key {}", key)), round);
}

}

TEST_F(SettingsFile, KeepsValuesOfEachKindAndForgetsDeletedOnes) {
    {
        Settings settings(file);
        settings.SetInt("whole", -7);
        settings.SetFloat("number", 3);
        settings.SetText("text", std::string("Sơn\0Tùng", 11));
        settings.SetText("gone", "x");
        settings.Save();
        settings.Delete("gone");
    }
    Settings settings(file);
    EXPECT_EQ(settings.GetInt("whole"), -7);
    EXPECT_EQ(settings.GetFloat("number"), 3);
    EXPECT_EQ(settings.GetText("text").size(), 11u);
    EXPECT_EQ(settings.Keys(), (std::vector<std::string>{"number", "text", "whole"}));

    EXPECT_EQ(settings.GetInt("number", 5), 5) << "it is no whole number";
    EXPECT_EQ(settings.GetText("whole", "none"), "none");

    settings.DeleteAll();
    settings.SetInt("after", 1);
    settings.Save();
    EXPECT_EQ(Settings(file).Keys(), std::vector<std::string>{"after"});
}

TEST_F(SettingsFile, IsSavedAutomaticallyWithinASecond) {
    Settings settings(file);
    settings.SetInt("coins", 42);
    std::this_thread::sleep_for(std::chrono::seconds(1));
    EXPECT_EQ(Settings(file).GetInt("coins"), 42);
}

TEST_F(SettingsFile, WritesAGroupOfChangesAtOnce) {
    Settings settings(file);
    settings.SetInt("before", 1);
    settings.Save();
    {
        const Settings::Group outer(settings);
        const Settings::Group inner(settings);
        settings.SetInt("first", 1);
        EXPECT_TRUE(settings.Save()) << "within a group, saving waits until its end";
        std::this_thread::sleep_for(std::chrono::seconds(1));
        EXPECT_EQ(Settings(file).Keys(), std::vector<std::string>{"before"});
        settings.Delete("before");
    }
    EXPECT_EQ(Settings(file).Keys(), std::vector<std::string>{"first"});
}

TEST_F(SettingsFile, SurvivesBeingKilledWhileWriting) {
    for (int i = 0; i < 10; ++i) {
        Writer writer(file);
        ASSERT_EQ(writer.Next(), 1);
        std::this_thread::sleep_for(std::chrono::milliseconds(7 * i));
        const int last = writer.Kill();
        ExpectOneRound(Settings(file), last);
    }
}

TEST_F(SettingsFile, CanBeCopiedWhileTheGameWrites) {
    Writer writer(file);
    for (int i = 0; i < 10; ++i) {
        const int saved = writer.Next();
        const fs::path copy = folder / Format("copy {}", i);
        fs::copy(file.parent_path(), copy);
        ExpectOneRound(Settings(copy / "settings.db"), saved);
    }
    writer.Kill();
}

TEST_F(SettingsFile, MovesAnUnreadableFileToABackupAndReportsIt) {
    const std::string broken(5000, '?');
    Files files(folder);
    for (const char* kept : {"deeper/settings.db.unreadable-1", "deeper/settings.db.unreadable-2"}) {
        ASSERT_TRUE(files.Write("deeper/settings.db", broken));
        {
            Settings settings(file);
            EXPECT_TRUE(settings.WasDamaged());
            settings.SetInt("coins", 1);
        }
        EXPECT_EQ(files.Read(kept), broken);
        EXPECT_TRUE(log.Has("could not be read"));
        EXPECT_EQ(Settings(file).GetInt("coins"), 1);
    }
}

TEST_F(SettingsFile, KeepsItsValuesOnAFullDisk) {
    for (const bool wasKilled : {false, true}) {
        if (wasKilled) {
            Writer writer(file);
            ASSERT_EQ(writer.Next(), 1);
            writer.Kill(); // part of the values is still in the journal
        } else {
            Settings(file).SetInt("key 0", 7);
        }
        const int known = Settings(file).GetInt("key 0");
        auto full = std::make_unique<FullDisk>();
        Settings settings(file);
        EXPECT_EQ(settings.GetInt("key 0"), known);
        EXPECT_FALSE(settings.WasDamaged());
        settings.SetInt("coins", wasKilled ? 5 : 4);
        EXPECT_FALSE(settings.Save());
        EXPECT_FALSE(settings.CanSave());
        full = nullptr;
        EXPECT_TRUE(settings.Save()) << "there is room again";
        EXPECT_TRUE(settings.CanSave());
    }
    EXPECT_EQ(Settings(file).GetInt("coins"), 5);
}

TEST_F(SettingsFile, IsCreatedOnceTheDiskHasRoom) {
    auto full = std::make_unique<FullDisk>();
    Settings settings(file);
    settings.SetInt("coins", 4);
    EXPECT_FALSE(settings.Save());
    EXPECT_FALSE(settings.CanSave());
    full = nullptr;
    EXPECT_TRUE(settings.Save());
    EXPECT_TRUE(settings.CanSave());
    EXPECT_EQ(Settings(file).GetInt("coins"), 4);
}

TEST_F(SettingsFile, IsReadEvenIfItCannotBeWritten) {
    Settings(file).SetInt("coins", 7);
    fs::create_directory(file.string() + "-wal"); // SQLite can't create its journal there
    Settings settings(file);
    EXPECT_EQ(settings.GetInt("coins"), 7);
    EXPECT_FALSE(settings.CanSave());
    settings.SetInt("tickets", 2);
    fs::remove(file.string() + "-wal");
    EXPECT_TRUE(settings.Save()) << "the journal can be created again";
    EXPECT_EQ(Settings(file).Keys(), (std::vector<std::string>{"coins", "tickets"}));
}

TEST_F(SettingsFile, IsNeverOverwrittenIfItCouldNotBeRead) {
    Settings(file).SetInt("coins", 7);
    const fs::path elsewhere = folder / "elsewhere";
    fs::rename(file, elsewhere);
    fs::create_directory(file);
    Settings settings(file);
    settings.SetInt("coins", 0);
    fs::remove(file);
    fs::rename(elsewhere, file);
    EXPECT_FALSE(settings.Save());
    EXPECT_EQ(Settings(file).GetInt("coins"), 7);
}

TEST_F(SettingsFile, IsWaitedForOnlyOnceWhileAnotherProgramLocksIt) {
    Settings settings(file);
    sqlite3* other = nullptr;
    sqlite3_open(file.c_str(), &other);
    sqlite3_exec(other, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr);
    settings.SetInt("coins", 1);
    EXPECT_FALSE(settings.Save());
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_FALSE(settings.Save());
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
    sqlite3_close(other);
    std::this_thread::sleep_for(std::chrono::seconds(1));
    EXPECT_EQ(Settings(file).GetInt("coins"), 1) << "it is tried again without another Save";
}

TEST_F(SettingsFile, ReportsThatItCannotBeSaved) {
    ASSERT_TRUE(Files(folder).Write("deeper", "a file where the folder should be"));
    Settings settings(file);
    settings.SetInt("coins", 1);
    EXPECT_FALSE(settings.Save());
    EXPECT_EQ(settings.GetInt("coins"), 1);
    EXPECT_FALSE(settings.CanSave());
    EXPECT_TRUE(log.Has("will be lost"));
    fs::remove(folder / "deeper");
    EXPECT_TRUE(settings.Save()) << "the folder can be created now";
    EXPECT_EQ(Settings(file).GetInt("coins"), 1);
}
