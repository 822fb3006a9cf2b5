#pragma once
#include "engine/base/ref.h"
#include <deque>
#include <exception>
#include <functional>
#include <utility>

namespace engine {

void LogFault(const Thing* owner, const std::exception&);

// An owner that is never destroyed, for callbacks that stay connected until the program ends.
const Thing* ForEver();

// A function that belongs to an owner. Calling it does nothing if there is no owner, or if the owner was destroyed.
// Exceptions are logged and never reach the caller.
template<class... A> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(const Thing* owner, std::function<void(A...)> run) : run(std::move(run)) {
        if (owner) this->owner.thingId = owner->thingId;
    }

    explicit operator bool() const { return run && owner; }
    bool IsOf(const Thing* thing) const { return owner.thingId == (thing ? thing->thingId : ThingId()); }
    void operator()(A... arguments) const {
        if (!*this) return;
        try {
            run(std::forward<A>(arguments)...);
        } catch (const std::exception& error) {
            LogFault(owner.thingId.Find(), error);
        }
    }

private:
    Link owner;
    std::function<void(A...)> run;
};

// An event with listeners. A listener that is removed while Invoke runs is skipped; one that is added is called from
// the next Invoke on.
template<class... A> class Signal {
public:
    using Id = int;

    Id Add(const Thing* owner, std::function<void(A...)> run) {
        listeners.push_back({++last, {owner, std::move(run)}});
        return last;
    }
    // Replaces the listeners that the same owner added before. Lists use it for rows that they reuse.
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

    // Counts running calls of Invoke. A listener may remove itself while it runs, so removed ones are erased only
    // afterwards.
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

    // A deque, because the running listener must stay in place when another one is added.
    mutable std::deque<Listener> listeners;
    mutable int calls = 0;
    Id last = 0;
};

}
