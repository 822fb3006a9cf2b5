#pragma once
#include <string>
#include <vector>

namespace turnsong {

// The information about the current game that the player's stored data depends on. LevelController provides it:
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
