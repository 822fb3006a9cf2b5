// While a picture of 2048 x 2048 pixels is downloaded and first shown, no frame may take longer than 16 ms.
#include "engine/draw/camera.h"
#include "game/flow/banners/image_loader.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static void LargePicture(benchmark::State& state) {
    const TemporaryFolder folder;
    Image32 picture{2048, 2048};
    for (int i = 0; i < 2048 * 2048 * 4; ++i) picture.pixels.push_back(std::uint8_t(i % 4 == 3 ? 255 : i / 977));
    WritePng(picture, folder / "large.png");
    WebServer server;
    server.Serve("/large", {.body = ReadFile(folder / "large.png")});
    double longest = 0;
    for (auto _ : state) {
        Stage stage("", {.data = folder});
        stage.game.root.AddNew("camera")->Add<Camera>();
        Object& object = *stage.game.root.AddNew("canvas");
        object.Add<Canvas>();
        Object& place = *object.AddNew("picture");
        place.Add<RectArea>()->sizeDelta = {512, 288};
        const Image& image = *place.Add<Image>();
        place.Add<ImageLoader>()->LoadFromUrl(server.Address("/large"), "kept", 72);
        const auto show = [&] {
            const auto start = std::chrono::steady_clock::now();
            stage.Frame();
            stage.app.renderer.Draw(stage.game);
            const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
            longest = std::max(longest, time.count());
        };
        show();
        longest = 0; // the first frame creates the screen, which doesn't count
        while (!image.isVisible) show();
        show();
    }
    state.counters["longest_ms"] = longest;
}
BENCHMARK(LargePicture)->Iterations(3)->Unit(benchmark::kMillisecond);

}
