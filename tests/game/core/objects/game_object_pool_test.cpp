#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "game/core/objects/game_object_pool.h"
#include <gtest/gtest.h>

namespace turnsong {

class GameObjectPoolTest : public testing::Test {
protected:
    Clock clock;
    Game game{clock};
    Tweens tweens{clock};
    Provide<Clock> providedClock{clock};
    Provide<Tweens> provided{tweens};
    Object original{"note"};
    Object* parent = game.root.AddNew("lanes");
    GameObjectPool pool;

    GameObjectPoolTest() {
        original.Add<PoolItemComponent>();
        game.onMotion.Add(ForEver(), [this] { tweens.Step(); });
    }
};

TEST_F(GameObjectPoolTest, ReusesReleasedObjectsBeforeItCreatesMore) {
    EXPECT_EQ(pool.Get(true), nullptr) << "there is no original to copy yet";
    pool.CreateInstance(original, parent);
    Object* first = pool.Get(true);
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(first->Get<PoolItemComponent>()->pool, &pool);
    EXPECT_EQ(pool.Get(false), nullptr);
    Object* second = pool.Get(true);
    EXPECT_EQ(second->parent, parent);

    pool.Release(*first);
    pool.Release(*first);
    EXPECT_EQ(pool.CountFree(), 1u);
    EXPECT_EQ(pool.Get(true), first);
    pool.ReleaseAll();
    EXPECT_FALSE(first->IsActive() || second->IsActive());
    first->DestroyNow();
    EXPECT_EQ(pool.Get(true), second);
}

TEST_F(GameObjectPoolTest, ADelayedReleaseDoesNotTakeAnObjectFromItsNewUser) {
    pool.CreateInstance(original, parent);
    Object* object = pool.Get(true);
    pool.ReleaseAfter(*object, 0.5f);
    pool.Release(*object);
    ASSERT_EQ(pool.Get(true), object);
    for (int i = 0; i < 10; ++i) game.Frame(0.1);
    EXPECT_EQ(pool.CountInUse(), 1u);
    pool.ReleaseAfter(*object, 0.5f);
    for (int i = 0; i < 10; ++i) game.Frame(0.1);
    EXPECT_EQ(pool.CountInUse(), 0u);
}

}
