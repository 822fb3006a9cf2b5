#include "game/catalogue/event_service.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include <algorithm>

namespace turnsong {

REGISTER(EventWeekData)
REGISTER(EventDataMaster)

std::vector<EventPtr> EventService::GetActiveEvents() const {
    const Ref<LevelController> session = LevelController::ins;
    if (GameConfig::EVENT_SYSTEM_ENABLE == 0 || !session || !session->songData) return {};
    return TimedAsset::Running(session->songData->eventDataMasters);
}

EventPtr EventService::FindActiveEvent(const std::string& eventId) const {
    const auto active = GetActiveEvents();
    const auto found = std::ranges::find(active, eventId, &EventDataMaster::eventId);
    return found == active.end() ? nullptr : *found;
}

EventPtr EventService::FindActiveEventByType(WeekEventType type) const {
    const auto active = GetActiveEvents();
    const auto found = std::ranges::find(active, type, &EventDataMaster::eventType);
    return found == active.end() ? nullptr : *found;
}

std::vector<std::string> EventService::GetActiveEventWeekIds() const {
    std::vector<std::string> weekIds;
    for (const EventPtr& event : GetActiveEvents())
        for (const EventWeekData& week : event->eventWeeksData) weekIds.push_back(week.weekId);
    return weekIds;
}

void EventService::SelectEvent(const std::string& eventId) {
    const EventPtr event = FindActiveEvent(eventId);
    if (event && event->eventType == WeekEventType::REGULAR) selectedEvent = event;
}

std::string EventService::GetEventScreenType(WeekEventType type) {
    return "event_" + std::string(NamesOf(type)[std::size_t(type)]);
}

}
