#include "engine/base/service.h"
#include "engine/device/analytics.h"
#include "game/core/analytics_event_hub.h"
#include <gtest/gtest.h>

namespace turnsong {

// The names must not change, because the evaluation of the events depends on them.
TEST(AnalyticsEventHub, KeepsTheNamesOfItsEvents) {
    engine::Analytics analytics;
    const engine::Provide<engine::Analytics> provided(analytics);
    AnalyticsEventHub::NavigationEvents.OnClick("FreePlay");
    AnalyticsEventHub::ChallengeEvents.OnBrokeChallengeEndGame("c1", "a2");
    AnalyticsEventHub::FreePlayEvents.OnBotPlay("x");
    AnalyticsEventHub::BannerEvents.OnBannerClicked("");
    AnalyticsEventHub::GameEvents.OnLevelComplete("StoryMode_song_index_1", 16'777'217);
    std::string noted;
    for (const auto& event : analytics.events) noted += event.name + "\n";
    EXPECT_EQ(noted, "INavigationMenu:click:FreePlay\n"
                     "IChallengeEvent:OnBrokeChallenge:c1:a2:endGame\n"
                     "FreePlay:BotPlay::x\n"
                     "BannerAds:Click-\n"
                     "Complete:StoryMode_song_index_1\n");
    EXPECT_EQ(analytics.events.back().value, 16'777'217) << "exact, though a float can't hold it";
}

}
