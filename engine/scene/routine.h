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

// A step-by-step piece of work that hands out values. The engine steps it once a frame on a host, or a caller by
// hand, looking at each value. Copies are handles to the same work; when the last one goes, the work ends.
//
//     Routine Blink(int times) {
//         for (int i = 0; i < times; ++i) { Toggle(); co_yield WaitSeconds(0.1f); }
//     }
//
// A lambda with captures is never one: they are gone before the first wait is over.
class Routine {
public:
    struct promise_type;

    bool Step() const; // on to the next value; false once it has ended
    void Stop() const; // ends it and what it waits for; harmless when ended
    bool IsRunning() const { return state && state->frame && !state->isStopped; }
    const std::any& Value() const { return state->value; } // the last one, also after the end
    template<class T> const T* As() const { return state ? std::any_cast<T>(&state->value) : nullptr; }

private:
    friend class Routines;
    struct State {
        std::coroutine_handle<> frame;
        std::any value;
        std::exception_ptr error;
        std::shared_ptr<State> inner; // what it waits for, and ends with it
        bool isStepping = false, isStopped = false, isHosted = false, isWatched = false;

        ~State() { Close(); }
        bool Stop(); // false: a step goes on, after which it is closed
        void Close() {
            if (auto f = std::exchange(frame, nullptr)) f.destroy();
        }
    };

    std::shared_ptr<State> state;
};

struct Routine::promise_type {
    State* state = nullptr;

    // Its arguments outlive the call, so a routine takes them by value: a text given by reference would be gone.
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

// What a routine may wait for, besides another routine. A value nobody knows counts as one frame.
struct Wait {
    enum Kind : std::uint8_t { Frame, Seconds, RealSeconds, FixedStep, FrameEnd } kind;
    float seconds = 0;
};
struct Until {
    std::function<bool()> test;
};

inline Wait NextFrame() { return {Wait::Frame}; }
inline Wait WaitSeconds(float seconds) { return {Wait::Seconds, seconds}; }         // of game time
inline Wait WaitRealSeconds(float seconds) { return {Wait::RealSeconds, seconds}; } // also while the game stands still
inline Wait NextFixedStep() { return {Wait::FixedStep}; }
inline Wait FrameEnd() { return {Wait::FrameEnd}; }

// The routines that the engine steps. A routine ends for good when its host is switched off or destroyed.
class Routines {
public:
    explicit Routines(const Clock& clock) : clock(clock) {}

    std::function<void(const void* owner, std::exception_ptr)> onError;

    // Takes the first step at once. The owner is a part of the host whose routines can be stopped by themselves.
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
        Routine watched; // steps elsewhere; this one goes on when it has ended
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
