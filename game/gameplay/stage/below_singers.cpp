#include "game/gameplay/stage/below_singers.h"
#include "engine/base/register.h"
#include "engine/draw/camera.h"
#include "engine/ui/rect_area.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

void BelowSingers::Enable() {
    RectArea* place = object->Get<RectArea>();
    if (place && !std::exchange(isKnown, true)) usualHeight = place->anchoredPosition.y;
    Step();
}

void BelowSingers::Step() {
    RectArea* place = object->Get<RectArea>();
    const Canvas* canvas = object->GetAbove<Canvas>();
    const MapData* stage = object->GetAbove<MapData>();
    if (!place || !canvas || !stage || !stage->myPlayer) return;
    const Object& singer = *stage->myPlayer->object;
    const Box view = Camera::Of(singer.layer).WorldView();
    const float height = canvas->Size().y, feet = (singer.WorldPosition().y - view.min.y) / view.Size().y * height;
    const float anchor = place->anchorMin.y * height, pivot = place->pivot.y;
    const float highest = feet - gap - anchor - place->sizeDelta.y * (1 - pivot);
    const float lowest = place->sizeDelta.y * pivot - anchor; // keeps the bubble on the screen in a very wide window
    place->anchoredPosition.y = std::max(std::min(usualHeight, highest), lowest);
}

REGISTER(BelowSingers)

}
