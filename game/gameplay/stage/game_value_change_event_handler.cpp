#include "game/gameplay/stage/game_value_change_event_handler.h"
#include "engine/base/register.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

const GameValueChangeEventData* GameValueChangeEventHandler::BandOf(float value) const {
    for (const auto& band : listEvents)
        if (band.min <= value && value < band.max) return &band;
    return nullptr;
}

void GameValueChangeEventHandler::OnGameValueChange(float value) {
    const auto* before = BandOf(std::exchange(lastValue, value));
    const auto* now = BandOf(value);
    if (now && now != before) now->trigger.Invoke();
}

void GameAccuracyHandler::Start() {
    if (GameController::THIS) lastValue = GameController::THIS->GetAccuracy();
}

void GameHealthChangeEventHandler::Start() {
    const Ref<HealthBar> bar = GameController::THIS ? GameController::THIS->healthBar : nullptr;
    if (bar) lastValue = bar->currentHealth / bar->MAX_HEALTH;
}

REGISTER(GameValueChangeEventData)
REGISTER(GameValueChangeEventHandler)
REGISTER(GameAccuracyHandler)
REGISTER(GameHealthChangeEventHandler)

}
