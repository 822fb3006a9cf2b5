// Notes that a stage adds to the song: touching a "lure" costs health, and touching "air" gives some.
#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/modes/hop/plinkaro_level_data.h"
#include "game/start/start.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

class LaidNotes : public testing::Test {
protected:
    LaidNotes() { StartGame(stage.app); }

    // Taps the lane of the next note with this tag, which has to be close enough to its line.
    void Touch(const std::string& tag) {
        const auto isThere = [&](const Ref<BoxBase>& box) { return box && box->boxBaseData->note_tag == tag; };
        const auto& boxes = TheRun().boxes;
        const auto note = std::ranges::find_if(boxes, isThere);
        ASSERT_NE(note, boxes.end());
        const Vec2 place = TheRun().mainCamera->ToScreen({(*note)->boxPosition.x, -1});
        stage.Tap({place.x / 540, place.y / 960});
        EXPECT_TRUE((*note)->isTouched);
    }

    Stage stage;
};

TEST_F(LaidNotes, ATouchedLureCostsHealth) {
    PlaySong(stage, "brighter", 24.73);
    TheRun().healthBar->SetPlayerHealth(20);
    Touch("lure");
    EXPECT_NEAR(TheRun().healthBar->currentHealth, 16, 1) << "another note may heal a little";
    EXPECT_EQ(PreGameOverController::ins->gameOverReason, GameOverReason::HURT_NOTE);
    EXPECT_EQ(TheRun().missCount, 0);
}

TEST_F(LaidNotes, ALureCanCostTheLastHealth) {
    PlaySong(stage, "brighter", 24.73);
    TheRun().healthBar->SetPlayerHealth(1);
    Touch("lure");
    EXPECT_TRUE(stage.RunUntil([this] { return stage.Has<Button>("game over/ways/buttons/next"); }, 20));
}

TEST_F(LaidNotes, AirGivesHealth) {
    PlaySong(stage, "sinking", 10.365);
    TheRun().healthBar->SetPlayerHealth(10);
    Touch("air");
    EXPECT_GE(TheRun().healthBar->currentHealth, 13);
}

// The explanation appears while the first such note falls, in the player's turn.
TEST_F(LaidNotes, AreExplainedWhenTheFirstOneComes) {
    const struct {
        const char *song, *tag;
    } cases[] = {{"brighter", "lure"}, {"sinking", "air"}};
    for (const auto& [song, tag] : cases) {
        PlaySong(stage, song, 3);
        EXPECT_FALSE(stage.Has<Label>("advice/bubble/words"));
        const auto isThere = [&](const Ref<BoxBase>& box) { return box && box->boxBaseData->note_tag == tag; };
        ASSERT_TRUE(stage.RunUntil([&] { return std::ranges::any_of(TheRun().boxes, isThere); }, 20));
        stage.Run(0.5);
        EXPECT_TRUE(stage.Has<Label>("advice/bubble/words")) << song;
        stage.Load("scenes/Home");
        stage.Run(1);
    }
}

TEST_F(LaidNotes, AreNotExplainedAgainForEachOne) {
    PlaySong(stage, "brighter", 14);
    EXPECT_FALSE(stage.Has<Label>("advice/bubble/words"));
}

TEST_F(LaidNotes, CostNothingIfThePlayerLetsThemPass) {
    PlaySong(stage, "brighter", 60);
    EXPECT_EQ(TheRun().missCount, 0);
    EXPECT_EQ(TheRun().GetTopPercent(), 1);
    EXPECT_EQ(TheRun().playerPPSystem.maxCombo, TheRun().combo);
}

TEST_F(LaidNotes, FollowTheirSongToAnotherStage) {
    PlayerStorage::InUse.Set(ItemKind::STAGE, "quarter");
    PlaySong(stage, "brighter", 24.73);
    ASSERT_TRUE(TheRun().isUseCustomMap);
    TheRun().healthBar->SetPlayerHealth(20);
    Touch("lure");
    EXPECT_NEAR(TheRun().healthBar->currentHealth, 16, 1);
}

TEST_F(LaidNotes, AreMissingFromAnotherSongWithTheSameMusic) {
    PlayerStorage::InUse.Set(ItemKind::MUSIC, "brighter");
    PlaySong(stage, "slowboat", 24.5);
    ASSERT_TRUE(TheLevel().isOtherMusic);
    for (const auto& box : TheRun().boxes) EXPECT_NE(box->boxBaseData->note_tag, "lure");
}

TEST_F(LaidNotes, AreMissingFromDuelsACappellaAndHopping) {
    for (const GameMode mode : {GameMode::TwoZorbel, GameMode::CharacterTestV2}) {
        PlaySong(stage, "brighter", 24.5, mode);
        for (const auto& box : TheRun().boxes) EXPECT_NE(box->boxBaseData->note_tag, "lure") << NameOf(mode);
    }
    PlaySong(stage, "brighter", 1, GameMode::PlinkaroFreePlay);
    for (const auto& tile : stage.Find<PlinkaroLevelData>()->listNotesData) EXPECT_NE(tile->noteTag, "lure");
}

}
