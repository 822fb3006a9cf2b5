#include "game/gameplay/stage/stage_effects.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

class StageEffects : public testing::Test {
protected:
    // Runs for some seconds, and returns the value's largest distance from 0.
    float Strays(const float& value, double seconds) {
        float most = 0;
        for (int i = 0; i < int(seconds * 60); ++i) {
            app.Frame(1 / 60.0);
            most = std::max(most, std::abs(value));
        }
        return most;
    }

    App app{{.hasWindow = false, .seed = 1, .sound = {.isSilent = true}}};
    Object& object = *app.game.root.AddNew("object");
};

TEST_F(StageEffects, ACameraShakesLessAndLessAndReturns) {
    object.Add<Camera>();
    auto shake = app.game.root.AddNew("shake")->Add<CameraShake>();
    shake->decreaseFactor = 2;
    shake->Shake(2);
    EXPECT_GT(Strays(object.position.y, 0.3), 0.3f);
    EXPECT_LT(Strays(object.position.y, 0.1), 1.4f);
    Strays(object.position.y, 0.4);
    EXPECT_LT(Strays(object.position.y, 0.25), 0.3f);
    object.position = {3, 3, 3};
    EXPECT_EQ(Strays(object.position.x, 0.1), 0) << "the camera stays in its place";
}

TEST_F(StageEffects, AnObjectCanShakeAtIntervals) {
    auto trembling = object.Add<ShakeRandom>();
    trembling->minTime = trembling->maxTime = 2;
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Strays(object.rotation.z, 1.95), 0);
        EXPECT_GT(Strays(object.rotation.z, 0.5), 10);
        Strays(object.rotation.z, 0.55);
    }
    trembling->Destroy();
    EXPECT_EQ(Strays(object.rotation.z, 4), 0);
}

TEST_F(StageEffects, AParallaxLayerMovesByAnotherShareThanTheStage) {
    SongRun run({.notes = {}});
    Object* layer = run.app.resources.Find<Template>("maps/s1")->object->AddNew("layer");
    layer->position = {1, 0};
    layer->Add<ParallaxBackground>()->parallaxEffectMultiplier = -0.5f;
    Object* beside = run.app.game.root.AddNew("beside the stage");
    beside->Add<ParallaxBackground>()->parallaxEffectMultiplier = 0.5f;
    run.Frames(5);
    run.game->background->position = {2, 1};
    run.Frames(5);
    EXPECT_EQ(run.game->mapData->object->Child("layer")->WorldPosition(), Vec3(2, 0.5f));
    EXPECT_EQ(beside->position, Vec3(1, 0.5f));
}

}
