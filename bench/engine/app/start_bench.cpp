#include <benchmark/benchmark.h>
#include <csignal>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using Time = std::chrono::steady_clock;

const fs::path folder = fs::temp_directory_path() / "turnsong-start-bench";

// Starts the game in a folder where each frame that reaches the screen becomes a file.
pid_t StartGame() {
    fs::remove_all(folder / "frames");
    fs::create_directories(folder / "frames");
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "turnsong";
    const std::string data = folder / "data";
    const pid_t process = fork();
    if (process) return process;
    setenv("SDL_VIDEODRIVER", "dummy", true);
    setenv("SDL_VIDEO_DUMMY_SAVE_FRAMES", "1", true);
    setenv("SDL_AUDIODRIVER", "dummy", true);
    fs::current_path(folder / "frames");
    execl(game.c_str(), game.c_str(), "--data", data.c_str(), nullptr);
    _exit(1);
}

// Returns the seconds until the first frame, then closes the game. Returns 0 if the game ended by itself.
double SecondsToFirstFrame() {
    const auto start = Time::now();
    const pid_t game = StartGame();
    while (fs::is_empty(folder / "frames")) {
        if (waitpid(game, nullptr, WNOHANG) == game) return 0;
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    const std::chrono::duration<double> passed = Time::now() - start;
    kill(game, SIGTERM);
    waitpid(game, nullptr, 0);
    return passed.count();
}

// The game may take at most 0.5 s to show its first frame, if its files are already in the system's cache.
void FirstFrameOfTheGame(benchmark::State& state) {
    double best = SecondsToFirstFrame();
    if (best == 0) state.SkipWithError("turnsong isn't built beside this program, or doesn't start");
    for (auto _ : state) {
        const double seconds = SecondsToFirstFrame();
        best = std::min(best, seconds);
        state.SetIterationTime(seconds);
    }
    state.counters["best_ms"] = best * 1000;
    fs::remove_all(folder);
}
BENCHMARK(FirstFrameOfTheGame)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

}
