#pragma once
#include "engine/base/ref.h"
#include <deque>
#include <exception>
#include <functional>
#include <utility>

namespace engine {

void LogFault(const Thing* owner, const std::exception&);

// The owner of what shall be called as long as the game runs.
const Thing* ForEver();

// A function to be called later, tied to an owner: without one, or once it is destroyed, a call does nothing. What the
// function throws is logged, and never reaches the caller.
template<class... A> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(const Thing* owner, std::function<void(A...)> run) : run(std::move(run)) {
        if (owner) this->owner.place = owner->place;
    }

    explicit operator bool() const { return run && owner; }
    bool IsOf(const Thing* thing) const { return owner.place == (thing ? thing->place : Place()); }
    void operator()(A... arguments) const {
        if (!*this) return;
        try {
            run(std::forward<A>(arguments)...);
        } catch (const std::exception& error) {
            LogFault(owner.place.Find(), error);
        }
    }

private:
    Link owner;
    std::function<void(A...)> run;
};

// Calls its listeners. One that is removed during a call is skipped; one that is added then is called from the next
// call on.
template<class... A> class Signal {
public:
    using Id = int;

    Id Add(const Thing* owner, std::function<void(A...)> run) {
        listeners.push_back({++last, {owner, std::move(run)}});
        return last;
    }
    // Replaces what the same owner added before. Rows of a list are reused, and change what a click does in this way.
    Id Set(const Thing* owner, std::function<void(A...)> run) {
        RemoveOf(owner);
        return Add(owner, std::move(run));
    }
    void RemoveOf(const Thing* owner) {
        for (Listener& listener : listeners)
            if (listener.call.IsOf(owner)) listener.id = gone;
        Sweep();
    }
    void Remove(Id id) {
        for (Listener& listener : listeners)
            if (listener.id == id) listener.id = gone;
        Sweep();
    }
    void RemoveAll() {
        for (Listener& listener : listeners) listener.id = gone;
        Sweep();
    }

    void Invoke(A... arguments) const {
        const Calling calling(*this);
        for (std::size_t i = 0, count = listeners.size(); i < count; ++i)
            if (listeners[i].id != gone) listeners[i].call(arguments...);
    }

private:
    static constexpr Id gone = 0;
    struct Listener {
        Id id;
        Callback<A...> call;
    };

    // A listener that leaves during a call may be the one that runs: it stays in its place until the call is over.
    struct Calling {
        explicit Calling(const Signal& signal) : signal(signal) { ++signal.calls; }
        ~Calling() {
            --signal.calls;
            signal.Sweep();
        }
        const Signal& signal;
    };
    void Sweep() const {
        if (calls > 0) return;
        std::erase_if(listeners, [](const Listener& listener) { return listener.id == gone || !listener.call; });
    }

    mutable std::deque<Listener> listeners; // keeps its members in place while it grows
    mutable int calls = 0;
    Id last = 0;
};

}
