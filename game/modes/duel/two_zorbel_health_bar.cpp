#include "game/modes/duel/two_zorbel_health_bar.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

void TwoZorbelHealthBar::Wake() {
    if (!TheLevel().isSelectPlayer1) return;
    std::swap(myIcon, opIcon);
    std::swap(myIconAnimate, opIconAnimate);
    std::swap(txtPlayerHealth, txtOpponentHealth);
    std::swap(txtPlayerScoreRatio, txtOpponentScoreRatio);
}

void TwoZorbelHealthBar::UpdateBar(const DuelScoreBoard& board) {
    const float first = board.FirstShare();
    ShowShare(TheLevel().isSelectPlayer1 ? first : 1 - first); // the lower player's share
    const std::string worth = Translate("Score x{0}");
    txtPlayerScoreRatio->text = Format(worth, board.firstPlayer.scoreRatio);
    txtOpponentScoreRatio->text = Format(worth, board.secondPlayer.scoreRatio);
    txtPlayerHealth->text = std::to_string(board.firstPlayer.Score());
    txtOpponentHealth->text = std::to_string(board.secondPlayer.Score());
    const auto& stage = TheRun().mapData;
    if (!stage || !myIcon || !opIcon) return;
    myIcon->isVisible = bool(stage->myPlayer);
    opIcon->isVisible = bool(stage->opPlayer);
    // Only a player who is far behind gets another face, so more than half counts as half.
    ShowSinger(stage->myPlayer.Get(), std::min(first, 0.5f), myIcon, myIconAnimate);
    ShowSinger(stage->opPlayer.Get(), std::min(1 - first, 0.5f), opIcon, opIconAnimate);
}

REGISTER(TwoZorbelHealthBar)

}
