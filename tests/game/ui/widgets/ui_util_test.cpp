#include "engine/ui/controls.h"
#include "game/core/game_config.h"
#include "game/ui/widgets/ui_util.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(UiUtil, AsksBeforeTheAppStoreOpens) {
    Stage stage;
    GameConfig::Reset();
    GameConfig::STORE_URL = "https://store.example";
    UiUtil& links = *stage.game.root.AddNew("links")->Add<UiUtil>();
    for (const bool agrees : {false, true}) {
        links.NoticeAndOpenStore();
        stage.Run(0.3);
        stage.Tap(agrees ? "button 1" : "button 2");
        EXPECT_FALSE(stage.Has<Label>("message"));
        EXPECT_EQ(stage.app.device.openedLinks.size(), agrees ? 1u : 0u);
    }
    GameConfig::Reset();
}

}
