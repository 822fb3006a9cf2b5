#include "engine/ui/scroll.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"

namespace engine {

constexpr float SLOWING = 4;          // a released list slows down by a factor of e^-SLOWING each second
constexpr float SLOWEST = 20;         // canvas units a second; a slower list stops
constexpr float SPEED_MEMORY = 0.05f; // seconds; the last part of a drag, which sets the speed after letting go
constexpr float WHEEL_NOTCH = 120;    // canvas units for each notch of the mouse wheel

REGISTER(ScrollView)
REGISTER(ScrollBar)

Box ScrollView::View() const { return content->object->parent ? RectangleOf(*content->object->parent) : Box(); }

Vec2 ScrollView::Room() const {
    const Vec2 room = content->Size() - View().Size();
    return {std::max(0.0f, room.x), std::max(0.0f, room.y)};
}

Vec2 ScrollView::Offset() const {
    if (!content) return {};
    content->Place();
    const Box view = View(), box = content->Local();
    const Vec2 place = content->object->position;
    return {view.min.x - (place.x + box.min.x), place.y + box.max.y - view.max.y};
}

void ScrollView::SetOffset(Vec2 wanted) {
    if (!content) return;
    const Vec2 room = Room(), before = Offset();
    const Vec2 offset{isHorizontal ? std::clamp(wanted.x, 0.0f, room.x) : before.x,
                      isVertical ? std::clamp(wanted.y, 0.0f, room.y) : before.y};
    if (offset == before) return;
    content->anchoredPosition += Vec2{before.x - offset.x, offset.y - before.y};
    content->Place();
    onScroll.Invoke();
}

Vec2 ScrollView::Position() const {
    if (!content) return {};
    const Vec2 room = Room(), offset = Offset();
    return {room.x > 0 ? Clamp01(offset.x / room.x) : 0, room.y > 0 ? Clamp01(offset.y / room.y) : 0};
}

void ScrollView::SetPosition(Vec2 position) {
    if (content) SetOffset(Room() * position);
}

bool ScrollView::WantsDrag(Vec2 way) const {
    const bool isAcross = std::abs(way.x) > std::abs(way.y);
    return content && (isAcross ? isHorizontal && Room().x > 0 : isVertical && Room().y > 0);
}

void ScrollView::OnPress(const Touch&) {
    isHeld = true;
    speed = dragged = {};
}

void ScrollView::OnDrag(const Touch& touch) {
    const Vec2 way = ToLocal(touch.place) - ToLocal(touch.place - touch.moved);
    dragged += {-way.x, way.y};
}

// Until it rests, the content still moves by speed / SLOWING. So this adds the speed that moves it by WHEEL_NOTCH units
// for each notch.
void ScrollView::OnWheel(Vec2 notches) { speed += Vec2{notches.x, -notches.y} * (WHEEL_NOTCH * SLOWING); }

void ScrollView::OnRelease(const Touch&, bool) { isHeld = false; }

void ScrollView::Disable() {
    isHeld = false;
    speed = dragged = {};
}

// Scrolls back if the view has grown, and there would be an empty space after the content.
void ScrollView::FollowView() {
    if (!content) return;
    const Vec2 size = View().Size();
    if (std::exchange(viewSize, size) == size) return;
    const Vec2 offset = Offset(), room = Room();
    if (offset.x > room.x || offset.y > room.y) SetOffset(offset);
}

void ScrollView::Step() {
    FollowView();
    if (!IsMoving() && dragged == Vec2()) return;
    const float delta = float(object->game->clock.unscaledDelta);
    if (delta <= 0) return;
    if (isHeld || dragged != Vec2()) {
        const float share = std::min(1.0f, delta / SPEED_MEMORY);
        speed = Lerp(speed, dragged / delta, share);
        SetOffset(Offset() + std::exchange(dragged, {}));
        return;
    }
    const Vec2 before = Offset();
    SetOffset(before + speed * delta);
    speed = speed * std::exp(-SLOWING * delta);
    if (speed.Length() < SLOWEST || Offset() == before) speed = {};
}

bool ScrollView::Clips(Box& local) const {
    local = RectangleOf(*object);
    local.min.y -= overhang;
    return true;
}

// ---- bars

float ScrollBar::HandleShare() const {
    const float length = std::max(1.0f, RectangleOf(*object).Size().*Along());
    const float seen = view->View().Size().*Along() / std::max(1.0f, view->content->Size().*Along());
    return Clamp01(std::max(seen, shortestHandle / length));
}

void ScrollBar::LateStep() {
    if (!view || !view->content || !handle) return;
    handle->object->SetActive(view->Room().*Along() > 0);
    const float share = HandleShare(), begin = view->Position().*Along() * (1 - share);
    handle->anchorMin.*Along() = isVertical ? 1 - begin - share : begin;
    handle->anchorMax.*Along() = isVertical ? 1 - begin : begin + share;
    handle->sizeDelta.*Along() = handle->anchoredPosition.*Along() = 0;
}

// If the touch is beside the handle, moves the handle to the finger.
void ScrollBar::OnPress(const Touch& touch) {
    if (!view || !view->content || !handle) return;
    const Vec2 finger = ToLocal(touch.place);
    const Box bar = RectangleOf(*object);
    const Vec2 from{finger.x - bar.min.x, bar.max.y - finger.y};
    const float share = HandleShare(), at = from.*Along() / bar.Size().*Along(),
                begin = view->Position().*Along() * (1 - share);
    if (at >= begin && at <= begin + share) return;
    Vec2 position = view->Position();
    position.*Along() = Clamp01((at - share / 2) / std::max(0.01f, 1 - share));
    view->SetPosition(position);
}

void ScrollBar::OnDrag(const Touch& touch) {
    if (!view || !view->content || !handle) return;
    const Vec2 moved = ToLocal(touch.place) - ToLocal(touch.place - touch.moved), way{moved.x, -moved.y};
    Vec2 position = view->Position();
    position.*Along() += way.*Along() / (RectangleOf(*object).Size().*Along() * std::max(0.01f, 1 - HandleShare()));
    view->StopMoving();
    view->SetPosition({Clamp01(position.x), Clamp01(position.y)});
}

}
