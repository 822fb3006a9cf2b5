// A frame in which a singer sings, drawn by the software renderer. A singer with a skeleton may take half a millisecond
// more than one made of whole pictures. With a GPU, this difference is negligible.
#include "game/gameplay/stage/character.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static void Singer(benchmark::State& state, const char* path) {
    Stage stage(path);
    Character& singer = *stage.Find<Character>();
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 30 == 0) singer.Sing(frame / 30 % 4);
        stage.game.Frame(1 / 60.0);
        stage.app.renderer.Draw(stage.game);
    }
}
BENCHMARK_CAPTURE(Singer, drawn, "characters/clove")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Singer, inParts, "characters/tumble")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Singer, bent, "characters/squeeze")->Unit(benchmark::kMicrosecond);

}
