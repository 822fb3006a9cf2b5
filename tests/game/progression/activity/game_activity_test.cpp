#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/progression/activity/game_activity_center.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

struct News : GameActivity {
    explicit News(std::string text, bool isDropped = false) : text(std::move(text)), isDropped(isDropped) {}
    std::unique_ptr<IFilterContext> Context() const override { return nullptr; }
    bool DropIfUnhandled() const override { return isDropped; }
    std::string text;
    bool isDropped;
};
struct Finished : News {
    using News::News;
};
struct WellFinished : Finished {
    using Finished::Finished;
};
struct Lost : News {
    using News::News;
};

std::string heard;

class Listener : public Component, public IGameActivityHandler {
public:
    std::string name;
    std::function<void()> onHandle;

    bool Accepts(const GameActivity& activity) const override { return IsOneOf<Finished>(this, activity); }
    void Handle(const GameActivity& activity) override {
        heard += name + dynamic_cast<const News&>(activity).text + " ";
        if (onHandle) onHandle();
    }

    FIELDS(Listener, Component, name)
};
class Heir : public Listener {
    FIELDS(Heir, Listener)
};
REGISTER(Listener)
REGISTER(Heir)

class ActivityBus : public testing::Test, protected BareGame {
protected:
    ActivityBus() { heard.clear(); }

    template<class T = Listener> T& Listen(const std::string& name) {
        T& listener = *game.root.AddNew(name)->Add<T>();
        listener.name = name;
        Bus().Register(listener);
        Bus().Register(listener);
        return listener;
    }
    template<class T> void Push(const std::string& text, bool isDropped = false) {
        Bus().PushActivity(std::make_shared<T>(text, isDropped));
    }
    static GameActivityCenter& Bus() { return GameActivityCenter::Instance(); }
    std::string HeardInAFrame() {
        heard.clear();
        game.Frame(0.1);
        return heard;
    }
};

}

TEST_F(ActivityBus, DeliversInOrderToAllWhoAcceptTheKind) {
    Push<Finished>("1"); // before anybody listens
    HeardInAFrame();
    Listen("a");
    Listen("b");
    Listen<Heir>("heir");
    const auto again = std::make_shared<Finished>("2");
    Bus().PushActivity(again);
    Bus().PushActivity(again);
    Push<WellFinished>("3");
    EXPECT_EQ(HeardInAFrame(), "a1 b1 a2 b2 ");
    EXPECT_EQ(HeardInAFrame(), "");
}

TEST_F(ActivityBus, DropsOnlyWhatAsksForIt) {
    Push<Lost>("kept");
    Push<Finished>("later", true);
    HeardInAFrame(); // nobody listens at all, so nothing is dropped
    Listener& first = Listen("a");
    EXPECT_EQ(HeardInAFrame(), "alater ");
    Push<Lost>("dropped", true);
    HeardInAFrame();

    first.object->Destroy();
    first.onHandle = nullptr;
    Push<Finished>("after");
    EXPECT_EQ(HeardInAFrame(), "");
    Listen("b");
    EXPECT_EQ(HeardInAFrame(), "bafter ");
}

TEST_F(ActivityBus, ContinuesIfAHandlerThrowsOrUnregistersOrPushes) {
    Listener& failing = Listen("a");
    Listener& leaving = Listen("b");
    failing.onHandle = [] { throw std::runtime_error("no luck"); };
    leaving.onHandle = [&] {
        Bus().Unregister(leaving);
        Push<Finished>("2");
    };
    Push<Finished>("1");
    EXPECT_EQ(HeardInAFrame(), "a1 b1 ");
    EXPECT_TRUE(log.Has("no luck"));
    EXPECT_EQ(HeardInAFrame(), "a2 ");
    EXPECT_EQ(HeardInAFrame(), "");

    failing.onHandle = [&] { failing.object->Destroy(); };
    Push<Finished>("3");
    Push<Finished>("4");
    Listen("c");
    EXPECT_EQ(HeardInAFrame(), "a3 c3 c4 ");
    EXPECT_EQ(HeardInAFrame(), "");
}

}
