#include "game/catalogue/event_service.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/catalogue/level_controller.h"
#include "game/core/content_fault.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/resource_families.h"
#include "game/core/stored.h"
#include <algorithm>

namespace turnsong {

REGISTER(EventWeekData)
REGISTER(EventDataMaster)
REGISTER(EventReward)
REGISTER(EventWeekSetting)
REGISTER(EventData)

constexpr Stored<bool, std::string, int> IsWeekRewardReceived{"{}_reward_{}"}; // by event and week

bool EventReward::IsReceived(const std::string& eventId) const { return IsWeekRewardReceived(eventId, weekIndex); }

std::vector<EventReward> EventData::GetRewardsOfWeek(int week) const {
    std::vector<EventReward> rewards;
    std::ranges::copy_if(listEventReward, std::back_inserter(rewards),
                         [week](const EventReward& reward) { return reward.weekIndex == week; });
    return rewards;
}

void EventData::ReceiveWeekRewards(int week) const {
    constexpr const char* prefixes[] = {ItemKind::SINGER, ItemKind::COMPANION, ItemKind::OPPONENT,
                                        ItemKind::NOTES}; // indexed by EventRewardType
    for (const EventReward& reward : GetRewardsOfWeek(week)) {
        const auto kind = std::size_t(reward.rewardType);
        IsWeekRewardReceived.Set(eventId, week, true);
        PlayerDataStore::SetResourceUnlocked(prefixes[kind < std::size(prefixes) ? kind : 0], reward.rewardId, 1);
    }
}

bool EventDataMaster::IsValid(const SongData& catalogue) const {
    if (eventWeeksData.empty()) {
        LogContentFault(*this, "eventWeeksData", "has no weeks, so this event is off");
        return false;
    }
    for (const EventWeekData& week : eventWeeksData) {
        const std::string field = "eventWeeksData/" + week.weekId;
        if (!AreValid(week.rewards, *this, field)) return false;
        const auto song = std::ranges::find(catalogue.listSong, week.weekId, &Song::weekId);
        const char* fault = song == catalogue.listSong.end()         ? "has no song, so this event is off"
                            : NameOf(week.gameDifficultMode).empty() ? "has an unknown difficulty, so this event is off"
                                                                     : nullptr;
        if (!fault) continue;
        LogContentFault(*this, field, fault);
        return false;
    }
    return true;
}

std::vector<EventPtr> EventService::GetActiveEvents() const {
    const Ref<LevelController> session = LevelController::ins;
    if (GameConfig::EVENT_SYSTEM_ENABLE == 0 || !session || !session->songData) return {};
    auto active = TimedAsset::Running(session->songData->eventDataMasters);
    std::erase_if(active, [&](const EventPtr& event) { return !event->IsValid(*session->songData); });
    return active;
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
    const std::string name = NameOf(type);
    return "event_" + (name.empty() ? std::to_string(int(type)) : name);
}

}
