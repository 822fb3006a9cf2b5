#pragma once
#include <string>
#include <vector>

namespace turnsong {

// The current event and song list. The keys of some stored values depend on them. LevelController provides this:
//     Provide<Session> provided{*this};
class Session {
public:
    struct SongEntry {
        std::string id, weekId;
    };

    virtual ~Session() = default;
    virtual std::string EventId() const = 0;                // id of the current event, or ""
    virtual std::vector<SongEntry> SongEntries() const = 0; // the current song list, in order
};

}
