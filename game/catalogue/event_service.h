#pragma once
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"
#include "game/core/game_mode.h"

namespace turnsong {

class SongData;

enum class WeekEventType { REGULAR };
NAMED_VALUES(WeekEventType, REGULAR)

struct EventWeekData {
    std::string weekId; // refers to a week of the catalogue
    std::string weekName;
    DifficultMode gameDifficultMode = DifficultMode::normal;
    Rewards rewards; // for clearing the week

    FIELDS(EventWeekData, NoBase, weekId, weekName, gameDifficultMode, rewards)
};

// Weeks that are played as an event for a limited time.
class EventDataMaster : public TimedAsset {
public:
    std::string eventId, eventName, eventDescription;
    WeekEventType eventType = WeekEventType::REGULAR;
    std::vector<EventWeekData> eventWeeksData; // in the order of play

    bool IsValid(const SongData& catalogue) const; // false disables the event; the reason is logged

    FIELDS(EventDataMaster, TimedAsset, eventId, eventName, eventDescription, eventType, eventWeeksData)
};

// ---- older events: a catalogue can have one event, whose weeks unlock cosmetic items

enum class EventRewardType { MyCharacter, GirlFriend, OpponentCharacter, ArrowTheme };
NAMED_VALUES(EventRewardType, MyCharacter, GirlFriend, OpponentCharacter, ArrowTheme)

struct EventReward {
    int weekIndex = 0;
    EventRewardType rewardType = EventRewardType::MyCharacter;
    std::string rewardId, rewardName;
    std::shared_ptr<Picture> rewardIcon;
    int number = 1;

    bool IsReceived(const std::string& eventId) const;

    FIELDS(EventReward, NoBase, weekIndex, rewardType, rewardId, rewardName, rewardIcon, number)
};

struct EventWeekSetting {
    int index = 0; // the week's number in the event
    std::string weekName;
    DifficultMode hardMode = DifficultMode::easy;

    FIELDS(EventWeekSetting, NoBase, index, weekName, hardMode)
};

struct EventData {
    std::string eventId, eventName;
    std::vector<EventReward> listEventReward;
    std::vector<EventWeekSetting> listWeekSetting;

    std::vector<EventReward> GetRewardsOfWeek(int week) const;
    void ReceiveWeekRewards(int week) const; // marks them as received, and unlocks their items

    FIELDS(EventData, NoBase, eventId, eventName, listEventReward, listWeekSetting)
};

using EventPtr = CheckedPtr<EventDataMaster>;

// Finds the week events of the current catalogue that are active now, and remembers which one the player has selected.
class EventService {
public:
    EventPtr selectedEvent; // null if none was selected; stays set after the event has ended

    std::vector<EventPtr> GetActiveEvents() const;
    EventPtr FindActiveEvent(const std::string& eventId) const;
    EventPtr FindActiveEventByType(WeekEventType) const; // the first one, or null
    std::vector<std::string> GetActiveEventWeekIds() const;
    void SelectEvent(const std::string& eventId); // does nothing if there is no such active event

    static std::string GetEventScreenType(WeekEventType); // `screenType` of banners that open an event: "event_REGULAR"
};

}
