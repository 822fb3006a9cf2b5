#include "engine/base/register.h"
#include "game/ui/widgets/game_counter.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Bell : public DoTrigger {
public:
    int rings = 0;
    void Trigger() override { ++rings; }

    FIELDS(Bell, DoTrigger)
};
REGISTER(Bell)

class GameCounters : public testing::Test, protected BareGame {};

}

TEST_F(GameCounters, ShowTheirCountAndFireTheTriggersOfTheirRanges) {
    Object& object = *game.root.AddNew("counter");
    GameCounter& counter = *object.Add<GameCounter>();
    counter.counterText = object.Add<Label>();
    counter.progressBar = object.AddNew("bar")->Add<Image>();
    counter.maxCount = 4;
    counter.prefixCounterText = "x";
    counter.offsetCountDisplay = 0.5f;
    Bell& low = *object.Add<Bell>();
    Bell& high = *object.Add<Bell>();
    counter.listEvents = {{1, 3, &low}, {2, 5, &high}};

    counter.Count(2);
    EXPECT_EQ(counter.counterText->text, "x2.5");
    EXPECT_EQ(counter.progressBar->fillAmount, 0.5f);
    counter.Count(2);
    counter.SetCount(3);
    EXPECT_EQ(low.rings, 1);
    EXPECT_EQ(high.rings, 1);

    counter.minCount = 4;
    counter.Count(9);
    EXPECT_FALSE(counter.progressBar->object->IsActive());
    EXPECT_EQ(low.rings + high.rings, 2);
}

}
