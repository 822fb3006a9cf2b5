#pragma once
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"
#include "game/core/game_mode.h"

namespace turnsong {

class SongData;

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

    bool IsSound(const SongData& catalogue) const; // else it is off, and the log says why

    FIELDS(EventDataMaster, TimedAsset, eventId, eventName, eventDescription, eventType, eventWeeksData)
};

// ---- events of an older kind: things to wear that a catalogue gives for the weeks of one event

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
    int index = 0; // of the week
    std::string weekName;
    DifficultMode hardMode = DifficultMode::easy;

    FIELDS(EventWeekSetting, NoBase, index, weekName, hardMode)
};

struct EventData {
    std::string eventId, eventName;
    std::vector<EventReward> listEventReward;
    std::vector<EventWeekSetting> listWeekSetting;

    std::vector<EventReward> GetRewardsOfWeek(int week) const;
    void ReceiveWeekRewards(int week) const; // marks them, and unlocks what they name

    FIELDS(EventData, NoBase, eventId, eventName, listEventReward, listWeekSetting)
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
