#pragma once
#include <string>
#include <vector>

namespace turnsong {

// What is being played now, as far as the player's stored data depends on it. LevelController provides it:
//     Provide<Session> provided{*this};
class Session {
public:
    struct SongEntry {
        std::string id, weekId;
    };

    virtual ~Session() = default;
    virtual std::string EventId() const = 0;                // the current week event, or ""
    virtual std::vector<SongEntry> SongEntries() const = 0; // the current song list, in order
};

}
