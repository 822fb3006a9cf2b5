#include "engine/scene/template.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(TouchEffect, FiresTheTriggersOfItsLane) {
    Stage stage;
    Object& object = *stage.game.root.AddNew("splash");
    TouchEffect& effect = *object.Add<TouchEffect>();
    std::vector<int> fired(8);
    TouchEffect::Triggers triggers;
    for (int i = 0; i < 8; ++i) {
        triggers.push_back(object.Add<LogicTrigger>());
        object.GetAll<LogicTrigger>().back()->OnTrigger.Add(ForEver(), [&fired, i] { ++fired[std::size_t(i)]; });
    }
    effect.listTrigger = triggers;
    effect.listTriggerLongStart.assign(triggers.begin(), triggers.begin() + 4);
    effect.listTriggerStop = triggers;
    for (int i = 0; i < 100; ++i) effect.Play(2);
    EXPECT_EQ(fired[2] + fired[6], 100);
    EXPECT_GT(std::min(fired[2], fired[6]), 20) << "one of two variants is drawn";
    effect.PlayLongStart(5);
    EXPECT_EQ(fired[1], 1);
    effect.Stop(5);
    effect.Stop(8);
    EXPECT_EQ(fired[5], 1);
    effect.PlayLongEnd(0); // the effect has no triggers for the end of a hold
    EXPECT_EQ(fired[0], 0);
}

TEST(TouchEffect, PlaysItsParticlesExceptThoseThatWaitForATrigger) {
    Stage stage;
    stage.game.root.Add(ReadObject(R"({"Particles": {"burst": 1}, "TouchEffect": {"particle": "."}, "children": [
        {"name": "sparks", "Particles": {"burst": 1, "duration": 0.1, "life": [0.1, 0.1]}},
        {"name": "release", "Particles": {"burst": 1, "playsAtOnce": false}}]})",
                                   "splash"));
    stage.Run(1);
    stage.Find<TouchEffect>()->Play(0);
    EXPECT_TRUE(stage.Find<Particles>("sparks")->IsPlaying());
    EXPECT_FALSE(stage.Find<Particles>("release")->IsPlaying());
}

}
