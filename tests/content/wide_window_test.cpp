// In a wide window the background of a page continues to both sides.
#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/start.h"
#include "game/ui/loading/scene_loading_icon.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

static void ExpectFromSideToSide(Stage& stage, const char* part) {
    const Camera& camera = Camera::Of(stage.Find<Image>(part)->object->layer);
    float from = ScreenSize().x, to = 0;
    for (const RectArea* area : stage.Find<Image>(part)->object->GetAllBelow<RectArea>()) {
        from = std::min(from, camera.ToScreen(area->World().min).x);
        to = std::max(to, camera.ToScreen(area->World().max).x);
    }
    EXPECT_TRUE(from <= 0 && to >= ScreenSize().x) << part << " is seen from " << from << " to " << to;
}

TEST(WideWindow, IsFilledFromSideToSide) {
    Stage stage("", {.width = 2100, .height = 900});
    StartGame(stage.app);
    SceneLoadingIcon::Instance().StartLoading();
    stage.Run(1);
    ExpectFromSideToSide(stage, "background/roofs");

    OpenFromHub(stage, "wardrobe");
    stage.Tap("HealthBar");
    stage.Run(1);
    for (const char* part : {"dimmed/town", "dimmed/sea"}) ExpectFromSideToSide(stage, part);

    stage.Load("templates/ads/Away");
    for (const char* part : {"place/behind", "place/ground"}) ExpectFromSideToSide(stage, part);
}

TEST(WideWindow, ShowsAllOfTheHandThatExplainsTheSlingshot) {
    Stage stage("", {.width = 1400, .height = 800});
    StartGame(stage.app);
    OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlayShottingGame);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<Sprite>("thumb"); }));
    stage.Run(0.5);
    EXPECT_GT(stage.Find<Sprite>("thumb")->WorldBounds().min.y, TheRun().mainCamera->WorldView().min.y);
}

}
