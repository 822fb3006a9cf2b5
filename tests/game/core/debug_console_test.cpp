#include "engine/base/log.h"
#include "game/core/debug_console.h"
#include "game/core/player_data_store.h"
#include <gtest/gtest.h>

namespace turnsong {

static std::string ran;

TEST(DebugConsole, RunsWhatIsTypedInDebugModeOnly) {
    Log log;
    Provide<Log> provided(log);
    DebugConsole console;
    console.AddCommand("plain", "", +[] { ran = "plain"; });
    console.AddCommand(
        "mixed", "of all kinds", +[](int i, float f, std::string s) { ran = Format("{} {} {}", i, f, s); });
    EXPECT_FALSE(console.Run("plain"));
    EXPECT_TRUE(console.Help().empty());

    PlayerDataStore::IsDebugMode = true;
    EXPECT_TRUE(console.Run("  plain "));
    EXPECT_EQ(ran, "plain");
    EXPECT_TRUE(console.Run("mixed -3 2.5 \"25/12/2026 08:30:00\""));
    EXPECT_EQ(ran, "-3 2.5 25/12/2026 08:30:00");
    ran.clear();
    for (const char* refused :
         {"", "unknown", "plain 1", "mixed 1 2", "mixed 1.5 2 x", "mixed 1 two x", "mixed 99999999999 2 x"})
        EXPECT_FALSE(console.Run(refused)) << refused;
    EXPECT_EQ(ran, "");
    PlayerDataStore::ResetFlags();
}

}
