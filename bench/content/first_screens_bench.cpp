// How long a player waits for the first screens, if their files are already in the system's cache. Times include
// drawing.
#include "engine/ui/controls.h"
#include "game/core/player_data_store.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static double Milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

static void Show(Stage& stage) {
    stage.Frame();
    stage.app.renderer.TakePicture(stage.game);
}

// The first frame of the home screen may take 500 ms, including the start of the game. The hub, the settings and the
// list of songs may take 100 ms each.
static void FirstScreens(benchmark::State& state) {
    for (auto _ : state) {
        std::unique_ptr<Stage> stage;
        state.counters["home"] = Milliseconds([&] {
            stage = std::make_unique<Stage>("", Stage::Options{.width = 1080, .height = 1920});
            StartGame(stage->app);
            PlayerDataStore::SetPlayGameCount(3);
            PlayerDataStore::IsLoginBonusPopupShown = true;
            stage->Load("scenes/Home");
            Show(*stage);
        });
        stage->Run(1);
        if (stage->Has<Button>("opening/skip")) stage->Tap("opening/skip");
        const auto open = [&](const char* button, const char* seen) {
            return Milliseconds([&] {
                stage->Find<Button>(button)->Click();
                while (!stage->Has<RectArea>(seen)) stage->Frame();
                Show(*stage);
            });
        };
        state.counters["hub"] = open("enter", "menu/screen/column");
        stage->Run(1);
        state.counters["settings"] = open("settings", "Settings/screen/column");
        stage->Find<Button>("Settings/screen/column/back")->Click();
        stage->Run(1);
        state.counters["free_play"] = open("free play", "FreePlay/screen/column");
    }
}
BENCHMARK(FirstScreens)->Iterations(3)->Unit(benchmark::kMillisecond);

// A frame of the hub may take at most 0.2 ms, without drawing.
static void HubAtRest(benchmark::State& state) {
    Stage stage;
    StartGame(stage.app);
    PlayerDataStore::IsLoginBonusPopupShown = true;
    stage.Load("scenes/ModeSelect5");
    stage.Run(2);
    for (auto _ : state) stage.Frame();
}
BENCHMARK(HubAtRest)->Unit(benchmark::kMicrosecond);

}
