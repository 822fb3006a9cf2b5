#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "game/core/objects/scene_object_extensions.h"
#include <gtest/gtest.h>

namespace turnsong {

class SceneObjectExtensionsTest : public testing::Test {
protected:
    Clock clock;
    Game game{clock};
    Provide<Game> provided{game};
};

TEST_F(SceneObjectExtensionsTest, FindObjectsDepthFirst) {
    Object& top = *game.root.AddNew("top");
    top.AddNew("a")->AddNew("Wanted ")->AddNew("deep");
    Object* direct = top.AddNew("wanted");
    EXPECT_EQ(SceneObjectExtensions::FindDescendantByName(top, " WANTED")->parent->name, "a");
    EXPECT_EQ(SceneObjectExtensions::FindDescendantByName(top, "absent"), nullptr);

    EXPECT_EQ(SceneObjectExtensions::FindOrCreate("wanted", &top), direct);
    Object* made = SceneObjectExtensions::FindOrCreate("new", &top, direct);
    EXPECT_EQ(made->name, "new");
    EXPECT_EQ(SceneObjectExtensions::FindOrCreate("new", &top), made);
    EXPECT_EQ(SceneObjectExtensions::FindOrCreate("top"), &top);
}

TEST_F(SceneObjectExtensionsTest, ClearObjectsAndButtons) {
    Object& top = *game.root.AddNew("top");
    Button& button = *top.AddNew("button")->Add<Button>();
    int clicks = 0;
    button.onClick.Add(ForEver(), [&] { ++clicks; });
    button.onClick.calls.push_back({.target = &button, .operation = "Click"}); // endless recursion if it isn't removed
    CommonExtensions::ClearButtonListeners(button);
    button.Click();
    EXPECT_EQ(clicks, 0);
    top.AddNew("other");
    CommonExtensions::DestroyChildrenWithComponent<Button>(top);
    game.Frame(0.1);
    ASSERT_EQ(top.children.size(), 1u);
    CommonExtensions::DestroyAllChildren(top);
    game.Frame(0.1);
    EXPECT_TRUE(top.children.empty());
}

TEST_F(SceneObjectExtensionsTest, FitSpritesIntoABox) {
    Object& object = *game.root.AddNew("sprite");
    Sprite& sprite = *object.Add<Sprite>();
    sprite.size = {2, 4};
    for (int i = 0; i < 2; ++i) EXPECT_FLOAT_EQ(CommonExtensions::FitSpriteScale(sprite, {3, 3}), 0.75f);
    EXPECT_FLOAT_EQ(sprite.WorldBounds().Size().y, 3);
}

}
