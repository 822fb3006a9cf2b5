#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/stage/event_handler.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(BoxBase, IsResetWhenItIsReused) {
    SongRun run({.notes = {{2, 1, 1}}});
    auto mine = std::make_shared<Picture>(), theirs = std::make_shared<Picture>();
    BoxBase& original = *run.game->boxSquareLongTemplate->object->Get<BoxBase>();
    original.iconSpriteList = {nullptr, mine};
    original.iconSpriteListOpponent = {nullptr, theirs};
    original.customColors = {Color(), Color(1, 0, 0)};
    original.line->sortingOrder = 30;
    original.lineObj = original.object->AddNew("glow");
    run.RunTo(2.225);
    run.Press(1);
    run.RunTo(2.8);
    BoxBase& note = *run.Note(2);
    EXPECT_EQ(note.line->sortingOrder, 99) << "a held tail lies over other notes";
    EXPECT_FALSE(note.icon->isVisible);
    EXPECT_EQ(note.TotalTouchedNotes(), 3) << "3.6 units were held, and each 1.6 that were begun count as a note";

    note.HideTail();
    EXPECT_FALSE(note.lineObj->IsActive());
    note.Begin();
    EXPECT_TRUE(note.lineObj->IsActive());
    EXPECT_EQ(note.line->sortingOrder, 35);
    EXPECT_TRUE(note.icon->isVisible);
    EXPECT_EQ(note.icon->picture, mine);
    EXPECT_EQ(note.icon->color.g, 0);
    note.isOpponent = true;
    note.isShowNote = false;
    note.Begin();
    EXPECT_EQ(note.line->sortingOrder, 30);
    EXPECT_EQ(note.icon->picture, theirs);
    EXPECT_FALSE(note.icon->isVisible || note.line->isVisible || note.lineEnd->isVisible);
}

TEST(BoxBase, AStageCanMakeLongNotesShortWithoutAnotherLook) {
    SongRun run({.notes = {{2, 1, 1}}});
    auto looks = std::make_shared<NoteMappingData>();
    looks->listNoteTemplate.resize(1);
    looks->listNoteTemplate[0].id = NoteMatch::ANY_ID;
    looks->listNoteTemplate[0].isShortNoteOnly = true;
    run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>()->noteMappingData = looks;
    run.RunTo(1.5);
    EXPECT_FALSE(run.Note(2)->IsLongNote() || run.Note(2)->line);
}

TEST(BoxBase, ItsPicturesCanBeAnimated) {
    SongRun run({.notes = {{2, 1}, {2, 2, 0, false}}});
    const auto first = std::make_shared<Picture>(), second = std::make_shared<Picture>(),
               still = std::make_shared<Picture>();
    Object& original = *run.game->boxSquareTemplate->object;
    original.Get<BoxBase>()->iconSpriteListOpponent = {still, still, still, still};
    original.Get<BoxBase>()->icon->object->Add<ImageAnimate>()->timeChange = 0.1f;
    original.Add<NoteSpriteList>()->iconSpriteList = {{}, {{first, second}}, {}, {}};
    run.RunTo(1.5);
    const auto sees = [&](int lane) {
        std::set<std::shared_ptr<Picture>> seen;
        for (int frame = 0; frame < 20; ++frame, run.Frames(1))
            for (const auto& note : run.game->boxes)
                if (note->lane == lane) seen.insert(note->icon->picture);
        return seen;
    };
    EXPECT_EQ(sees(1), (std::set{first, second}));
    EXPECT_EQ(sees(2), std::set{still});

    BoxBase& mine = **std::ranges::find(run.game->boxes, 1, &BoxBase::lane);
    mine.isOpponent = true; // as when the object is reused for a note of the opponent
    mine.Begin();
    EXPECT_EQ(sees(1), std::set{still});
}

TEST(BoxBase, AHeldTailEndsAtTheLineAndItsPatternMovesOn) {
    for (const bool isRising : {false, true}) {
        SongRun run({.notes = {{2, 1, 1}}, .isRising = isRising});
        Sprite& end = *run.game->boxSquareLongTemplate->object->Get<BoxBase>()->lineEnd;
        end.size = {1, 1};
        end.pivot = {0.5f, 0.2f};
        run.RunTo(2.225);
        run.Press(1);
        run.RunTo(2.8);
        const BoxBase& note = *run.Note(2);
        const Box tail = note.line->WorldBounds(), round = note.lineEnd->WorldBounds();
        EXPECT_NEAR(isRising ? tail.min.y - round.min.y : round.max.y - tail.max.y, 0.8f, 0.001f)
            << "the end covers only the tail's last 0.2 units";
        const float line = run.game->LineOf(note).height, head = note.boxPosition.y;
        EXPECT_NEAR(isRising ? tail.max.y : tail.min.y, line, 0.001f);
        EXPECT_GT(std::abs(head - line), 1);
        EXPECT_EQ(note.line->object->WorldPosition().y, head) << "where the pattern begins";
    }
}

TEST(BoxBase, FadesOnceItIsMissed) {
    SongRun run({.notes = {{2, 1}}});
    const auto strengthAt = [&](double time) {
        run.RunTo(time);
        return run.Note(2)->icon->color.a;
    };
    EXPECT_EQ(strengthAt(2.23), 1) << "it can still be hit";
    EXPECT_LT(strengthAt(2.6), 0.5f);
}

TEST(BoxBase, OneThatIsDestroyedEarlyDoesNotBlockTheNext) {
    SongRun run({.notes = {{2, 0}, {3, 1}}});
    run.RunTo(1.5);
    run.Note(2)->object->DestroyNow();
    run.RunTo(3.225);
    run.Press(1);
    run.Frames(1);
    EXPECT_EQ(run.game->perfectCount, 1);
}

// A stage's reactions can replace what a note usually does, for example for notes that hurt. A touch is then judged and
// scored but doesn't heal, and a miss isn't counted.
TEST(BoxBase, AStageCanReactToItsTouchAndItsMissInstead) {
    using namespace Vesk;
    SongRun run({.notes = {{2, 0}, {3, 1}, {4, 2}}});
    run.app.game.root.AddNew("events")->Add<EventHandler>();
    const auto reaction = [](int note, NoteEventType moment) {
        return NoteEventItem(note, "", "", "", "", "", true, moment, -1, -1, -1);
    };
    EventHandler::ins->AppendNoteEventListener(
        {reaction(0, NoteEventType::TOUCHED_NOTE), reaction(1, NoteEventType::MISS_NOTE)});
    run.RunTo(2.225);
    run.Press(0);
    run.RunTo(3.9);
    EXPECT_EQ(run.game->score, 5);
    EXPECT_EQ(run.game->missCount, 0);
    EXPECT_FLOAT_EQ(run.game->healthBar->currentHealth, 15);
    run.RunTo(5);
    EXPECT_EQ(run.game->missCount, 1);
}

}
