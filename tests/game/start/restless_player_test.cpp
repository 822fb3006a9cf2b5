#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

// A monkey test: presses random controls and keys at random times, on a slow device.
class RestlessPlayer {
public:
    RestlessPlayer(Stage& stage, std::uint64_t seed) : stage(stage), random(seed) {}

    void Frame() {
        const int whim = random.Range(0, 100);
        if (whim < 14) PressSomething();
        else if (whim < 40) PressLane();
        else if (whim < 44) stage.app.input.ReleaseAll();
        else if (whim < 46) Key(engine::Key::Back);
        else if (whim < 48)
            stage.app.input.Move(random.Range(1, 4), {random.Range(0.0f, 540.0f), random.Range(0.0f, 960.0f)});
        else if (whim < 49) stage.app.scenes.LoadInBackground(scenes[random.Range(0, 6)]);
        const bool isHitch = random.Range(0, 30) == 0;
        stage.app.Frame(isHitch ? 0.4 : 1 / 30.0);
    }

private:
    static constexpr const char* scenes[] = {"Home",        "Game",          "GameResult",
                                             "ModeSelect5", "GameTwoZorbel", "TwoZorbelGameResult"};

    void PressSomething() {
        const auto areas = stage.game.FindAll<TouchArea>();
        if (areas.empty()) return;
        const Object& object = *areas[std::size_t(random.Range(0, int(areas.size())))]->object;
        const auto* rectangle = object.Get<RectArea>();
        if (!rectangle) return;
        const int finger = random.Range(1, 4);
        stage.app.input.Press(finger, Camera::Of(object.layer).ToScreen(rectangle->World().Center()));
        if (random.Range(0, 5) > 0) stage.app.input.Release(finger);
    }
    void PressLane() { Key(engine::Key(int(engine::Key::Lane1) + random.Range(0, 8))); }
    void Key(engine::Key key) {
        stage.app.input.PressKey(key);
        if (random.Range(0, 4) > 0) stage.app.input.ReleaseKey(key);
    }

    Stage& stage;
    Random random;
};

TEST(RestlessPlayer, CausesNoErrors) {
    for (const std::uint64_t seed : {1, 2, 3, 4}) {
        SCOPED_TRACE(seed);
        Stage stage;
        StartGame(stage.app);
        if (seed % 2) OpenSong(stage.app, "", DifficultMode::hard);
        else stage.app.scenes.Load("Home");
        RestlessPlayer player(stage, seed);
        for (int frame = 0; frame < 900; ++frame) player.Frame();
        for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
    }
}

}
