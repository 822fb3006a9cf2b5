#include "engine/ui/rect_area.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/ui/layout.h"

namespace engine {

REGISTER(RectArea)
REGISTER(Canvas)

namespace {

// A faster Object::Get for types without subclasses, because it is called for every object in every frame.
template<class T> T* GetExact(const Object& object) {
    static const Type* const type = &T::ItsType();
    for (const auto& component : object.components)
        if (component->type == type && !component->IsGone()) return static_cast<T*>(component.get());
    return nullptr;
}

}

// ---- rectangles

Box RectangleOf(const Object& object) {
    if (const auto* area = GetExact<RectArea>(object)) return area->Local();
    if (const auto* canvas = GetExact<Canvas>(object)) return canvas->Local();
    return {};
}

Vec2 RectArea::Size() const {
    if (anchorMin == anchorMax || !object->parent) return sizeDelta;
    return RectangleOf(*object->parent).Size() * (anchorMax - anchorMin) + sizeDelta;
}

Box RectArea::Local() const {
    const Vec2 size = Size();
    return {-(size * pivot), size - size * pivot};
}

Box RectArea::World() const { return object->WorldMatrix().Bounds(Local()); }

void RectArea::SetSize(Vec2 size) { sizeDelta += size - Size(); }

void RectArea::Fill(Vec2 border) {
    anchorMin = {0, 0};
    anchorMax = {1, 1};
    sizeDelta = border * -2;
    anchoredPosition = (pivot - Vec2{0.5f, 0.5f}) * sizeDelta;
    isPlaced = false;
    Place();
}

void RectArea::Place() { PlaceIn(object->parent ? RectangleOf(*object->parent) : Box()); }

void RectArea::PlaceIn(const Box& parent) {
    const Vec2 anchor = parent.min + parent.Size() * (anchorMin + (anchorMax - anchorMin) * pivot);
    if (isPlaced && lastPosition != Vec2(object->position)) anchoredPosition = Vec2(object->position) - anchor;
    lastPosition = anchor + anchoredPosition;
    object->position = {lastPosition, object->position.z};
    const Vec2 size = parent.Size() * (anchorMax - anchorMin) + sizeDelta;
    local = {-(size * pivot), size - size * pivot};
    isPlaced = true;
}

void PlaceAll(Object& object, const Box& parent) {
    if (!object.IsActive() || object.IsGone()) return;
    RectArea* area = GetExact<RectArea>(object);
    if (Layout* layout = GetExact<Layout>(object)) layout->Arrange();
    if (area) area->PlaceIn(parent);
    const Box inner = area ? area->Placed() : Box();
    for (const auto& child : object.children) PlaceAll(*child, inner);
}

// ---- canvases

Vec2 Canvas::Size() const {
    const Vec2 screen = ScreenSize(), measure = CanvasSize();
    if (measure != CANVAS_SIZE) return screen / std::min(screen.x / measure.x, screen.y / measure.y);
    const float byWidth = std::log(screen.x / CANVAS_SIZE.x), byHeight = std::log(screen.y / CANVAS_SIZE.y);
    const bool isWide = screen.x * 16 > screen.y * 9; // then the canvas keeps its height, and gets wider
    return screen / std::exp(Lerp(byWidth, byHeight, isWide ? 1 : matchHeight));
}

Box Canvas::Local() const {
    const Vec2 size = Size();
    if (!isInSafeArea || !IsProvided<Renderer>()) return {size / -2, size / 2};
    const Box safe = The<Renderer>().SafeArea();
    const float unit = size.x / ScreenSize().x;
    return {safe.min * unit - size / 2, safe.max * unit - size / 2};
}

void Canvas::Place() {
    const bool isTop = !object->parent || !object->parent->GetAbove<Canvas>();
    if (!isTop) return; // placed with the canvas that it is on
    const Camera& camera = Camera::Of(object->layer);
    const Matrix view =
        (object->parent ? object->parent->WorldMatrix().Inverse() : Matrix()) * camera.object->WorldMatrix();
    const float unit = 2 * camera.HalfHeight() / Size().y;
    object->position = view * Vec3(0, 0, camera.isPerspective ? 1 : 0);
    object->rotation = {0, 0, std::atan2(view.x.y, view.x.x) * 180 / std::numbers::pi_v<float>};
    object->scale = {view.x.Length() * unit, view.y.Length() * unit, 1};
    const Box local = Local();
    if (Layout* layout = GetExact<Layout>(*object)) layout->Arrange();
    for (const auto& child : object->children) PlaceAll(*child, local);
}

void Canvas::Change(DrawState& state, Matrix&) {
    if (state.isOnCanvas) {
        state.orderOnCanvas += sortingOrder;
    } else {
        state.isOnCanvas = true;
        state.sortingOrder = sortingOrder;
    }
}

}
