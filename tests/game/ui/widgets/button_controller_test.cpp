#include "game/core/game_config.h"
#include "game/core/setting_controller.h"
#include "game/ui/widgets/button_controller.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Buttons : public testing::Test {
protected:
    Buttons() {
        GameConfig::Reset();
        object->SetActive(false);
        button.onClick.Add(ForEver(), [this] { ++clicks; });
        object->SetActive(true);
        stage.Frame();
    }
    void Click() { object->Get<Button>()->Click(); }
    std::string OpenedLink() {
        auto& links = stage.app.device.openedLinks;
        return links.empty() ? "" : std::exchange(links, {}).back();
    }

    Stage stage;
    Object* object = stage.game.root.AddNew("button");
    Button& button = *object->Add<Button>();
    ButtonController& controller = *object->Add<ButtonController>();
    int clicks = 0;
};

TEST_F(Buttons, PreferRemoteLinksToConfiguredOnesAndTheirOwn) {
    Click();
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(OpenedLink(), "");
    controller.url = "https://example.org/scene";
    Click();
    EXPECT_EQ(OpenedLink(), "https://example.org/scene");
    controller.gameConfigNameUrl = "DISCORD_URL";
    GameConfig::DISCORD_URL = "https://example.org/config";
    Click();
    EXPECT_EQ(OpenedLink(), "https://example.org/config");
    controller.remoteConfigNameUrl = "FANPAGE";
    Click();
    EXPECT_EQ(OpenedLink(), "https://example.org/config") << "there is no such remote value";
    for (const char* bad : {"file:///etc/passwd", "javascript:alert(1)", "--help"}) {
        stage.app.settings.SetText("FANPAGE", bad);
        Click();
        EXPECT_EQ(OpenedLink(), "") << bad;
    }
    stage.app.settings.SetText("FANPAGE", "https://example.org/remote");
    Click();
    EXPECT_EQ(OpenedLink(), "https://example.org/remote");
}

TEST_F(Buttons, VibrateOnlyIfThePlayerAllowsIt) {
    Click();
    EXPECT_EQ(stage.app.device.vibrations, 0);
    controller.isVibrate = true;
    Click();
    EXPECT_EQ(stage.app.device.vibrations, 1);
    SettingController::isVibration.Set(false);
    Click();
    EXPECT_EQ(stage.app.device.vibrations, 1);
}

TEST_F(Buttons, BlinkBeforeTheyAct) {
    Object& shown = *object->AddNew("label");
    Object& hidden = *object->AddNew("hidden");
    hidden.SetActive(false);
    controller.isBlinking = true;
    Click();
    EXPECT_FALSE(shown.IsActive());
    stage.Run(0.05);
    for (const bool isShown : {false, true, false, true, false}) {
        EXPECT_EQ(shown.IsActive(), isShown);
        stage.Run(0.1);
    }
    object->SetActive(false); // doesn't stop the blinking
    stage.Run(0.15);
    EXPECT_EQ(clicks, 0);
    stage.Run(0.1);
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(shown.IsActive());
    EXPECT_FALSE(hidden.IsActive());
}

TEST(OneTimeClick, StaysAwayOnceItWasClicked) {
    Stage stage;
    const auto isThere = [&] {
        Object& marker = *stage.game.root.AddNew("new songs");
        marker.Add<OneTimeClick>();
        stage.Frame();
        const bool isShown = marker.IsActive();
        if (isShown) marker.Get<OneTimeClick>()->Click();
        EXPECT_FALSE(marker.IsActive());
        return isShown;
    };
    EXPECT_TRUE(isThere());
    EXPECT_FALSE(isThere());
    stage.game.Find<OneTimeClick>(true)->ResetClick();
    EXPECT_TRUE(isThere());
}

}
