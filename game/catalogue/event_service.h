#pragma once
#include "engine/base/asset.h"
#include "game/core/game_mode.h"
#include <memory>
#include <string>
#include <vector>

namespace turnsong {

struct EventWeekData {
    std::string weekId; // of a week of the catalogue
    std::string weekName;
    DifficultMode gameDifficultMode = DifficultMode::normal;

    FIELDS(EventWeekData, NoBase, weekId, weekName, gameDifficultMode)
};

// Weeks that are played as an event for a limited time.
class EventDataMaster : public Asset {
public:
    std::string eventId, eventName, eventDescription;
    std::vector<EventWeekData> eventWeeksData; // in the order of play
    std::string startTime, endTime;            // "2026-12-31T23:59:59Z"; the end is no longer part; empty: no limit

    FIELDS(EventDataMaster, Asset, eventId, eventName, eventDescription, eventWeeksData, startTime, endTime)
};

using EventPtr = std::shared_ptr<EventDataMaster>;

// Which week events of the current catalogue are active now, and the one that the player has chosen.
class EventService {
public:
    EventPtr selectedEvent; // stays after the event has ended

    std::vector<EventPtr> GetActiveEvents() const;
    EventPtr FindActiveEvent(const std::string& eventId) const;
    std::vector<std::string> GetActiveEventWeekIds() const;
    void SelectEvent(const std::string& eventId); // an unknown one changes nothing
};

}
