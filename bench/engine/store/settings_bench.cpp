#include "engine/base/text.h"
#include "engine/store/settings.h"
#include <benchmark/benchmark.h>
#include <sqlite3.h>

namespace engine {
namespace {

constexpr int MANY = 10'000;

std::vector<std::string> Keys() {
    std::vector<std::string> keys;
    for (int i = 0; i < MANY; ++i) keys.push_back(Format("high_score_FreePlay_song-{}", i));
    return keys;
}

struct File {
    File() { std::filesystem::create_directories(folder); }
    ~File() { std::filesystem::remove_all(folder); }
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "turnsong-settings-bench";
    std::filesystem::path path = folder / "settings.db";
};

void ReadTenThousandValues(benchmark::State& state) {
    const auto keys = Keys();
    Settings settings;
    for (int i = 0; i < MANY; ++i) settings.SetInt(keys[std::size_t(i)], i);
    for (auto _ : state)
        for (const std::string& key : keys) benchmark::DoNotOptimize(settings.GetInt(key));
}
BENCHMARK(ReadTenThousandValues)->Unit(benchmark::kMicrosecond);

// Measures only SetInt, which the game calls during a frame. The changes are written to the disk later.
void WriteTenThousandValues(benchmark::State& state) {
    const auto keys = Keys();
    File file;
    Settings settings(file.path);
    int round = 0;
    for (auto _ : state) {
        ++round;
        for (const std::string& key : keys) settings.SetInt(key, round);
        state.PauseTiming();
        settings.Save();
        state.ResumeTiming();
    }
}
BENCHMARK(WriteTenThousandValues)->Unit(benchmark::kMicrosecond);

void SaveTenThousandValues(benchmark::State& state) {
    const auto keys = Keys();
    File file;
    Settings settings(file.path);
    int round = 0;
    for (auto _ : state) {
        state.PauseTiming();
        ++round;
        for (const std::string& key : keys) settings.SetInt(key, round);
        state.ResumeTiming();
        settings.Save();
    }
}
BENCHMARK(SaveTenThousandValues)->Unit(benchmark::kMicrosecond);

// For comparison with SaveTenThousandValues: SQLite alone, with one transaction and one prepared statement.
void SaveTenThousandValuesByHand(benchmark::State& state) {
    const auto keys = Keys();
    File file;
    sqlite3* database = nullptr;
    sqlite3_open(file.path.c_str(), &database);
    const auto run = [&](const char* sql) { sqlite3_exec(database, sql, nullptr, nullptr, nullptr); };
    run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
    run("CREATE TABLE settings (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    sqlite3_stmt* set = nullptr;
    sqlite3_prepare_v2(database, "INSERT OR REPLACE INTO settings VALUES (?, ?)", -1, &set, nullptr);
    int round = 0;
    for (auto _ : state) {
        ++round;
        run("BEGIN");
        for (const std::string& key : keys) {
            sqlite3_bind_text(set, 1, key.data(), int(key.size()), SQLITE_STATIC);
            sqlite3_bind_int(set, 2, round);
            sqlite3_step(set);
            sqlite3_reset(set);
        }
        run("COMMIT");
    }
    sqlite3_finalize(set);
    sqlite3_close(database);
}
BENCHMARK(SaveTenThousandValuesByHand)->Unit(benchmark::kMicrosecond);

void OpenAStoreOfTenThousandValues(benchmark::State& state) {
    File file;
    {
        Settings settings(file.path);
        for (const std::string& key : Keys()) settings.SetInt(key, 1);
    }
    for (auto _ : state) Settings settings(file.path);
}
BENCHMARK(OpenAStoreOfTenThousandValues)->Unit(benchmark::kMicrosecond);

}
}
