// Plays the story as somebody does who has just got the game: from its first count-down to the last farewell.
#include "game/catalogue/level_controller.h"
#include "game/start/start.h"
#include "tests/support/guest/guest.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(Story, LeadsFromTheFirstCountDownToTheLastFarewell) {
    Guest guest;
    OpenSong(guest.app, "", DifficultMode::easy);
    const struct {
        const char* id;
        bool endsWeek;
    } songs[] = {{"tutorial", true},    {"slowboat", false},  {"quarter", false}, {"blowitout", true},
                 {"sideways", false},   {"sinking", false},   {"brighter", true}, {"counting", false},
                 {"nightshift", false}, {"fiveminutes", true}};
    for (const auto& [id, endsWeek] : songs) {
        SCOPED_TRACE(id);
        ASSERT_TRUE(guest.SingToResult());
        EXPECT_EQ(TheLevel().GetCurrentSong()->id, id);
        guest.Touch("next", 2);
        if (endsWeek) guest.Tap("on"); // of the panel that tells what was opened
    }
    EXPECT_TRUE(guest.ComesTo("ModeSelect5", 20)) << "to the menu, not " << guest.Scene();
    guest.SeeNoErrors();
}

}
