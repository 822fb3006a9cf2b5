#include "game/flow/boards/screens/leaderboard_item_controller.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/text_utils.h"

namespace turnsong {

void LeaderboardItemController::Show(const LeaderboardPlayer& player, int order) {
    const bool isOwn = player.IsMainPlayer();
    if (txtOrder) txtOrder->text = std::to_string(order);
    txtPlayerName->text = player.Name();
    textPlayerScore->text = TextUtils::FormatThousands(player.score);
    if (background) background->color = isOwn ? ownColor : otherColor;
    textPlayerScore->color = isOwn ? ownFigures : otherFigures;
    if (txtOrder) txtOrder->color = textPlayerScore->color;
    avatar->picture = TheLevel().songData->GetCharacterIcon(player.AvatarId());
    Switch(highlight, isOwn);
}

REGISTER(LeaderboardItemController)

}
