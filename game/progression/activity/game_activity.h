#pragma once
#include <cstdint>
#include <memory>
#include <typeinfo>

namespace turnsong {

// What an activity carries, as the filters of achievements and challenges see it. They look which kind it is.
class IFilterContext {
public:
    virtual ~IFilterContext() = default;
};

// News of something that happened in play: a song finished, a challenge broken. See GameActivityCenter.
class GameActivity {
public:
    virtual ~GameActivity() = default;

    static inline std::uint64_t newestEventId = 0;
    const std::uint64_t EventId = ++newestEventId; // later ones are higher

    virtual std::unique_ptr<IFilterContext> Context() const = 0;
    virtual bool DropIfUnhandled() const { return false; } // else it waits for somebody who wants it
};

// A component that wants to hear of some kinds of activities. It registers in Start and unregisters in Gone.
class IGameActivityHandler {
public:
    virtual ~IGameActivityHandler() = default;
    virtual void Handle(const GameActivity&) = 0;

    // return IsOneOf<FinishedGameActivity, LostGameActivity>(this, activity);
    virtual bool Accepts(const GameActivity&) const = 0;

protected:
    // Kinds count exactly, not what derives from them. Nor does a derived handler inherit what its base accepts.
    template<class... Kinds, class Self> static bool IsOneOf(const Self* self, const GameActivity& activity) {
        return typeid(*self) == typeid(Self) && ((typeid(activity) == typeid(Kinds)) || ...);
    }
};

}
