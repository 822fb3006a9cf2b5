#include "game/core/objects/scene_object_extensions.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/tutorial_controller.h"
#include "game/gameplay/talk/dialog.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

// The tutorial song, and a week after it.
class Tutorial : public testing::Test {
protected:
    explicit Tutorial(std::vector<std::filesystem::path> content = {}) : run({.notes = {}, .content = content}) {}

    void Sing(std::vector<ChartNote> notes, GameMode mode = GameMode::StoryMode) {
        run.AddSong(Song::TutorialId, std::move(notes));
        run.AddSong("next", {});
        auto& songs = run.level->listSong;
        for (std::size_t i = 0; i < songs.size(); ++i) {
            songs[i]->week = int(i);
            songs[i]->weekId = Format("w{}", i);
        }
        run.level->listAllSongs = songs;
        run.level->PrepareListWeek();
        run.level->currentSongId = 1;
        run.level->gameMode = mode;
    }
    bool IsWaiting() const { return run.game->gameState == GameState::PAUSE_TUTORIAL; }
    void Seconds(int count) { run.Frames(60 * count); }
    void Touch(int lane) {
        run.Press(lane);
        run.Frames(2);
        run.Release(lane);
        run.Frames(2);
    }

    void Hold(int lane, double seconds) {
        run.Press(lane);
        run.Frames(int(60 * seconds));
        run.Release(lane);
        run.Frames(2);
    }

    SongRun run;
};

TEST_F(Tutorial, WaitsForEachNoteUntilItIsTouched) {
    Sing({{2, 0}, {3, 1}});
    Seconds(20);
    EXPECT_TRUE(IsWaiting());
    EXPECT_LT(run.game->clock.time, 2.6);
    Touch(3);
    EXPECT_TRUE(IsWaiting()) << "that was another lane";
    EXPECT_EQ(run.game->missCount, 0) << "the wrong lane costs nothing";
    Touch(0);
    EXPECT_FALSE(IsWaiting());
    Seconds(5);
    EXPECT_TRUE(IsWaiting()) << "it waits for the next note, too";
    Touch(1);
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(run.game->HitCounts::perfectCount, 2) << "notes that the tutorial has waited for are perfect";
}

TEST_F(Tutorial, ShowsTheOpponentsNotesOnceThePlayerHasHitOne) {
    Sing({{2, 0}, {2.4f, 2, 0, false}, {9, 2, 0, false}});
    Seconds(10);
    ASSERT_TRUE(run.Note(2.4f));
    EXPECT_FALSE(run.Note(2.4f)->isShowNote);
    Touch(0);
    run.RunTo(8.8);
    ASSERT_TRUE(run.Note(9));
    EXPECT_TRUE(run.Note(9)->isShowNote);
}

TEST_F(Tutorial, KeepsWaitingWhenWirelessHeadphonesAreConnected) {
    Sing({{2, 0}});
    Seconds(10);
    run.game->PauseGame();
    SettingController::HasWirelessHeadphones.Set(true);
    SettingController::ApplyToDevice();
    run.game->LoadNoteTimeDelayConfig();
    run.game->ResumeGame();
    Seconds(1);
    EXPECT_TRUE(IsWaiting());
    Touch(0);
    EXPECT_FALSE(IsWaiting());
}

// The tutorial with the dialogs that it has in the game.
class TutorialWithDialogs : public Tutorial {
protected:
    TutorialWithDialogs() : Tutorial(GameContent()) {}
    bool IsToldToHold() const {
        const auto* talk = run.app.game.Find<Dialog>();
        return IsWaiting() && talk && talk->object->name.starts_with("tutorial-long-note");
    }
};

TEST_F(TutorialWithDialogs, ExplainsHoldingBeforeEachLongNoteUntilOneWasHeld) {
    Sing({{2, 0, 1}, {5, 1, 1}, {8, 2, 1}});
    run.RunTo(1.97);
    Touch(0); // too early
    EXPECT_FALSE(run.Note(2)->isTouched) << "the explanation comes first";
    Seconds(1);
    EXPECT_TRUE(IsToldToHold());
    for (int i = 0; i < 3; ++i) Touch(0); // taps, as for short notes
    EXPECT_TRUE(IsToldToHold()) << "after a tap, the same explanation comes again";
    run.game->PauseGame();
    run.game->ResumeGame();
    run.Frames(2);
    Touch(0);
    EXPECT_TRUE(IsToldToHold()) << "also if the game was paused";
    EXPECT_FALSE(run.Note(2)->isTouched);
    EXPECT_EQ(run.game->missCount, 0);
    Hold(0, 0.5);
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(run.game->HitCounts::perfectCount, 1);

    Seconds(5);
    EXPECT_TRUE(IsToldToHold()) << "explained again, as the note was released too early";
    run.Press(1);
    Seconds(1);
    EXPECT_TRUE(run.app.game.Find<Dialog>()) << "the explanation stays while the player holds the note";
    Seconds(1);
    run.Release(1);
    Seconds(5);
    EXPECT_TRUE(IsWaiting()) << "it waits for the last note";
    EXPECT_FALSE(IsToldToHold()) << "one note was held, so holding isn't explained again";
}

TEST_F(TutorialWithDialogs, ContinuesOnlyAfterItsDialogEvenIfTheGameWasPaused) {
    Sing({{2, 0}});
    run.RunTo(2);
    Touch(3); // a wrong lane
    run.game->PauseGame();
    run.game->ResumeGame();
    run.Frames(2);
    const Vec2 receptor{run.PlaceOf(0).x, run.game->mainCamera->ToScreen({0, run.game->lines[0].height}).y};
    // The wrong touch has already completed the first line of the dialog. The next touch shows the second line, and the
    // last one closes the dialog.
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(IsWaiting());
        run.app.input.Press(1, receptor);
        run.Frames(2);
        run.app.input.Release(1);
        run.Frames(2);
    }
    EXPECT_FALSE(IsWaiting());
    EXPECT_FALSE(run.Note(2)->isTouched);
    EXPECT_FALSE(run.app.game.Find<Dialog>());
}

// A tester skips a note while the tutorial waits for it. The parameter is the length of the note in seconds.
class ASkippedNote : public TutorialWithDialogs, public testing::WithParamInterface<float> {};

TEST_P(ASkippedNote, IsForgotten) {
    Sing({{2, 0, GetParam()}, {13, 1}});
    Seconds(10);
    ASSERT_TRUE(IsWaiting());
    run.game->SkipTime(10);
    run.Frames(2);
    EXPECT_FALSE(SceneObjectExtensions::FindDescendantByName(*run.game->object, "tutorial-hand(Clone)"));
    Touch(3); // a wrong lane
    ASSERT_TRUE(IsWaiting());
    for (int i = 0; i < 2; ++i) Touch(0); // continues the dialog
    EXPECT_FALSE(IsWaiting());
}

INSTANTIATE_TEST_SUITE_P(ShortOrLong, ASkippedNote, testing::Values(0, 1));

TEST_F(TutorialWithDialogs, ShowsWhereToTouchEvenIfTheWindowIsResized) {
    Sing({{2, 0}});
    Seconds(10);
    for (const int height : {900, 300}) {
        run.app.renderer.Resize(300, height);
        run.Frames(2);
        const Object* hand = SceneObjectExtensions::FindDescendantByName(*run.game->object, "tutorial-hand(Clone)");
        ASSERT_TRUE(hand);
        const Vec3 key = run.game->rows[0].area->WorldPosition();
        EXPECT_NEAR(hand->WorldPosition().y, key.y, 0.01f) << height;
        EXPECT_NEAR(hand->WorldPosition().x, run.Note(2)->boxPosition.x, 0.01f) << height;
    }
}

class FinishedTutorial : public Tutorial, public testing::WithParamInterface<GameMode> {};

// The very first tutorial is played in free play mode.
TEST_P(FinishedTutorial, CannotBeLostAndOpensTheStory) {
    PlayerDataStore::IsFirstTutorialPlay = GetParam() == GameMode::FreePlay;
    Sing({{2, 0}}, GetParam());
    Seconds(10);
    run.game->healthBar->SetPlayerHealth(1);
    for (int i = 0; i < 9; ++i) Touch(3);
    EXPECT_TRUE(IsWaiting());
    Touch(0);
    EXPECT_FALSE(run.level->IsWeekUnlocked(GameMode::StoryMode, 2));
    run.game->EndSong();
    EXPECT_TRUE(run.level->IsWeekCompleted(GameMode::StoryMode, 1));
    EXPECT_TRUE(run.level->IsWeekUnlocked(GameMode::StoryMode, 2));
}

INSTANTIATE_TEST_SUITE_P(, FinishedTutorial, testing::Values(GameMode::StoryMode, GameMode::FreePlay));

}
