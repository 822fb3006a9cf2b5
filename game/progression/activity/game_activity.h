#pragma once
#include <cstdint>
#include <memory>
#include <typeinfo>

namespace turnsong {

// Base class for the data of an activity. The filters of achievements and challenges cast it to the type they expect.
class IFilterContext {
public:
    virtual ~IFilterContext() = default;
};

// Something that happened in the game, for example that the player has finished a song, or can't solve a challenge any
// more. See GameActivityCenter.
class GameActivity {
public:
    virtual ~GameActivity() = default;

    static inline std::uint64_t newestEventId = 0;
    const std::uint64_t EventId = ++newestEventId; // later ones are higher

    virtual std::unique_ptr<IFilterContext> Context() const = 0;
    virtual bool DropIfUnhandled() const { return false; } // if false, the activity waits for a handler
};

// A component that handles some kinds of activities. It registers in Start and unregisters in Gone.
class IGameActivityHandler {
public:
    virtual ~IGameActivityHandler() = default;
    virtual void Handle(const GameActivity&) = 0;

    // For example: return IsOneOf<FinishedGameActivity, LostGameActivity>(this, activity);
    virtual bool Accepts(const GameActivity&) const = 0;

protected:
    // Compares exact types: derived activities aren't accepted, and a handler derived from Self accepts nothing.
    template<class... Kinds, class Self> static bool IsOneOf(const Self* self, const GameActivity& activity) {
        return typeid(*self) == typeid(Self) && ((typeid(activity) == typeid(Kinds)) || ...);
    }
};

}
