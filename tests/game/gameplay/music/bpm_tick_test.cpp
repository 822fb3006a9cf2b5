#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "game/gameplay/music/bpm_tick.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(BeatCount, BeatsAreDelayedLikeTheSound) {
    BeatCount beats;
    std::vector<float> at;
    for (int frame = 1; frame < 100; ++frame)
        if (beats.Reach(frame / 64.0f, 0.5f, 0.225f)) at.push_back(frame / 64.0f);
    EXPECT_EQ(at, (std::vector{0.234375f, 0.734375f, 1.234375f})); // the first frames past 0.225, 0.725, 1.225
}

TEST(BeatCount, ContinuesAtOnceAfterASeekBack) {
    BeatCount beats;
    EXPECT_TRUE(beats.Reach(30.1f, 0.5f));
    EXPECT_FALSE(beats.Reach(10.1f, 0.5f));
    EXPECT_TRUE(beats.Reach(10.6f, 0.5f));
}

class Dancer : public Component, public ITickListener {
public:
    int steps = 0;
    void Tick(int) override { ++steps; }

    FIELDS(Dancer, Component)
};
REGISTER(Dancer)

TEST(BPMTick, CallsItsActiveListenersOnEachBeat) {
    Clock clock;
    Game game(clock);
    auto tick = game.root.AddNew("clock")->Add<BPMTick>();
    tick->bpm = 120;
    Object* stage = game.root.AddNew("stage");
    auto dancer = stage->AddNew("dancer")->Add<Dancer>();
    tick->Add(dancer->object);
    tick->Add(dancer->object);
    tick->Add(stage);
    const auto run = [&](int frames) {
        while (frames--) game.Frame(0.125);
    };

    run(9); // ticks at 0.125, 0.625 and 1.125 s: a frame exactly on a beat is too early
    EXPECT_EQ(dancer->steps, 3);
    dancer->object->SetActive(false);
    run(4);
    EXPECT_EQ(dancer->steps, 3);
    dancer->object->SetActive(true);
    run(4);
    EXPECT_EQ(dancer->steps, 4);
    dancer->object->DestroyNow();
    run(4);
}

}
