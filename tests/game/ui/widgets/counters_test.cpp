#include "game/ui/widgets/number_running.h"
#include "game/ui/widgets/time_count_down.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Counters : public testing::Test {
protected:
    Counters() { stage.game.root.AddNew("canvas")->Add<Canvas>(); }
    template<class T> T& Make() {
        Object* object = stage.game.root.AddNew("counter");
        label = object->Add<Label>();
        return *object->Add<T>();
    }

    Stage stage;
    Label* label = nullptr;
};

TEST_F(Counters, ACountDownRunsEvenIfTheGameIsPaused) {
    TimeCountDown& count = Make<TimeCountDown>();
    std::string heard;
    count.StartRun(3, {ForEver(), [&](bool) { heard += "end"; }},
                   {ForEver(), [&](int second) { heard += std::to_string(second) + " "; }});
    stage.clock.scale = 0;
    for (const char* shown : {"3", "2", "1", "0"}) {
        stage.Run(0.5);
        EXPECT_EQ(label->text, shown);
        stage.Run(0.55);
    }
    EXPECT_EQ(heard, "2 1 0 end");

    count.StartRun(2, {ForEver(), [&](bool) { heard = "never"; }}, nullptr);
    stage.Run(1.2);
    count.Stop();
    stage.Run(3);
    EXPECT_EQ(label->text, "1");
    EXPECT_EQ(heard, "2 1 0 end");
}

TEST_F(Counters, ACountDownCanStartByItselfAndShowMinutes) {
    TimeCountDown& count = Make<TimeCountDown>();
    count.time = 90.9f;
    count.isTimeFormat = true;
    count.endTxt = " left";
    stage.Run(0.1);
    EXPECT_EQ(label->text, "1m 30sec left");
}

TEST_F(Counters, ANumberRunsToItsTarget) {
    NumberRunning& number = Make<NumberRunning>();
    number.prefix = "+";
    number.isDotFormat = true;
    int done = 0;
    const auto run = [&](double from, double to, float seconds) {
        number.startRun(from, to, seconds, {ForEver(), [&] { ++done; }});
    };
    stage.Frame();
    run(0, 6000, 1);
    stage.Run(0.5);
    EXPECT_EQ(label->text, "+3,000");
    stage.Run(0.55);
    EXPECT_EQ(label->text, "+6,000");
    run(10, 0, 100); // the number changes by at least 1 per frame, so this takes 10 frames, not 100 s
    stage.Run(0.2);
    EXPECT_EQ(label->text, "+0");
    run(0, 500, 0);
    stage.Frame();
    EXPECT_EQ(label->text, "+500");
    run(7, 7, 1);
    stage.Frame();
    EXPECT_EQ(label->text, "+7");
    EXPECT_EQ(done, 4) << "each of them ends once";
}

}
