#include "engine/ui/layout.h"
#include "engine/base/register.h"

namespace engine {

REGISTER(Layout)

namespace {

// Moves a rectangle so that its upper left corner is at this place in the parent's rectangle.
void PutAt(RectArea& area, Vec2 topLeft) {
    const Vec2 size = area.Size();
    const Vec2 place{topLeft.x + size.x * area.pivot.x, topLeft.y - size.y * (1 - area.pivot.y)};
    area.Place(); // first, so that the object's position matches anchoredPosition
    area.anchoredPosition += place - Vec2(area.object->position);
    area.Place();
}

}

void Layout::Arrange() {
    children.clear();
    for (const auto& child : object->children) {
        auto* area = child->IsActive() && !child->IsGone() ? child->Get<RectArea>() : nullptr;
        if (!area) continue;
        if (auto* inner = child->Get<Layout>(); inner && inner->fitsSize) inner->Arrange();
        children.push_back(area);
    }
    if (kind == LayoutKind::Grid) ArrangeGrid();
    else ArrangeLine();
}

// Returns the length that the children need, and shrinks them if it exceeds maxLength. Empty children get no spacing.
float Layout::LengthOf(float Vec2::* along) {
    float filled = 0, between = -spacing;
    for (const RectArea* child : children) {
        const float own = child->Size().*along;
        filled += own;
        if (own > 0) between += spacing;
    }
    between = 2 * padding.*along + std::max(0.0f, between);
    if (maxLength == 0 || filled + between < maxLength + 0.1f) return filled + between;

    for (RectArea* child : children) {
        Vec2 size = child->Size();
        size.*along *= (maxLength - between) / filled;
        child->SetSize(size);
    }
    return maxLength;
}

void Layout::ArrangeLine() {
    const bool isRow = kind == LayoutKind::Row;
    float Vec2::* along = isRow ? &Vec2::x : &Vec2::y;
    float Vec2::* across = isRow ? &Vec2::y : &Vec2::x;
    const float length = LengthOf(along);
    FitTo(along, length);

    const Box box = RectangleOf(*object);
    const float before = std::max(0.0f, box.Size().*along - length) * RoomBefore(alignAlong);
    Vec2 at{box.min.x + padding.x + (isRow ? before : 0), box.max.y - padding.y - (isRow ? 0 : before)};
    for (RectArea* child : children) {
        const Vec2 size = child->Size();
        const float room = (box.Size().*across - 2 * padding.*across - size.*across) * RoomBefore(align);
        PutAt(*child, isRow ? at - Vec2{0, room} : at + Vec2{room, 0});
        if (size.*along > 0) at += isRow ? Vec2{size.x + spacing, 0} : Vec2{0, -size.y - spacing};
    }
}

void Layout::ArrangeGrid() {
    const Vec2 step = cell + Vec2{spacing, spacing};
    const float width = RectangleOf(*object).Size().x - 2 * padding.x + spacing;
    const int columns = std::max(1, int(width / step.x + 0.001f)), count = int(children.size());
    const int rows = (count + columns - 1) / columns;
    const float height = 2 * padding.y + float(rows) * step.y - (rows ? spacing : 0);
    FitTo(&Vec2::y, height);

    const Box box = RectangleOf(*object);
    const float used = float(std::min(columns, count)) * step.x;
    const float above = std::max(0.0f, box.Size().y - height) * RoomBefore(alignAlong);
    const Vec2 begin{box.min.x + padding.x + (width - used) * RoomBefore(align), box.max.y - padding.y - above};
    for (int i = 0; i < count; ++i) {
        children[i]->SetSize(cell);
        PutAt(*children[i], begin + Vec2{float(i % columns) * step.x, -float(i / columns) * step.y});
    }
}

void Layout::FitTo(float Vec2::* axis, float length) {
    auto* area = fitsSize ? object->Get<RectArea>() : nullptr;
    if (!area) return;
    Vec2 size = area->Size();
    size.*axis = length;
    area->SetSize(size);
}

}
