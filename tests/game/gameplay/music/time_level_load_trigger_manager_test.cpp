#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "game/gameplay/music/music_triggers.h"
#include <gtest/gtest.h>

namespace turnsong {

class CountedTrigger : public DoTrigger {
public:
    int count = 0;
    void Trigger() override { ++count; }

    FIELDS(CountedTrigger, DoTrigger)
};
REGISTER(CountedTrigger)

TEST(TimeLevelLoadTriggerManager, FiresTriggersByTheTimeSinceTheSceneWasLoaded) {
    Clock clock;
    Provide<Clock> provided(clock);
    Game game(clock);
    game.Frame(0.25);
    clock.sceneStart = clock.game;
    auto* songs = game.root.AddNew("songs")->Add<TimeMusicTriggerManager>();
    auto* scene = game.root.AddNew("scene")->Add<TimeLevelLoadTriggerManager>();
    auto* second = game.root.AddNew("second")->Add<TimeLevelLoadTriggerManager>();
    EXPECT_TRUE(second->IsGone());
    EXPECT_EQ(TimeLevelLoadTriggerManager::instance, scene);

    const auto add = [&](float time) {
        Object* object = game.root.AddNew("trigger");
        object->SetActive(false);
        auto* trigger = object->Add<TimeMusicTrigger>();
        trigger->timeTrigger = time;
        trigger->timeLevelLoadTriggerManager = scene;
        trigger->listTrigger = {object->Add<CountedTrigger>()};
        object->SetActive(true);
        return object;
    };
    Object *early = add(0.3f), *off = add(0.3f), *bySong = add(60);
    off->SetActive(false);
    game.Frame(0.25);
    EXPECT_EQ(early->Get<CountedTrigger>()->count, 0);
    for (int i = 0; i < 3; ++i) game.Frame(0.25);
    songs->Update(61);
    EXPECT_EQ(early->Get<CountedTrigger>()->count, 1) << "once, by whichever clock is first";
    EXPECT_EQ(off->Get<CountedTrigger>()->count, 0);
    EXPECT_EQ(bySong->Get<CountedTrigger>()->count, 1);
}

}
