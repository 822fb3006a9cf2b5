#pragma once
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"
#include "game/core/game_mode.h"

namespace turnsong {

enum class WeekEventType { REGULAR };
NAMED_VALUES(WeekEventType, REGULAR)

struct EventWeekData {
    std::string weekId; // of a week of the catalogue
    std::string weekName;
    DifficultMode gameDifficultMode = DifficultMode::normal;
    Rewards rewards; // for clearing it

    FIELDS(EventWeekData, NoBase, weekId, weekName, gameDifficultMode, rewards)
};

// Weeks that are played as an event for a limited time.
class EventDataMaster : public TimedAsset {
public:
    std::string eventId, eventName, eventDescription;
    WeekEventType eventType = WeekEventType::REGULAR;
    std::vector<EventWeekData> eventWeeksData; // in the order of play

    FIELDS(EventDataMaster, TimedAsset, eventId, eventName, eventDescription, eventType, eventWeeksData)
};

using EventPtr = std::shared_ptr<EventDataMaster>;

// Which week events of the current catalogue are active now, and the one that the player has chosen.
class EventService {
public:
    EventPtr selectedEvent; // stays after the event has ended

    std::vector<EventPtr> GetActiveEvents() const;
    EventPtr FindActiveEvent(const std::string& eventId) const;
    EventPtr FindActiveEventByType(WeekEventType) const; // the first one
    std::vector<std::string> GetActiveEventWeekIds() const;
    void SelectEvent(const std::string& eventId); // an unknown one changes nothing

    static std::string GetEventScreenType(WeekEventType); // as banners name it: "event_REGULAR"
};

}
