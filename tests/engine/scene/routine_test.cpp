#include "engine/base/clock.h"
#include "engine/scene/routine.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

std::string trace;

// Returns what was traced since the last call.
std::string Seen() { return std::exchange(trace, ""); }

struct Leaving {
    const char* name;
    ~Leaving() { trace += name; }
};
struct Result {
    int percent;
    std::string what;
};

Routine Inner(int steps) {
    Leaving leaving{"~i"};
    for (int i = 0; i < steps; ++i) {
        trace += 'i';
        co_yield NextFrame();
    }
}
Routine Outer(int steps) {
    Leaving leaving{"~o"};
    trace += '<';
    co_yield Inner(steps);
    trace += '>';
    co_yield NextFrame();
    trace += '.';
}
Routine Load() {
    co_yield Result{10, "ten per cent, told in a text that is on the heap"};
    co_yield WaitSeconds(1);
    co_yield Result{100, "all"};
}
Routine Watch() {
    Routine load = Load();
    while (load.Step()) {
        if (auto result = load.As<Result>()) trace += std::to_string(result->percent);
        else co_yield load.Value();
    }
    trace += load.As<Result>()->what;
}
Routine Fail() {
    co_yield NextFrame();
    throw std::runtime_error("x");
}
Routine WaitForFailing() {
    Leaving leaving{"~"};
    co_yield Fail();
    trace += "never";
}
Routine WaitFor(Routine other) {
    co_yield other;
    trace += "w";
}

class RoutinesTest : public testing::Test {
protected:
    Clock clock;
    Routines routines{clock};
    int host = 0, other = 0;

    RoutinesTest() {
        trace.clear();
        routines.onError = [](const void*, std::exception_ptr) { trace += "!"; };
    }
    void Frame(double seconds = 0.1) {
        clock.Advance(seconds);
        routines.Run(Wait::FixedStep);
        routines.Run(Wait::Frame);
        routines.Run(Wait::FrameEnd);
    }
};

TEST_F(RoutinesTest, AWaitingRoutineContinuesInTheFrameInWhichTheOtherEnds) {
    routines.Start(Outer(2), &host);
    EXPECT_EQ(Seen(), "<i");
    for (const char* expected : {"i", "~i>", ".~o", ""}) {
        Frame();
        EXPECT_EQ(Seen(), expected);
    }
    EXPECT_EQ(routines.Count(), 0u);
}

TEST_F(RoutinesTest, StoppingARoutineAlsoStopsTheOneItWaitsFor) {
    Routine outer = routines.Start(Outer(9), &host);
    Frame();
    outer.Stop();
    outer.Stop();
    EXPECT_EQ(Seen(), "<ii~i~o");
    routines.Start(Outer(9), &host);
    routines.StopAllOn(&host);
    EXPECT_EQ(Seen(), "<i~i~o");
    Frame();
    EXPECT_EQ(routines.Count(), 0u);
}

TEST_F(RoutinesTest, ACallerThatStepsARoutineSeesItsValues) {
    routines.Start(Watch(), &host);
    EXPECT_EQ(Seen(), "10");
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(Seen(), "");
    Frame(0.11);
    EXPECT_EQ(Seen(), "100all");
}

TEST_F(RoutinesTest, AnErrorAlsoEndsTheWaitingRoutine) {
    routines.Start(WaitForFailing(), &host);
    Frame();
    EXPECT_EQ(Seen(), "~!");
    Frame();
    EXPECT_EQ(routines.Count(), 0u);
}

TEST_F(RoutinesTest, ARoutineStartedSeparatelyOutlivesTheOneThatWaitsForIt) {
    Routine background = routines.Start(Inner(3), &host);
    Routine waiter = routines.Start(WaitFor(background), &other);
    waiter.Stop();
    Frame();
    EXPECT_EQ(Seen(), "ii");
    waiter = routines.Start(WaitFor(background), &other);
    background.Stop();
    Frame();
    EXPECT_EQ(Seen(), "~iw");
}

Routine WaitForAll(Routines& routines, const void* host) {
    co_yield Routine(); // nothing to wait for
    co_yield routines.Start(Inner(0), host);
    co_yield routines.Start(Inner(1), host);
    trace += "w";
}

TEST_F(RoutinesTest, WaitingForASeparateRoutineEndsInTheSameFrameToo) {
    routines.Start(WaitForAll(routines, &other), &host);
    EXPECT_EQ(Seen(), "~ii");
    Frame();
    EXPECT_EQ(Seen(), "~iw");
}

Routine Tell(Routines& routines, const void* host, std::string& result) {
    co_yield NextFrame();
    routines.StopAllOn(host);
    result = "written to the waiter's own text, which is long enough for the heap";
}
Routine Ask(Routines& routines, const void* host) {
    Leaving leaving{"~"};
    std::string result;
    co_yield Tell(routines, host, result);
    trace += "never";
}

TEST_F(RoutinesTest, AWaitingRoutineStoppedDuringAStepLivesUntilTheStepEnds) {
    routines.Start(Ask(routines, &host), &host);
    Frame();
    EXPECT_EQ(Seen(), "~");
}

TEST_F(RoutinesTest, AnErrorInAnUntilTestEndsOnlyItsRoutine) {
    routines.Start(
        [](int) -> Routine {
            co_yield Until{[]() -> bool { throw std::runtime_error("gone"); }};
            trace += "never";
        }(0),
        &host);
    routines.Start(Inner(2), &host);
    Frame();
    EXPECT_EQ(Seen(), "i!i");
}

TEST_F(RoutinesTest, TheUntilTestOfAStoppedRoutineIsNotAskedAgain) {
    Routine waiting = [](std::string never) -> Routine { co_yield Until{[&] { return !never.empty(); }}; }("");
    routines.Start([](Routine inner) -> Routine { co_yield inner, trace += "on"; }(waiting), &host);
    waiting.Stop();
    Frame();
    EXPECT_EQ(Seen(), "on");
}

struct Host {
    Routines& routines;
    Routine mine;

    Routine StopsItself() {
        Leaving leaving{"~s"};
        co_yield NextFrame();
        mine.Stop();
        trace += "on";
        co_yield Inner(2);
        trace += "never";
    }
    Routine StartsAgain(int times) {
        Leaving leaving{"~r"};
        co_yield NextFrame();
        if (times > 0) {
            mine = routines.Start(StartsAgain(times - 1), this);
            trace += "n";
        }
        co_yield NextFrame();
        trace += "e";
    }
};

TEST_F(RoutinesTest, ARoutineThatStopsItselfRunsToItsNextWait) {
    Host host{routines, {}};
    host.mine = routines.Start(host.StopsItself(), &host);
    Frame();
    Frame();
    EXPECT_EQ(Seen(), "on~s");
    host.mine = routines.Start(host.StartsAgain(2), &host);
    for (int i = 0; i < 6; ++i) Frame();
    EXPECT_EQ(Seen(), "ne~rne~re~r");
    EXPECT_EQ(routines.Count(), 0u);
}

Routine WaitInTurns() {
    co_yield FrameEnd();
    trace += "E";
    co_yield NextFixedStep();
    trace += "X";
}

TEST_F(RoutinesTest, CanWaitForTheEndOfTheFrameAndTheNextFixedStep) {
    routines.Start(WaitInTurns(), &host);
    routines.Run(Wait::Frame);
    EXPECT_EQ(Seen(), "");
    routines.Run(Wait::FrameEnd);
    EXPECT_EQ(Seen(), "E");
    routines.Run(Wait::FixedStep);
    EXPECT_EQ(Seen(), "X");
}

Routine WaitEightTimes(Clock& clock, double& end) {
    for (int i = 0; i < 8; ++i) co_yield WaitSeconds(0.5f);
    end = clock.game;
}

TEST_F(RoutinesTest, OnlyRealSecondsPassWhileGameTimeIsFrozen) {
    routines.Start(
        [](int) -> Routine {
            co_yield WaitRealSeconds(0.15f);
            trace += "r";
            co_yield WaitSeconds(0.15f);
            trace += "s";
        }(0),
        &host);
    clock.scale = 0;
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(Seen(), "r");
    clock.scale = 1;
    Frame();
    EXPECT_EQ(Seen(), "");
    Frame();
    EXPECT_EQ(Seen(), "s");
}

TEST_F(RoutinesTest, AChainOfWaitsDoesNotDrift) {
    double end = 0;
    routines.Start(WaitEightTimes(clock, end), &host);
    while (end == 0) Frame(1 / 60.0);
    EXPECT_NEAR(end, 4, 1 / 60.0 + 1e-6);
}

}
}
