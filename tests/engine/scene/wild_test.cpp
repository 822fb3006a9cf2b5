#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr std::size_t MAX_OBJECTS = 100;

// Checks the order of its lifecycle calls. Each call may create, change or destroy any object, at random.
class Wild : public Component {
public:
    static inline Game* game;
    static inline Random random;
    static inline int awake, depth;

    ~Wild() override { EXPECT_TRUE(!isAwake || isGone) << "freed without a call of Gone"; }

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
        struct Deeper {
            Deeper() { ++depth; }
            ~Deeper() { --depth; }
        } deeper;
        Object &one = Any(), &other = Any();
        if (&one == &game->root) return;
        Wild* wild = one.Get<Wild>();
        const int what = random.Range(0, 18);
        if (what == 0) one.Destroy();
        if (what == 1) one.DestroyNow();
        if (what == 2) one.SetParent(&other, false); // throws if `other` is below `one`
        if (what == 3) one.SetIndex(random.Range(-1, 3));
        if (what == 4) one.SetActive(!one.IsActive());
        if (what == 5 && wild) wild->Destroy();
        if (what == 6 && wild) wild->DestroyNow();
        if (what == 7 && wild) wild->SetEnabled(!wild->IsEnabled());
        if (what == 8) StartRoutine(Work());
        if (what < 9 || game->root.GetAllBelow<Wild>(true).size() > MAX_OBJECTS) return;
        if (what < 12) Instantiate(one, &other);
        else if (what < 15) other.AddNew("new")->Add<Wild>();
        else one.Add<Wild>();
    }

    bool isAwake = false, isEnabled = false, hasStarted = false, isGone = false;

    FIELDS(Wild, Component)
};
REGISTER(Wild)

TEST(Wild, RandomChangesInHooksKeepTheOrderOfLifecycleCalls) {
    Log log;
    const Provide<Log> provided(log);
    for (int seed = 0; seed < 25; ++seed) {
        SCOPED_TRACE(seed);
        Clock clock;
        Game game(clock);
        Wild::game = &game;
        Wild::random.Seed(std::uint64_t(seed));
        Wild::awake = Wild::depth = 0;
        for (int i = 0; i < 60; ++i) {
            game.root.AddNew("another")->Add<Wild>();
            game.Frame(0.02);
        }
        Wild::depth = 99; // no more random changes
        game.Close();
        EXPECT_EQ(Wild::awake, 0);
        if (HasFailure()) break;
    }
}

}
}
