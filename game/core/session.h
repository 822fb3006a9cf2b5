#pragma once
#include <string>
#include <vector>

namespace turnsong {

// What the player's stored data depends on: what is being played now. The level controller provides it:
//     Provide<Session> provided{*this};
class Session {
public:
    struct SongEntry {
        std::string id, weekId;
    };

    virtual ~Session() = default;
    virtual std::string EventId() const = 0;                // of the week event being played; else empty
    virtual std::vector<SongEntry> SongEntries() const = 0; // the current song list, in order
};

}
