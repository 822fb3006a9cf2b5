#include "engine/draw/picture.h"
#include "game/progression/rewards/gacha.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

static std::vector<GachaRewardMaster> Prizes(std::initializer_list<float> weights) {
    std::vector<GachaRewardMaster> prizes;
    for (const float weight : weights) {
        GachaRewardMaster prize;
        prize.name = std::to_string(prizes.size() + 1);
        prize.reward = std::make_shared<RewardData>(prize.name, RewardType::GET_COIN, 1);
        prize.weight = weight;
        prizes.push_back(prize);
    }
    return prizes;
}

TEST(GachaDrawer, GivesEachPrizeItsShare) {
    const auto prizes = Prizes({1, 1, 2});
    const std::pair<float, const char*> places[] = {{0, "1"}, {25, "1"}, {25.1f, "2"}, {50, "2"}, {100, "3"}};
    for (const auto& [place, name] : places) EXPECT_EQ(GachaDrawer::PrizeAt(prizes, place).name, name) << place;
    EXPECT_EQ(GachaDrawer::PrizeAt(Prizes({0, 5}), 0.1f).name, "2");
    EXPECT_EQ(GachaDrawer::PrizeAt(prizes, 100.1f).name, "3"); // beyond 100 because of rounding errors
}

class Wheels : public NewPlayer {
protected:
    GachaPtr wheel = std::make_shared<GachaMaster>();
    Wheels() {
        wheel->name = "gacha/wheel";
        wheel->itemRequire = std::make_shared<ItemMaster>();
        wheel->listRewards = Prizes({1});
    }
};

TEST_F(Wheels, AreActiveBetweenTheirDates) {
    GachaMasterCollection all;
    all.listGachaMaster = {wheel, nullptr};
    struct Case {
        const char *start, *end;
        bool isRunning;
    };
    // It is 17:30:59 in the player's time zone, and 10:30:59 UTC.
    const Case cases[] = {{"", "", true},
                          {"2026-12-25T17:30:59", "", true},
                          {"2026-12-25T17:31:00", "", false},
                          {"", "2026-12-25T17:30:59", false},
                          {"2026-12-25T10:30:59Z", "2026-12-25T10:31:00Z", true},
                          {"2026-12-26", "", false},
                          {"2026-12-26", "2026-12-24", false},
                          {"", "tomorrow", false}};
    for (const Case& c : cases) {
        wheel->startTime = c.start;
        wheel->endTime = c.end;
        EXPECT_EQ(all.GetActiveGachas().size(), c.isRunning) << c.start << " to " << c.end;
    }
    EXPECT_TRUE(log.Has("gacha/wheel/endTime: \"tomorrow\" is no date"));
    EXPECT_TRUE(log.Has("gacha/wheel/endTime: isn't after startTime"));
}

TEST_F(Wheels, AreInvalidIfTheirPrizesHaveNoWeight) {
    EXPECT_TRUE(wheel->IsValid());
    wheel->listRewards = Prizes({0, 0});
    EXPECT_FALSE(wheel->IsValid());
    wheel->listRewards = Prizes({1});
    wheel->listRewards[0].reward->num = -1;
    EXPECT_FALSE(wheel->IsValid());
    EXPECT_TRUE(log.Has("gacha/wheel/listRewards: weigh nothing"));
}

}
