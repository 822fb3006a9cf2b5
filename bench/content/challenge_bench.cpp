// Challenges: how long their map takes to open, and how much time checking four goals adds to a frame.
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/challenge.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

// The first frame with the map must be drawn at most 100 ms after the tap.
static void RoadMapOpens(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage("", {.width = 1080, .height = 1920});
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        stage.Load("scenes/ModeSelect5");
        stage.Run(2);
        const auto start = std::chrono::steady_clock::now();
        ModeSelectController::ins->OnChallengeMenuClicked();
        stage.Frame();
        stage.app.renderer.TakePicture(stage.game);
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}
BENCHMARK(RoadMapOpens)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

// Arg 0: frames in which nothing happens. Arg 1: the score changes in every frame, so the goals are checked each time.
// This may take at most 50 µs more.
static void FrameOfChallenge(benchmark::State& state) {
    Stage stage;
    StartGame(stage.app);
    const auto challenge = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap")->StartChallenge();
    const auto& task = challenge->challengeAchievements.front();
    task->filters.resize(4, task->filters.front());
    PlayingChallenge::Instance().Set(challenge, task);
    OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::Challenge);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
    TheRun().PauseGame();
    const int points = int(state.range(0));
    for (auto _ : state) {
        TheRun().updateScore(TheRun().score + points);
        stage.Frame();
    }
}
BENCHMARK(FrameOfChallenge)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}
