#include "game/modes/orientation/dtu_game_controller.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/gameplay/rules/lucky_item_manager.h"

namespace turnsong {

constexpr int receptorOrder = 106, lowerReceptorOrder = 105; // drawing order of the lower row's two layers: above notes
constexpr int pulses = 3;
constexpr float shortestPulse = 0.4f; // seconds: more than three flashes per second are harmful

// Lucky stars fall past both rows of receptors, so they can also be caught at the lower one, where the thumbs are.
void DTUGameController::HandleLinePress(const JudgementLine& line, Vec2 touch) {
    const int lane = GetLanePress(touch.x);
    const float below = rows[0].area->WorldPosition().y;
    if (lane >= 0 && LuckyItemManager::ins && LuckyItemManager::ins->HandleTouch({touch.x, below}, line.isRising))
        return PlayTouchAnim(line, lane);
    GameController::HandleLinePress(line, touch);
}

void DTUGameController::ChangeTapArea(const Template& original) {
    GameController::ChangeTapArea(original);
    rows[0].MoveTo(receptorOrder, lowerReceptorOrder);
}

// When the lower row appears, it pulses to show where to touch.
void DTUGameController::ShowTapAreas() {
    const bool isNew = !rows[0].area->IsActive();
    GameController::ShowTapAreas();
    if (!isNew) return;
    const float seconds = std::max(60.0f / float(musicController->bpm), shortestPulse);
    rows[0].Pulse(seconds, pulses);
    for (int i = 0; i < pulses; ++i) {
        const float start = seconds * float(i);
        Delayed(this, start, [this] { ForEachLane(&ReceptorRow::StartHold); });
        Delayed(this, start + seconds / 2, [this] { ForEachLane(&ReceptorRow::EndHold); });
    }
}

void DTUGameController::ForEachLane(void (ReceptorRow::*answer)(int)) {
    for (int lane = 0; lane < int(defaulBoxPos.size()); ++lane) (rows[0].*answer)(lane);
}

REGISTER(DTUGameController)

}
