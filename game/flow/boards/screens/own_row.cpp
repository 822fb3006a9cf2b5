#include "game/flow/boards/screens/own_row.h"
#include "engine/base/register.h"

namespace turnsong {

constexpr int ROWS_ABOVE = 2;      // rows that stay visible above the player's own after scrolling to it
constexpr float SCROLL_TIME = 0.5; // seconds

void OwnRow::OnScrollToMyPlayerIndex() {
    if (row >= 0) scroller->JumpTo(std::max(row - ROWS_ABOVE, 0), SCROLL_TIME);
}

void OwnRow::LateStep() {
    const bool isAway = row >= 0 && (row < scroller->FirstVisible() || row > scroller->LastVisible());
    if (copy->IsActive() == isAway) return;
    copy->SetActive(isAway);
    std::swap(scroller->overhang, otherOverhang); // no rows are visible below the list while the copy is there
    const float room = copy->Need<RectArea>().Size().y + scroller->spacing;
    auto& list = scroller->object->Need<RectArea>();
    list.sizeDelta.y += isAway ? -room : room;
    list.anchoredPosition.y += (isAway ? room : -room) * (1 - list.pivot.y);
    list.Place();
    scroller->SetOffset(scroller->Offset()); // keeps the offset within its limits, which have changed
}

REGISTER(OwnRow)

}
