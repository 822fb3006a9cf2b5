#include "game/ui/app_store/ui_util.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/game/core/new_player.h"

namespace turnsong {

TEST_F(NewPlayer, IsAskedBeforeTheAppStoreOpens) {
    Game game{clock};
    Scenes scenes{game};
    Resources resources{{}};
    Provide<Game> providedGame{game};
    Provide<Scenes> providedScenes{scenes};
    Provide<Resources> providedResources{resources};
    GameConfig::STORE_URL = "https://store.example";
    auto popup = std::make_shared<Template>();
    popup->object = ReadObject(R"({
        "name": "popup",
        "CommonPopup": {"container": "box", "titleText": "title", "messageText": "message", "buttons": ["yes", "no"]},
        "children": [{"name": "box", "children": [
            {"name": "title", "Label": {}}, {"name": "message", "Label": {}},
            {"name": "yes", "Button": {}, "children": [{"name": "first", "Label": {}}]},
            {"name": "no", "Button": {}, "children": [{"name": "second", "Label": {}}]}]}]})", "popup");
    resources.Add("templates/CommonPopup", popup);

    UiUtil& links = *game.root.AddNew("links")->Add<UiUtil>();
    for (const bool agrees : {false, true}) {
        links.NoticeAndOpenStore();
        EXPECT_TRUE(CommonPopup::ins->container->IsActive());
        CommonPopup::ins->OnClickButton(agrees ? 0 : 1);
        EXPECT_FALSE(CommonPopup::ins->container->IsActive());
        EXPECT_EQ(device.openedLinks.size(), agrees ? 1u : 0u);
    }
}

}
