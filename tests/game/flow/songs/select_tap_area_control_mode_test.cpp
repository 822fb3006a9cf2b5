#include "engine/base/register.h"
#include "engine/scene/template.h"
#include "engine/store/settings.h"
#include "game/catalogue/level_controller.h"
#include "game/flow/songs/select_tap_area_control_mode.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Row : public Component, public SongWithControls {
public:
    int plays = 0;
    void StartPlaySong() override { ++plays; }

    FIELDS(Row, Component)
};
REGISTER(Row)

class Controls : public testing::Test, protected BareGame {
    Settings settings;
    Provide<Settings> provided{settings};
};

}

TEST_F(Controls, AreChosenBeforeTheSongOfTheRowStarts) {
    Object& object = *game.root.AddNew("controls");
    object.SetActive(false);
    game.root.AddNew("session")->Add<LevelController>();
    auto& panel = *object.Add<SelectTapAreaControlMode>();
    panel.container = object.AddNew("panel");
    panel.container->SetActive(false);
    for (auto* look : {&panel.tapAreaControl1, &panel.tapAreaControl2, &panel.tapAreaControl3})
        *look = object.AddNew("");
    for (auto* button : {&panel.imageButtonControl1, &panel.imageButtonControl2, &panel.imageButtonControl3})
        *button = object.AddNew("")->Add<Image>();
    object.SetActive(true);
    game.Frame(0.1);
    EXPECT_TRUE(panel.tapAreaControl1->IsActive());

    panel.OnPlaySong(); // does nothing: no row has opened the panel
    Row& row = *object.Add<Row>();
    panel.Show(&row);
    EXPECT_TRUE(panel.container->IsActive());
    panel.OnSelectControlMode3();
    EXPECT_EQ(LevelController::ins->tapAreaControlMode, 3);
    EXPECT_FALSE(panel.tapAreaControl1->IsActive());
    EXPECT_TRUE(panel.tapAreaControl3->IsActive());
    EXPECT_EQ(panel.imageButtonControl1->color, Color());
    EXPECT_NE(panel.imageButtonControl3->color, Color());
    panel.OnPlaySong();
    EXPECT_EQ(row.plays, 1);

    LevelController::ins->tapAreaControlMode = 1; // as after a restart
    Instantiate(object, &game.root);
    game.Frame(0.1);
    EXPECT_EQ(LevelController::ins->tapAreaControlMode, 3);
}

}
