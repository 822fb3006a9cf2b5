// An item in the wardrobe must be visible at most 100 ms after a tap on it, if its files are already in the system's
// cache. The time of redrawing an unchanged frame is subtracted, because that is slow without a GPU.
#include "engine/ui/controls.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/core/player_data_store.h"
#include "game/screens/wardrobe/item_preview.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

template<class F> double Milliseconds(F run) {
    const auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

static void ThingsAreSeen(benchmark::State& state) {
    static constexpr struct {
        const char *tab, *thing;
    } things[] = {{"Character", "clove"},  {"Character", "scrap"},
                  {"Character", "tumble"}, {"Note", "lanterns"},
                  {"Map", "slowboat"},     {"Song", "tutorial"},
                  {"HealthBar", "rope"},   {"TouchEffect", "petals"},
                  {"ComboText", "chalk"},  {"CountDownStartGame", "shipbell"}};
    for (auto _ : state) {
        Stage stage("", {.width = 1080, .height = 1920});
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        stage.Load("scenes/ModeSelect5");
        stage.Run(0.5);
        stage.Tap("wardrobe");
        stage.Run(0.2);
        const Object& view = *stage.Find<ItemPreview>()->object;
        for (const auto& [tab, thing] : things) {
            stage.Run(0.5);
            stage.Find<Button>(tab)->Click();
            stage.Run(0.5);
            stage.app.renderer.TakePicture(stage.game);
            int frames = 0;
            const double all = Milliseconds([&] {
                stage.Find<Button>(thing)->Click();
                do {
                    stage.Frame();
                    stage.app.renderer.TakePicture(stage.game);
                    ++frames;
                } while (!SceneObjectExtensions::FindDescendantByName(view, thing));
            });
            const double usual = Milliseconds([&] { stage.app.renderer.TakePicture(stage.game); });
            state.counters[thing] = all - frames * usual;
        }
    }
}
BENCHMARK(ThingsAreSeen)->Iterations(2)->Unit(benchmark::kMillisecond);

}
