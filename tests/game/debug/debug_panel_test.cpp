#include "game/core/player_data_store.h"
#include "game/debug/debug_music_timebar.h"
#include "game/debug/debug_panel.h"
#include "game/gameplay/run/game_controller.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(DebugPanel, RunsWhatATesterTypesWhileDebugModeIsOn) {
    PlayerDataStore::ResetFlags();
    Stage stage("templates/DebugPanel");
    stage.Run(0.1);
    EXPECT_FALSE(stage.Has<Button>("handle"));
    PlayerDataStore::IsDebugMode = true;
    stage.Frame();
    stage.Tap("handle");
    stage.Run(0.5);
    stage.Tap("DebugCommand(Clone)"); // the first command in the list
    stage.Find<TextField>("line")->Set("dsc ");
    stage.app.input.Type("77");
    stage.Frame();
    stage.Tap("run");
    EXPECT_EQ(PlayerDataStore::GetCoins(), 77);
    stage.Find<TextField>("line")->Set("dsc many");
    stage.Tap("run");
    EXPECT_TRUE(stage.Find<Label>("answer")->text.ends_with("The arguments don't fit: dsc many"));
    stage.Find<TextField>("line")->Set("dct tomorrow");
    stage.Tap("run");
    EXPECT_TRUE(stage.Find<Label>("answer")->text.starts_with("\ntomorrow is no time"))
        << "the answer says that it failed";
    EXPECT_FALSE(stage.Has<DebugMusicTimebar>()) << "there is no song";

    Object& song = *stage.game.root.AddNew("song");
    song.SetActive(false);
    GameController::THIS = song.Add<GameController>();
    GameController::THIS->hasStarted = true;
    stage.Frame();
    EXPECT_TRUE(stage.Has<DebugMusicTimebar>()) << "a song has begun behind the panel";
    song.DestroyNow();
    stage.Frame();
    EXPECT_TRUE(stage.Has<Button>("DebugCommand(Clone)"));
}

}
