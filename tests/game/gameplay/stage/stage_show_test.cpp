#include "engine/app/app.h"
#include "engine/motion/animator.h"
#include "game/gameplay/stage/stage_show.h"
#include "game/gameplay/stage/words_to_read.h"
#include <gtest/gtest.h>

namespace turnsong {

// Objects that are animated for a second each.
class StageShowTest : public testing::Test {
protected:
    StageShowTest() {
        auto clip = std::make_shared<AnimationClip>();
        clip->length = 1;
        auto controller = std::make_shared<AnimationController>();
        controller->states = {{.name = "begin", .transitions = {{.to = "show"}}}, {.name = "show", .clip = clip}};
        for (const char* name : {"a", "b", "c"}) {
            Object* object = app.game.root.AddNew(name);
            object->Add<Animator>()->SetController(controller);
            objects.push_back(object);
        }
    }
    void Begin() {
        show.Begin(*app.game.root.AddNew("host")->Add<Animator>(), objects, 0, [this] { isOver = true; });
    }
    std::string After(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) app.Frame(1 / 60.0);
        std::string shown;
        for (const auto& object : objects)
            if (object->IsActive()) shown += object->name;
        return shown;
    }

    App app{{.hasWindow = false, .sound = {.isSilent = true}}};
    StageShow::Objects objects;
    StageShow show;
    bool isOver = false;
};

TEST_F(StageShowTest, ShowsOneObjectAfterTheOther) {
    Begin();
    EXPECT_EQ(After(0.5), "a");
    EXPECT_EQ(After(1), "b");
    EXPECT_EQ(After(1), "c");
    EXPECT_TRUE(show.IsRunning());
    EXPECT_EQ(After(1), "");
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(show.IsRunning());
}

TEST_F(StageShowTest, TextsStayLongEnoughToBeRead) {
    auto* words = objects[0]->AddNew("words")->Add<Label>();
    words->text = "海の底の鐘が答えを知ってた。"; // takes a second longer to read than the animation lasts
    objects[0]->Add<WordsToRead>()->words = words;
    Begin();
    words->shownLetters = 100; // all letters are shown
    EXPECT_EQ(After(1.9), "a");
    EXPECT_EQ(After(1), "b");
}

TEST_F(StageShowTest, ASkipEndsAtTheNextObjectThatCannotBeSkipped) {
    objects[0]->Add<InGameAnimationControl>()->canIgnore = true;
    objects[2]->Add<InGameAnimationControl>()->canIgnore = true;
    Begin();
    After(0.2);
    show.Skip();
    EXPECT_EQ(After(0.5), "b");
    EXPECT_EQ(After(1), "c") << "only those before it were skipped";
    show.Skip();
    EXPECT_EQ(After(0.1), "");
    EXPECT_TRUE(isOver);
}

TEST_F(StageShowTest, AnObjectWithNothingToShowIsPassedOver) {
    objects.insert(objects.begin(), app.game.root.AddNew("empty"));
    Begin();
    EXPECT_EQ(After(0.5), "a");
    EXPECT_TRUE(app.log.Has("empty"));
}

}
