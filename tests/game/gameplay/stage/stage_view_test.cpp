#include "game/gameplay/stage/stage_view.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

// Two singers, three units to either side of the middle.
class StageViewTest : public testing::Test {
protected:
    StageViewTest() {
        view.background = app.game.root.AddNew("background");
        view.mapData = view.background->AddNew("stage")->Add<MapData>();
        view.mapCamera = app.game.root.AddNew("camera")->Add<Camera>();
        view.mapCameraSize = view.mapCamera->size = 5;
        view.mapData->opPlayer = Add("opponent", -3);
        view.mapData->myPlayer = Add("player", 3);
    }
    Character* Add(const char* name, float x) {
        Object* object = view.mapData->object->AddNew(name);
        object->position.x = x;
        return object->Add<Character>();
    }
    void Wait(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) app.Frame(1 / 60.0);
    }
    float X() const { return view.background->position.x; }

    App app{{.hasWindow = false, .sound = {.isSilent = true}}};
    StageView view;
};

TEST_F(StageViewTest, MovesToTheSinger) {
    GameConfig::Reset();
    view.FocusCharacter(view.mapData->opPlayer.Get());
    Wait(0.6);
    EXPECT_NEAR(X(), 2, 0.01f) << "it stops one unit before the singer is in the middle";
    Wait(GameConfig::MIN_TIME_CHANGE_FOCUS);
    view.CheckFocusCharacterChange({}, false);
    Wait(0.6);
    EXPECT_NEAR(X(), -2, 0.01f);
    view.focusInterval = 2;
    view.SwingFocus(2.1f);
    Wait(0.6);
    EXPECT_NEAR(X(), 2, 0.01f) << "after a while without a change, it moves to the other singer";
    view.LockFocusCharacter();
    view.FocusCharacter(view.mapData->myPlayer.Get());
    Wait(0.6);
    EXPECT_NEAR(X(), 0, 0.01f);
}

TEST_F(StageViewTest, AnOpponentWhoIsAlsoTheCompanionIsNotFocusedEarlier) {
    GameConfig::Reset();
    view.mapData->girlFriendPlayer = view.mapData->opPlayer;
    view.FocusCharacter(view.mapData->opPlayer.Get());
    Wait(GameConfig::MIN_TIME_CHANGE_FOCUS + 0.1);
    view.CheckFocusCharacterChange({}, false);
    Wait(0.6);
    view.CheckFocusCharacterChange({}, true);
    Wait(0.3);
    EXPECT_EQ(view.focusedCharacter, view.mapData->myPlayer);
    view.mapData->isUseGfSection = true;
    view.CheckFocusCharacterChange({.gfSection = true}, true);
    EXPECT_EQ(view.focusedCharacter, view.mapData->girlFriendPlayer) << "a section of the companion's own";
}

TEST_F(StageViewTest, FollowsAnObjectForItsTime) {
    Object* ball = view.mapData->object->AddNew("ball");
    ball->position = {1, 0};
    view.SetTimeCameraFocusObject(1);
    view.FocusObject(ball);
    Wait(0.6);
    ball->position = {2, 0};
    view.FollowFocusObject(1);
    EXPECT_NEAR(X(), -2, 0.01f);
    view.FollowFocusObject(0.1f);
    Wait(0.6);
    EXPECT_NEAR(X(), 0, 0.01f);
}

TEST_F(StageViewTest, ZoomsReturnAndShakesLeaveAllInPlace) {
    view.AddCameraZoom(0.1f, 0.5f, 0.5f);
    Wait(0.5);
    EXPECT_NEAR(view.mapCamera->size, 4.5f, 0.05f);
    view.SetMapZoom(0.2f, 0.1f);
    view.ScreenShake("0.3,0.5", "", true, false, false);
    Wait(0.1);
    EXPECT_NE(view.mapData->object->position.x, 0);
    view.ScreenShake("0.3,0.5", "", true, false, false);
    view.ScreenShake("broken", "", true, true, true);
    Wait(1);
    EXPECT_EQ(view.mapData->object->position.x, 0);
    EXPECT_NEAR(view.mapData->object->scale.x, 1.2f, 0.001f);
    EXPECT_NEAR(view.mapCamera->size, 5, 0.001f);
}

}
