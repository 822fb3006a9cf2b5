#include "engine/base/register.h"
#include "engine/ui/controls.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

class Lamp : public Component {
public:
    std::shared_ptr<Sound> sound;
    Ref<Label> caption;
    bool isLit = false;

    void Toggle() {
        isLit = !isLit;
        object->GetOrAdd<SoundSource>()->PlayOneShot(sound);
        caption->text = isLit ? "It is <color=#ffd54a>light</color>" : "It is dark";
        FadeTo(*caption, isLit ? 1.0f : 0.5f, 0.5f);
        ScaleTo(*object, isLit ? Vec3(1.5f, 1.5f, 1) : Vec3(1, 1, 1), 0.5f).SetEase(Ease::OutBack);
    }

    FIELDS(Lamp, Component, sound, caption)
    OPERATIONS(Toggle)
};
REGISTER(Lamp)

Stage::Options WithTestContent() {
    Stage::Options options;
    options.content = {"tests/engine/app/content"};
    return options;
}

TEST(App, ASceneIsOpenedPlayedAndPhotographed) {
    Stage stage("scenes/Room", WithTestContent());
    const Image32 before = stage.app.renderer.TakePicture(stage.game);
    stage.Tap("switch");
    stage.Run(1);
    EXPECT_TRUE(stage.Find<Lamp>()->isLit);
    EXPECT_FLOAT_EQ(stage.Find<Lamp>()->object->scale.x, 1.5f);
    EXPECT_TRUE(stage.Logged("sounds/click")) << "a missing sound is told, and silent";
    const Image32 after = stage.app.renderer.TakePicture(stage.game);
    EXPECT_NE(before.pixels, after.pixels);
    stage.SavePicture(testing::TempDir() + "room.png");
}

TEST(App, WhatIsNotThereIsAnErrorThatTellsWhatIs) {
    Stage stage("scenes/Room", WithTestContent());
    try {
        stage.Find<Button>("swich");
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("switch"), std::string::npos);
    }
    EXPECT_THROW(stage.Load("scenes/Cellar"), std::runtime_error);
}

}
}
