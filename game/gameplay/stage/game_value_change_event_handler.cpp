#include "game/gameplay/stage/game_value_change_event_handler.h"
#include "engine/base/register.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

const GameValueChangeEventData* GameValueChangeEventHandler::BandOf(float value) const {
    for (const auto& band : listEvents)
        if (band.min <= value && value < band.max) return &band;
    return nullptr;
}

void GameValueChangeEventHandler::OnGameValueChange(float value) {
    lastValue = value;
    TriggerEvent();
}

void GameValueChangeEventHandler::TriggerEvent() {
    if (const auto* band = BandOf(lastValue)) band->trigger.Invoke();
}

void GameValueChangeEventHandler::TriggerOnEntering(float value) {
    const auto* before = BandOf(std::exchange(lastValue, value));
    const auto* now = BandOf(value);
    if (now && now != before) now->trigger.Invoke();
}

void GameAccuracyHandler::Start() {
    if (const MapData* stage = object->GetAbove<MapData>()) lastValue = stage->accuracy;
}

void GameHealthChangeEventHandler::Start() {
    if (const MapData* stage = object->GetAbove<MapData>()) lastValue = stage->healthShare;
}

REGISTER(GameValueChangeEventData)
REGISTER(GameValueChangeEventHandler)
REGISTER(GameAccuracyHandler)
REGISTER(GameHealthChangeEventHandler)

}
