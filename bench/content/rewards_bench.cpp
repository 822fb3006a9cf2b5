// How long the screens with rewards take to open, and how much lucky stars and skills add to a frame of a song.
#include "game/core/player_data_store.h"
#include "game/cosmetics/skill_container_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/powerups/lucky_item.h"
#include "game/screens/gacha/gacha_controller.h"
#include "game/screens/login/login_bonus_popup.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>
#include <ctime>

namespace turnsong {

// CPU time of this thread, which other programs don't affect.
static double SecondsOfWork() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// The wheel and the daily bonus may each take 100 ms to open for the first time, including drawing.
static void WheelAndBonusOpen(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage("", {.width = 1080, .height = 1920});
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        stage.Load("scenes/ModeSelect5");
        stage.Run(1);
        const auto open = [&](const std::function<void()>& click) {
            const double start = SecondsOfWork();
            click();
            stage.Frame();
            stage.app.renderer.TakePicture(stage.game);
            return (SecondsOfWork() - start) * 1000;
        };
        open([] {}); // draws the hub first, because its pictures don't count
        state.counters["bonus_ms"] = open([&] { stage.Find<LoginBonusController>()->ShowLoginBonusPopup(); });
        stage.Find<LoginBonusPopup>()->Hide();
        state.counters["wheel_ms"] = open([&] { stage.Find<GachaController>()->OnClickGachaButton(); });
    }
}
BENCHMARK(WheelAndBonusOpen)->Iterations(3)->Unit(benchmark::kMillisecond);

// The median time of a frame in ten seconds of a song, without drawing, in microseconds.
static double UsualFrame(bool hasHelp) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "slowboat", DifficultMode::normal);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->clock.time > 5; }, 60);
    GameController::notDie = true;
    std::vector<double> times;
    for (int frame = 0; frame < 600; ++frame) {
        if (hasHelp && frame == 0) {
            LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
            for (LuckyItem* item : stage.game.FindAll<LuckyItem>()) item->OnActivate();
            stage.Find<SkillItemController>()->OnClick();
        }
        if (hasHelp && frame % 120 == 0) {
            auto* stars = stage.Find<LuckyItemController>("stars");
            stars->itemInfo.numberItemMax = -1;
            while (stage.game.FindAll<LuckyItem>().size() < 2) stars->GenerateItem();
        }
        stage.app.sound.Step(1 / 60.0);
        stage.app.input.BeginFrame();
        const double start = SecondsOfWork();
        stage.game.Frame(1 / 60.0);
        times.push_back(SecondsOfWork() - start);
    }
    GameController::notDie = false;
    std::ranges::nth_element(times, times.begin() + 300);
    return times[300] * 1e6;
}

// A falling star, a running effect and a refilling skill may add at most 10 µs to a frame.
static void SongWithHelp(benchmark::State& state) {
    for (auto _ : state) {
        const double without = UsualFrame(false), with = UsualFrame(true);
        state.counters["frame_us"] = without;
        state.counters["more_us"] = with - without;
    }
}
BENCHMARK(SongWithHelp)->Iterations(3)->Unit(benchmark::kMillisecond);

}
