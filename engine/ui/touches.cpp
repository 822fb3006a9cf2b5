#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include "engine/ui/controls.h"
#include <tuple>

namespace engine {

constexpr float DRAG_BEGINS = 0.02f; // share of the screen's width; a finger that moves less is still pressing

// For MistapGuard: a second tap doesn't click if something new has just appeared under the thumb.
constexpr float THUMB = 0.1f;         // share of the screen's width; a second tap farther from the first isn't affected
constexpr double THUMB_STAYS = 1;     // seconds after the first tap; anything that appears later is ignored
constexpr double TIME_TO_LOOK = 0.35; // seconds after something new has appeared, in which a second tap doesn't click

REGISTER(TouchArea)

Vec2 TouchArea::ToLocal(Vec2 screen) const { return object->ToLocal(Camera::Of(object->layer).ToWorld(screen)); }

// An object that is scaled to zero can't be touched, although its inverse matrix still gives a position in it.
static bool HasSize(const Matrix& world) { return Vec2(world.x) != Vec2() && Vec2(world.y) != Vec2(); }

// The pressed area always counts as being under the finger, because it may have shrunk away from it.
static TouchArea* FindTopmost(Vec2 screen, const TouchArea* pressed) {
    struct Found {
        TouchArea* area = nullptr;
        int camera = -1; // later cameras draw over earlier ones
        DrawOrder place;
    } top;
    int index = 0;
    const auto cameras = Camera::All();
    const auto clips =
        WalkDrawStates(The<Game>().root, [&](Object& object, const Matrix& world, const DrawState& state) {
            ++index;
            if (!HasSize(world)) return;
            for (const auto& component : object.components) {
                if (!component->IsOn() || !component->type->Is(TouchArea::ItsType())) continue;
                auto* area = static_cast<TouchArea*>(component.get());
                if (!area->isTakingTouches) continue;
                int camera = int(cameras.size()) - 1;
                while (camera >= 0 && !cameras[std::size_t(camera)]->Sees(object.layer)) --camera;
                if (camera < 0) continue;
                const Vec3 place = cameras[std::size_t(camera)]->ToWorld(screen);
                const bool isThere = area == pressed || RectangleOf(object).Contains(world.Inverse() * place);
                if (!isThere || (state.clip && !state.clip->Contains(place))) continue;
                const Found found{area, camera, {state, 0, index}};
                if (std::tie(top.camera, top.place) <= std::tie(found.camera, found.place)) top = found;
            }
        });
    return top.area;
}

TouchArea* FindTouchArea(Vec2 screen) { return FindTopmost(screen, nullptr); }

namespace {

// Prevents clicks by mistake. If something new appears where the player has just tapped, a second tap that follows too
// soon to be meant for it doesn't click. It can still drag.
class MistapGuard : public Component {
public:
    void Tap(const Touch& touch, const TouchArea& area) {
        place = touch.place;
        tappedAt = Now();
        tapped = under = &area;
    }
    void Look() {
        if (Now() > tappedAt + THUMB_STAYS) return;
        const Ref<TouchArea> area = FindTouchArea(place);
        if (std::exchange(under, area) != area) changedAt = Now();
    }
    void Press(const Touch& touch, const TouchArea& area) {
        const bool isSecond = tapped != &area && (touch.place - place).Length() < THUMB * ScreenSize().x;
        if (isSecond && Now() < changedAt + TIME_TO_LOOK) mistap = touch.finger;
        else if (mistap == touch.finger) mistap.reset();
    }
    bool IsMistap(const Touch& touch) const { return mistap == touch.finger; }

private:
    double Now() const { return object->game->clock.unscaled; }

    Vec2 place;
    double tappedAt = -THUMB_STAYS, changedAt = -TIME_TO_LOOK;
    Ref<TouchArea> tapped, under;
    std::optional<int> mistap; // the finger whose last press must not click

    FIELDS(MistapGuard, Component)
};

bool IsInside(const TouchArea& area, Vec2 screen) { return RectangleOf(*area.object).Contains(area.ToLocal(screen)); }

// True if something now covers the pressed area, for example a panel that another finger has opened.
bool IsCovered(const TouchArea& pressed, Vec2 screen) {
    const TouchArea* top = FindTopmost(screen, &pressed);
    for (const Object* at = top ? top->object : pressed.object; at; at = at->parent)
        if (at == pressed.object) return false;
    return true;
}

// Returns the area that gets a moving touch. When the finger has just moved far enough to be dragging, that can be an
// area around the pressed one.
TouchArea* FindDragged(TouchArea& pressed, const Touch& touch) {
    const Vec2 way = touch.place - touch.start;
    const float beginning = DRAG_BEGINS * ScreenSize().x;
    if (way.Length() <= beginning || (way - touch.moved).Length() > beginning) return &pressed;
    for (const Object* at = pressed.object; at; at = at->parent)
        for (TouchArea* area : at->GetAll<TouchArea>())
            if (area->IsOn() && area->WantsDrag(way)) return area;
    return &pressed;
}

void Dispatch(Game& game, MistapGuard& guard, Touch& touch) {
    if (touch.IsOfLaneKey()) return;
    if (touch.phase == TouchPhase::Began) {
        TouchArea* area = FindTouchArea(touch.place);
        if (!area) return;
        touch.taker.thingId = area->thingId;
        guard.Press(touch, *area);
        return game.Guard(*area, [&] { area->OnPress(touch); });
    }
    auto* area = static_cast<TouchArea*>(touch.taker.thingId.Find());
    if (!area || !area->IsOn()) return;
    if (touch.phase == TouchPhase::Moved) {
        TouchArea* dragged = FindDragged(*area, touch);
        if (dragged != area) {
            touch.taker.thingId = dragged->thingId;
            game.Guard(*area, [&] { area->OnRelease(touch, false); });
            game.Guard(*dragged, [&] { dragged->OnPress(touch); });
        }
        game.Guard(*dragged, [&] { dragged->OnDrag(touch); });
    } else if (touch.IsOver()) {
        const bool isInside = touch.phase == TouchPhase::Ended && IsInside(*area, touch.place) &&
                              !IsCovered(*area, touch.place) && !guard.IsMistap(touch);
        if (isInside) guard.Tap(touch, *area);
        game.Guard(*area, [&] { area->OnRelease(touch, isInside); });
    }
}

// Passes the wheel to the innermost list under the pointer that scrolls in this direction; otherwise to one that only
// scrolls sideways.
void DispatchWheel(Game& game, const Input& input) {
    if (input.wheel == Vec2()) return;
    const TouchArea* under = FindTouchArea(input.wheelPlace);
    for (const Vec2 notches : {input.wheel, Vec2{-input.wheel.y, input.wheel.x}})
        for (const Object* at = under ? under->object : nullptr; at; at = at->parent)
            for (TouchArea* area : at->GetAll<TouchArea>())
                if (area->IsOn() && area->WantsDrag(notches)) return game.Guard(*area, [&] { area->OnWheel(notches); });
}

REGISTER(MistapGuard)

}

void DispatchTouches() {
    Input& input = The<Input>();
    Game& game = The<Game>();
    MistapGuard& guard = *game.root.GetOrAdd<MistapGuard>();
    guard.Look();
    for (Touch& touch : input.touches) Dispatch(game, guard, touch);
    DispatchWheel(game, input);
    input.DispatchBack();
}

}
