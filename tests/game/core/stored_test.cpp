#include "game/core/stored.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

using StoredValues = NewPlayer;

static int usualTickets = 3;
static constexpr Stored<int> Tickets{"tickets", &usualTickets};
static constexpr Stored<bool, GameMode, std::string> IsSeen{"seen_{}_{}"};
static constexpr StoredWriter SetSeen{IsSeen};
static constexpr Stored<std::string, int> Nickname{"nickname-{}-of-friend", "nobody"};
static constexpr Stored<Date> LastVisit{"last-visit"};

TEST_F(StoredValues, AreReadWrittenAndDeletedUnderTheirKeys) {
    EXPECT_EQ(Tickets(), 3);
    Tickets.Add(-1);
    usualTickets = 5;
    EXPECT_EQ(Tickets(), 2);
    Tickets.Delete();
    EXPECT_EQ(Tickets(), 5) << "the default is read when it is needed";

    SetSeen(GameMode::Food, "{}", 1);
    EXPECT_TRUE(IsSeen(GameMode::Food, "{}"));
    EXPECT_FALSE(IsSeen(GameMode::FreePlay, "{}"));
    EXPECT_EQ(settings.GetInt("seen_Food_{}"), 1);
    Nickname.Set(7, "Mai");
    EXPECT_EQ(Nickname(7) + Nickname(8), "Mainobody");
    EXPECT_EQ(settings.GetText("nickname-7-of-friend"), "Mai");

    LastVisit.Set(clock.UtcNow());
    EXPECT_EQ(LastVisit(), *ReadDate(settings.GetText("last-visit")));
    LastVisit.Set(Date());
    EXPECT_EQ(settings.GetText("last-visit", "none"), "");
}

TEST_F(StoredValues, RecogniseTheirKeysAndTypes) {
    EXPECT_TRUE(IsSeen.Fits("seen_Food_a", TypeCode::Int32));
    EXPECT_FALSE(IsSeen.Fits("seen_Food_a", TypeCode::String));
    EXPECT_TRUE(Nickname.Fits("nickname-7-of-friend", TypeCode::String));
    EXPECT_FALSE(Nickname.Fits("nickname-of-friend", TypeCode::String));
    EXPECT_FALSE(Tickets.Fits("tickets2", TypeCode::Int32));
}

}
