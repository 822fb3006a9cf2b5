#include "game/catalogue/event_service.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include <algorithm>

namespace turnsong {

REGISTER(EventWeekData)
REGISTER(EventDataMaster)

namespace {

bool IsActive(const EventDataMaster& event, Date now) {
    const auto start = ReadDate(event.startTime), end = ReadDate(event.endTime);
    return (event.startTime.empty() || (start && *start <= now)) && (event.endTime.empty() || (end && *end > now));
}

}

std::vector<EventPtr> EventService::GetActiveEvents() const {
    const Ref<LevelController> session = LevelController::ins;
    if (GameConfig::EVENT_SYSTEM_ENABLE == 0 || !session || !session->songData) return {};
    const Clock& clock = The<Clock>();
    const Date now = GameClock::Now() - clock.LocalNow() + clock.UtcNow();
    std::vector<EventPtr> active;
    for (const EventPtr& event : session->songData->eventDataMasters)
        if (event && IsActive(*event, now)) active.push_back(event);
    return active;
}

EventPtr EventService::FindActiveEvent(const std::string& eventId) const {
    const auto active = GetActiveEvents();
    const auto found = std::ranges::find(active, eventId, &EventDataMaster::eventId);
    return found == active.end() ? nullptr : *found;
}

std::vector<std::string> EventService::GetActiveEventWeekIds() const {
    std::vector<std::string> weekIds;
    for (const EventPtr& event : GetActiveEvents())
        for (const EventWeekData& week : event->eventWeeksData) weekIds.push_back(week.weekId);
    return weekIds;
}

void EventService::SelectEvent(const std::string& eventId) {
    if (const EventPtr event = FindActiveEvent(eventId)) selectedEvent = event;
}

}
