// From the touch of a thing in the wardrobe until it is seen: at most 100 ms each. Times are those of whole frames, with
// their picture, and with files that the system has read before.
#include "engine/ui/controls.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/screens/item_preview.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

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
            const auto start = std::chrono::steady_clock::now();
            stage.Find<Button>(thing)->Click();
            while (!SceneObjectExtensions::FindDescendantByName(view, thing)) stage.Frame();
            stage.app.renderer.TakePicture(stage.game);
            state.counters[thing] =
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
        }
    }
}
BENCHMARK(ThingsAreSeen)->Iterations(2)->Unit(benchmark::kMillisecond);

}
