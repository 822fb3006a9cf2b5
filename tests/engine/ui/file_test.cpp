#include "engine/scene/template.h"
#include "screen.h"

using namespace engine;

// A file as a content author writes it, with a button that opens a panel.
TEST_F(Screen, AScreenIsReadFromAFile) {
    game.root.Add(ReadObject(R"({
        "name": "menu", "Canvas": {"sortingOrder": 2},
        "children": [
            {"name": "button", "RectArea": {"anchorMin": [0.5, 0], "anchorMax": [0.5, 0], "anchoredPosition": [0, 100], "sizeDelta": [200, 80]},
             "Image": {"color": "#ff8800", "border": [20, 20]},
             "Button": {"onClick": [{"target": "options", "operation": "Set", "argument": true}]},
             "children": [{"name": "text", "RectArea": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
                           "Label": {"text": "Options", "style": {"size": 40, "isBold": true, "align": "Left"}}}]},
            {"name": "options", "RectArea": {}, "Toggle": {"mark": "panel"},
             "children": [{"name": "panel", "RectArea": {}, "Layout": {"kind": "Grid", "cell": [40, 40]}}]}
        ]})",
                             "menu"));
    EXPECT_FALSE(game.Find("panel"));
    Tap({0, -469});
    EXPECT_TRUE(game.Find("panel"));
    EXPECT_EQ(game.Find("text")->Get<RectArea>()->Size(), (Vec2{200, 80}));
}
