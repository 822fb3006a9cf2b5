// Notes that the player must not touch: the alarm clocks of "Any Time Now".
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/health_displays.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

class AlarmClocks : public testing::Test {
protected:
    AlarmClocks() { StartGame(stage.app); }

    static BoxBase* Clock() {
        for (const auto& box : TheRun().boxes)
            if (box && box->boxBaseData->note_tag == "alarm") return box.Get();
        return nullptr;
    }
    // Plays until the next alarm clock reaches its line, and touches it there.
    void TouchClock() {
        SimulatedPlayer player(stage.app.input);
        ASSERT_TRUE(stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return Clock() && !Clock()->isTouched && Clock()->Place().HasReachedLine();
            },
            20));
        const Vec3 place{Clock()->boxPosition.x, TheRun().lines[0].height};
        stage.app.input.Press(9, TheRun().mainCamera->ToScreen({place.x, place.y}));
        stage.Frame();
        stage.app.input.Release(9);
        stage.Frame();
    }
    bool IsAwake(const char* cuckoo) { return stage.Has<Sprite>((std::string(cuckoo) + "/awake").c_str()); }

    Stage stage;
};

TEST_F(AlarmClocks, CostNothingIfThePlayerLetsThemPass) {
    PlaySong(stage, "anytime", 18);
    ASSERT_TRUE(Clock());
    PlayTo(stage, 18.95); // before the player's next note
    EXPECT_EQ(TheRun().missCount, 0);
    EXPECT_EQ(PlayerHealth2::ins->currentHealth, 3);
    EXPECT_EQ(TheRun().combo, TheRun().playerPPSystem.totalNotes)
        << "the combo should count every note except the clocks";
    EXPECT_TRUE(stage.Has<Sprite>("cuckoo 1/asleep"));
}

TEST_F(AlarmClocks, WakeACuckooEachAndTheThirdOneEndsTheSong) {
    PlaySong(stage, "anytime", 18);
    TouchClock();
    EXPECT_EQ(PlayerHealth2::ins->currentHealth, 2);
    EXPECT_TRUE(IsAwake("cuckoo 1"));
    EXPECT_FALSE(IsAwake("cuckoo 2"));
    TouchClock();
    EXPECT_TRUE(IsAwake("cuckoo 2") && !IsAwake("cuckoo 3"));
    EXPECT_TRUE(TheRun().isPlaying());

    TouchClock();
    EXPECT_EQ(TheRun().gameState, GameState::GAME_OVER);
    EXPECT_EQ(PreGameOverController::ins->gameOverReason, GameOverReason::HURT_NOTE);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 20));
    EXPECT_TRUE(stage.Has<Label>("time is up/words")) << "the stage has its own words for a lost song";

    TheRun().Revival(false);
    EXPECT_EQ(PlayerHealth2::ins->currentHealth, 3);
    EXPECT_FALSE(IsAwake("cuckoo 1") || IsAwake("cuckoo 2") || IsAwake("cuckoo 3"));
}

TEST_F(AlarmClocks, HideNoButtonOfALostSongOnAWideScreen) {
    PlaySong(stage, "anytime", 18, GameMode::FreePlayLandscape);
    TheRun().healthBar->Decrease(999);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 20));
    stage.Run(2);
    stage.app.renderer.TakePicture(stage.game); // updates the layout
    const auto areaOf = [&](const char* part) { return stage.Find<RectArea>(part)->World(); };
    const Box next = areaOf("buttons/next");
    for (const char* part : {"time is up/clock", "time is up/left", "time is up/right", "time is up/words"})
        EXPECT_FALSE(next.Overlaps(areaOf(part))) << part;
    EXPECT_LT(areaOf("time is up/words").max.y, TheRun().mainCamera->WorldView().max.y);
}

TEST_F(AlarmClocks, AreOnTheRightLaneAfterAPartIsSkipped) {
    PlaySong(stage, "anytime", 5);
    TheRun().SkipTime(40); // into a part whose clocks come on the second lane
    TouchClock();
    EXPECT_EQ(Clock()->lane, 1);
    EXPECT_EQ(PlayerHealth2::ins->currentHealth, 2);
}

TEST_F(AlarmClocks, StayOutOfOtherModes) {
    PlaySong(stage, "anytime", 20); // the next song must not keep the tags of these notes
    PlaySong(stage, "anytime", 18.3, GameMode::PracticeFreePlay);
    EXPECT_FALSE(Clock());
    for (const BoxBaseDataPtr& note : TheRun().musicController->levelData->boxes) ASSERT_NE(note->note_tag, "alarm");
    EXPECT_FALSE(stage.Has<Sprite>("cuckoo 1/asleep"));
}

}
