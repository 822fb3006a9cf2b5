#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr std::size_t MOST_OBJECTS = 100;

// Checks the order of its life, and in each hook may do anything to anyone.
class Wild : public Component {
public:
    static inline Game* game;
    static inline Random random;
    static inline int awake, depth;

    ~Wild() override { EXPECT_TRUE(!isAwake || isGone) << "freed without its last hooks"; }

    void Wake() override {
        EXPECT_FALSE(isAwake);
        isAwake = true;
        ++awake;
        Act();
    }
    void Enable() override {
        EXPECT_TRUE(isAwake && !isEnabled && !isGone);
        isEnabled = true;
        Act();
    }
    void Start() override {
        EXPECT_TRUE(isEnabled && !hasStarted);
        hasStarted = true;
        Act();
    }
    void FixedStep() override { CheckStep(); }
    void Step() override { CheckStep(); }
    void LateStep() override { CheckStep(); }
    void Disable() override {
        EXPECT_TRUE(isEnabled && !isGone);
        isEnabled = false;
        Act();
    }
    void Gone() override {
        EXPECT_TRUE(isAwake && !isEnabled && !isGone);
        isGone = true;
        --awake;
        Act();
    }

private:
    void CheckStep() {
        EXPECT_TRUE(hasStarted && isEnabled && object->IsActiveInTree());
        Act();
    }
    Routine Work() {
        for (int i = random.Range(0, 4); i > 0; --i) {
            Act();
            if (random.Range(0, 3) == 0) co_yield Work();
            else if (random.Range(0, 3) == 0) co_yield StartRoutine(Work());
            else co_yield Wait{Wait::Kind(random.Range(0, 5)), 0.03f};
            EXPECT_FALSE(isGone);
        }
    }
    Object& Any() const {
        Object* at = &game->root;
        while (!at->children.empty() && (at == &game->root || random.Range(0, 3)))
            at = at->children[std::size_t(random.Range(0, int(at->children.size())))].get();
        return *at;
    }
    void Act() {
        if (depth > 12 || random.Range(0, 2)) return;
        ++depth;
        Object &one = Any(), &other = Any();
        const bool isRoot = &one == &game->root, hasRoom = game->root.GetAllBelow<Wild>(true).size() < MOST_OBJECTS;
        switch (random.Range(0, 12)) {
        case 0: if (!isRoot) one.Destroy(); break;
        case 1: if (!isRoot) one.DestroyNow(); break;
        case 2: if (hasRoom) Instantiate(one.children.size() < 5 && !isRoot ? one : *object, &other); break;
        case 3: if (hasRoom) other.AddNew("new")->Add<Wild>(); break;
        case 4: if (hasRoom) one.Add<Wild>(); break;
        case 5: if (!isRoot) one.SetParent(&other, false); break;       // an error if it is below itself
        case 6: if (!isRoot) one.SetIndex(random.Range(-1, 3)); break;
        case 7: if (Wild* wild = one.Get<Wild>()) wild->Destroy(); break;
        case 8: if (Wild* wild = one.Get<Wild>()) wild->DestroyNow(); break;
        case 9: if (Wild* wild = one.Get<Wild>()) wild->SetEnabled(!wild->IsEnabled()); break;
        case 10: if (!isGone) StartRoutine(Work()); break;
        default: if (!isRoot) one.SetActive(!one.IsActive());
        }
        --depth;
    }

    bool isAwake = false, isEnabled = false, hasStarted = false, isGone = false;

    FIELDS(Wild, Component)
};
REGISTER(Wild)

TEST(Wild, WhateverHooksDoToOthersEachLifeKeepsItsOrder) {
    Log log;
    const Provide<Log> provided(log);
    for (int seed = 0; seed < 500; ++seed) {
        SCOPED_TRACE(seed);
        Clock clock;
        Game game(clock);
        Wild::game = &game;
        Wild::random.Seed(std::uint64_t(seed));
        Wild::awake = Wild::depth = 0;
        for (int i = 0; i < 5; ++i) game.root.AddNew("first")->Add<Wild>();
        for (int i = 0; i < 60; ++i) game.Frame(0.02);
        Wild::depth = 99;                                   // that is enough
        game.Close();
        EXPECT_EQ(Wild::awake, 0);
        if (HasFailure()) break;
    }
}

}
}
