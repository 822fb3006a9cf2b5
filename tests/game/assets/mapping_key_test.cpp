#include "game/assets/mapping_key.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(MappingKey, MatchesNamesByIncludedAndExcludedWords) {
    const struct {
        const char *key, *notKey, *name;
        bool all, first;
    } cases[] = {
        {"idle", "", "BF Idle dance", true, true},   {"idle", " DANCE ", "BF Idle dance", false, false},
        {"left, up", "", "sing up", false, false},   {"left, up", "", "sing left", false, true},
        {"left, up", "", "UP and left", true, true}, {"left,,", "", "left", true, true},
        {"left", "up,", "left", false, false},       {"", "", "anything", true, true},
    };
    for (const auto& c : cases) {
        const MappingKey rule{.key = c.key, .notKey = c.notKey};
        EXPECT_EQ(rule.MatchesAll(c.name), c.all) << c.key << " / " << c.name;
        EXPECT_EQ(rule.MatchesFirst(c.name), c.first) << c.key << " / " << c.name;
    }
}

}
