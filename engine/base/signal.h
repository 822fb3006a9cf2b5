#pragma once
#include "engine/base/ref.h"
#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace engine {

// A function that others call back later. It names its owner and is silent once the owner is gone; a null owner
// stands for one that lives as long as the game.
template<class... A> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(const Thing* owner, std::function<void(A...)> run) : run(std::move(run)) {
        if (owner) this->owner.place = owner->place;
    }

    explicit operator bool() const { return run && (!owner.IsSet() || owner); }
    void operator()(A... arguments) const {
        if (*this) run(std::forward<A>(arguments)...);
    }

private:
    Link owner;
    std::function<void(A...)> run;
};

// Tells its listeners. A call walks those that were listening when it began: who leaves meanwhile is passed over,
// who joins is called next time.
template<class... A> class Signal {
public:
    using Id = int;

    Id Add(const Thing* owner, std::function<void(A...)> run) {
        listeners.push_back({++last, {owner, std::move(run)}});
        return last;
    }
    void Remove(Id id) { std::erase_if(listeners, [&](const Listener& l) { return l.id == id; }); }
    void RemoveAll() { listeners.clear(); }
    bool Has(Id id) const { return std::ranges::find(listeners, id, &Listener::id) != listeners.end(); }

    void Invoke(A... arguments) const {
        const auto now = listeners;
        for (const Listener& listener : now) if (Has(listener.id)) listener.call(arguments...);
    }

private:
    struct Listener { Id id; Callback<A...> call; };
    std::vector<Listener> listeners;
    Id last = 0;
};

}
