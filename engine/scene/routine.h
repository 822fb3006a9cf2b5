#pragma once
#include <any>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Clock;

// A coroutine that yields values. Either the engine runs it, and resumes it when the wait that it yielded is over; or a
// caller runs it with Step, and looks at each value. Copies are handles to the same coroutine; destroying the last one
// ends it.
//
//     Routine Blink(int times) {
//         for (int i = 0; i < times; ++i) { Toggle(); co_yield WaitSeconds(0.1f); }
//     }
//
// A lambda with captures must not be a routine, because its captures are destroyed before the first wait is over.
class Routine {
public:
    struct promise_type;

    bool Step() const; // runs to the next value; false once it has ended
    void Stop() const; // ends it, and a routine that it waits for; does nothing if it has ended
    bool IsRunning() const { return state && state->frame && !state->isStopped; }
    const std::any& Value() const { return state->value; } // the last value, even after the end
    template<class T> const T* As() const { return state ? std::any_cast<T>(&state->value) : nullptr; }

private:
    friend class Routines;
    struct State {
        std::coroutine_handle<> frame;
        std::any value;
        std::exception_ptr error;
        std::shared_ptr<State> inner; // the routine that this one waits for, and that is stopped with it
        bool isStepping = false, isStopped = false, isHosted = false, isWatched = false;

        ~State() { Close(); }
        bool Stop(); // false while the routine runs a step; it is then closed after that step
        void Close() {
            if (auto f = std::exchange(frame, nullptr)) f.destroy();
        }
    };

    std::shared_ptr<State> state;
};

struct Routine::promise_type {
    State* state = nullptr;

    // A routine outlives the call that creates it. So it takes its arguments by value, because a reference could
    // dangle.
    promise_type() = default;
    template<class... A> explicit promise_type(A&...) {
        static_assert((isKept<A> && ...), "a routine takes its arguments by value");
    }
    template<class A> static constexpr bool isKept = !std::is_const_v<A> && !std::is_same_v<A, std::string_view>;

    Routine get_return_object() {
        Routine routine;
        routine.state = std::make_shared<State>();
        routine.state->frame = std::coroutine_handle<promise_type>::from_promise(*this);
        state = routine.state.get();
        return routine;
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    template<class T> std::suspend_always yield_value(T&& value) {
        state->value = std::forward<T>(value);
        return {};
    }
    void return_void() {}
    void unhandled_exception() { state->error = std::current_exception(); }
};

// What a routine can wait for, besides another routine. Any other value waits for one frame.
struct Wait {
    enum Kind : std::uint8_t { Frame, Seconds, RealSeconds, FixedStep, FrameEnd } kind;
    float seconds = 0;
};
struct Until {
    std::function<bool()> test;
};

inline Wait NextFrame() { return {Wait::Frame}; }
inline Wait WaitSeconds(float seconds) { return {Wait::Seconds, seconds}; }         // of game time
inline Wait WaitRealSeconds(float seconds) { return {Wait::RealSeconds, seconds}; } // ignores Clock::scale
inline Wait NextFixedStep() { return {Wait::FixedStep}; }
inline Wait FrameEnd() { return {Wait::FrameEnd}; }

// The routines that the engine steps. A routine ends for good when its host is deactivated or destroyed.
class Routines {
public:
    explicit Routines(const Clock& clock) : clock(clock) {}

    std::function<void(const void* owner, std::exception_ptr)> onError;

    // Runs the first step immediately. The host is an object, and the owner one of its components, or null.
    Routine Start(Routine, const void* host, const void* owner = nullptr);
    void StopAllOn(const void* host);
    void StopAllOf(const void* owner);
    void Run(Wait::Kind phase); // Frame, FixedStep or FrameEnd
    std::size_t Count() const { return jobs.size(); }

private:
    struct Job {
        const void* host;
        const void* owner;
        std::vector<Routine> stack; // the last one is stepped, the others wait for it
        std::function<bool()> test;
        Routine watched; // a routine with a job of its own; this job continues when that routine has ended
        double due = -1;
        std::uint64_t frame = 0;
        Wait::Kind kind = Wait::Frame;
        bool isOver = false;
    };
    void StopAll(const void* Job::* of, const void* who);
    bool IsDue(const Job&, Wait::Kind phase) const;
    void Advance(Job&);
    void TakeWait(Job&);
    void End(Job&);

    const Clock& clock;
    std::vector<std::unique_ptr<Job>> jobs;
};

}
