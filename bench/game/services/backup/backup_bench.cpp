#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "game/core/session.h"
#include "game/services/backup/backup_data_collection.h"
#include <benchmark/benchmark.h>

// Collecting or restoring 5,000 values must fit into one frame of 16 ms.
namespace turnsong {

namespace {

constexpr int VALUES = 5'000;

struct Player : Session {
    std::string EventId() const override { return ""; }
    std::vector<SongEntry> SongEntries() const override { return {{"a", "first"}}; }

    TemporaryFolder folder;
    Log log;
    Settings settings{folder / "settings.db"};
    Provide<Log> providedLog{log};
    Provide<Settings> providedSettings{settings};
    Provide<Session> providedSession{*this};

    Player() {
        for (int i = 0; i < VALUES; ++i) settings.SetInt(Format("high_score_FreePlay_song-{}", i), i);
    }
};

void GatherFiveThousandValues(benchmark::State& state) {
    const Player player;
    for (auto _ : state) {
        BackupDataCollection all("id");
        all.Collect();
        benchmark::DoNotOptimize(all);
    }
}
BENCHMARK(GatherFiveThousandValues)->Unit(benchmark::kMillisecond);

void GatherThemWithWhatWasMovedBefore(benchmark::State& state) {
    const Player player;
    BackupDataCollection moved("id");
    moved.Collect();
    MovedAway::Write(moved.Values());
    for (auto _ : state) {
        BackupDataCollection all("id");
        all.Collect();
        benchmark::DoNotOptimize(all);
    }
}
BENCHMARK(GatherThemWithWhatWasMovedBefore)->Unit(benchmark::kMillisecond);

void WriteWhatIsSent(benchmark::State& state) {
    const Player player;
    BackupDataCollection all("id");
    all.Collect();
    for (auto _ : state) benchmark::DoNotOptimize(WriteJson(all, true));
}
BENCHMARK(WriteWhatIsSent)->Unit(benchmark::kMillisecond);

void WriteFiveThousandValuesBack(benchmark::State& state) {
    Player player;
    BackupDataCollection all("id");
    all.Collect();
    for (auto _ : state) {
        state.PauseTiming();
        for (const BackupData& value : all.Values()) value.Delete();
        player.settings.Save();
        state.ResumeTiming();
        const Settings::Group together(player.settings);
        for (const BackupData& value : all.Values()) value.Restore();
    }
}
BENCHMARK(WriteFiveThousandValuesBack)->Unit(benchmark::kMillisecond);

}

}
