#include "game/progression/record/play_activities.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(MatchRecorder, DescribesWhatWasPlayed) {
    auto record = std::make_shared<DuelMatchRecorder>("s7", 2, "w3", DifficultMode::hard);
    for (int lane : {2, 2, 0, 2}) record->AddLane(lane);
    record->SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(record->pressedLanes, std::vector({2, 0}));
    EXPECT_EQ(record->GetGameMode(), GameMode::TwoZorbel);
    EXPECT_EQ(record->weekId, "w3");
    EXPECT_TRUE(
        record->ToString().ends_with("difficulty hard, week 2, game mode TwoZorbel, clear week false, song id s7, "
                                     "pressed lane 2, try week false"));

    const LostGameActivity lost(record);
    const auto context = lost.Context();
    EXPECT_EQ(dynamic_cast<const MatchRecordContext&>(*context).Record, record);
    EXPECT_TRUE(lost.DropIfUnhandled());
    EXPECT_FALSE(FinishedGameActivity(record).DropIfUnhandled())
        << "a finished song is kept until the achievements can handle it";
}

}
