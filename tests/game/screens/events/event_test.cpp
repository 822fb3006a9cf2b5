#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/screens/events/event_controller.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

// An event of two weeks, one easy and one hard. The first week gives 40 coins.
class WeekEvent : public testing::Test {
protected:
    WeekEvent() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        PlayerDataStore::SetCoins(0);
        auto catalogue = std::make_shared<SongData>();
        for (const auto& [id, week] : {std::pair("a", "w1"), {"b", "w2"}, {"story", "w0"}}) {
            auto song = std::make_shared<Song>(id, "", id, "Mo", false, false, true, false);
            song->weekId = week;
            catalogue->listSong.push_back(song);
        }
        event->name = "events/ball";
        event->eventId = "ball";
        event->eventName = "The Ball";
        event->eventWeeksData.resize(2);
        event->eventWeeksData[0].weekId = "w1";
        event->eventWeeksData[0].gameDifficultMode = DifficultMode::easy;
        event->eventWeeksData[0].rewards = {std::make_shared<RewardData>("coins", RewardType::GET_COIN, 40)};
        event->eventWeeksData[1].weekId = "w2";
        event->eventWeeksData[1].gameDifficultMode = DifficultMode::hard;
        catalogue->eventDataMasters = {event};
        stage.app.resources.Add("SongData", catalogue);
        for (const char* scene : {"Game", "ModeSelect5"}) {
            auto empty = std::make_shared<Template>();
            empty->object = std::make_unique<Object>(scene);
            stage.app.resources.Add(std::string("scenes/") + scene, empty);
        }
        level = stage.game.root.AddNew("session")->Add<LevelController>();
    }
    bool Reaches(const char* scene) {
        return stage.RunUntil([&] { return stage.app.scenes.ActiveName() == scene; }, 5);
    }
    EventController& Open() {
        level->eventService.SelectEvent("ball");
        stage.Load("scenes/EventRegular");
        stage.Run(0.5);
        return *stage.Find<EventController>();
    }

    Stage stage;
    EventPtr event = std::make_shared<EventDataMaster>();
    LevelController* level = nullptr;
};

TEST_F(WeekEvent, HandsOutThePrizesOfAWeekBeforeTheNextOneBegins) {
    level->eventService.SelectEvent("ball");
    level->EnterEventMode();
    level->StartGame(GameMode::EventMode, "a", false);
    level->NextSong(); // the week is over

    EventController& screen = Open();
    EXPECT_EQ(screen.txtName->text, "THE BALL");
    screen.OnClickNext();
    EXPECT_EQ(PlayerDataStore::GetCoins(), 40);
    stage.Run(1);
    EXPECT_EQ(stage.app.scenes.ActiveName(), "EventRegular");

    screen.OnClickNext();
    EXPECT_TRUE(Reaches("Game"));
    EXPECT_EQ(level->GetCurrentSong()->id, "b");
    EXPECT_EQ(level->gameDifficultMode, DifficultMode::hard);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 40);
    Open();
    EXPECT_EQ(level->gameDifficultMode, DifficultMode::normal) << "the player's own choice is restored";
}

TEST_F(WeekEvent, HasRoomForAllRewardsOfAWeek) {
    auto& rewards = event->eventWeeksData[0].rewards;
    rewards.resize(5, rewards.front());
    Open();
    const auto& row = *stage.Find<WeekEventRewardRegularItemUI>();
    EXPECT_EQ(row.tRewardHolder->children.size(), 5);
    const Box card = row.object->Need<RectArea>().World();
    for (const auto& cell : row.tRewardHolder->children) {
        const Box box = cell->Need<RectArea>().World();
        EXPECT_TRUE(card.min.x < box.min.x && box.max.x < card.max.x && card.min.y < box.min.y && box.max.y < card.max.y);
    }
}

TEST_F(WeekEvent, RestartsAfterItsLastWeek) {
    level->eventService.SelectEvent("ball");
    level->EnterEventMode();
    LevelController::SetCurrentWeekUnlock(7); // stored when the event had more weeks
    PlayerDataStore::SetEventRewardReceived("ball", "w1", 1);
    Open().OnClickNext();
    EXPECT_TRUE(Reaches("Game"));
    EXPECT_EQ(level->GetCurrentSong()->id, "a");
}

TEST_F(WeekEvent, ToleratesUnknownEnumValues) {
    event->eventType = WeekEventType(5);
    EXPECT_EQ(level->eventService.GetActiveEvents().size(), 1);
    EXPECT_EQ(EventService::GetEventScreenType(event->eventType), "event_5");
    event->eventWeeksData[0].gameDifficultMode = DifficultMode(7);
    EXPECT_TRUE(level->eventService.GetActiveEvents().empty());
    EXPECT_TRUE(stage.Logged("events/ball/eventWeeksData/w1: has an unknown difficulty"));

    EventData older{.eventId = "old"};
    older.listEventReward.push_back({.rewardType = EventRewardType(7), .rewardId = "mo"});
    older.ReceiveWeekRewards(0);
    EXPECT_TRUE(PlayerDataStore::IsResourceUnlocked("", "mo"));
}

TEST_F(WeekEvent, IsOffWithoutWeeks) {
    event->eventWeeksData.clear();
    EXPECT_FALSE(level->eventService.FindActiveEvent("ball"));
    EXPECT_TRUE(stage.Logged("events/ball/eventWeeksData: has no weeks"));
}

TEST_F(WeekEvent, IsOffWhenAWeekHasNoSong) {
    EXPECT_TRUE(level->eventService.FindActiveEvent("ball"));
    event->eventWeeksData[1].weekId = "w3";
    EXPECT_FALSE(level->eventService.FindActiveEvent("ball"));
    EXPECT_TRUE(stage.Logged("events/ball/eventWeeksData/w3: has no song"));
}

}
