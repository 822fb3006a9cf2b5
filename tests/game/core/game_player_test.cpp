#include "engine/base/json.h"
#include "game/core/game_player.h"
#include "game/core/storage_registry.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

using GamePlayerTest = NewPlayer;

TEST_F(GamePlayerTest, IsTheLocalPlayerUntilAnotherOnesDataIsRead) {
    device.id = "phone 1";
    GamePlayer own;
    const std::string id = own.PlayerId();
    EXPECT_NE(id, device.id) << "other players see the id, so it isn't that of the device";
    EXPECT_EQ(own.Name(), "Anonymous");
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Nell");
    EXPECT_EQ(own.Name(), "Nell") << "a new name counts at once";
    EXPECT_EQ(WriteJson(own),
              R"({"name":"Anonymous","playerId":")" + id + R"(","gamePackageId":"turnsong","avatarId":""})");

    GamePlayer other;
    EXPECT_TRUE(other.IsMainPlayer());
    ReadJson(R"({"name": "Nell too", "playerId": ")" + ToUpper(id) + R"("})", other);
    EXPECT_FALSE(other.IsMainPlayer());
    EXPECT_EQ(other.Name(), "Nell too");
}

}
