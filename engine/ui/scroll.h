#pragma once
#include "engine/ui/controls.h"

namespace engine {

// Lets its content be dragged within the rectangle of the content's parent, and clips what extends beyond it.
class ScrollView : public TouchArea, public DrawStateChanger {
public:
    Ref<RectArea> content;
    bool isVertical = true, isHorizontal = false;
    // How far the content stays visible below the view's rectangle, in canvas units, for example up to the screen's
    // edge.
    float overhang = 0;
    EventList onScroll;

    Vec2 Position() const; // 0 to 1, from the upper left
    void SetPosition(Vec2);
    Vec2 Offset() const;  // how far it is scrolled, in canvas units
    void SetOffset(Vec2); // never scrolls past the content's edges
    bool IsMoving() const { return isHeld || speed != Vec2(); }
    void StopMoving() { speed = {}; }

    void OnPress(const Touch&) override;
    void OnDrag(const Touch&) override;
    void OnRelease(const Touch&, bool isInside) override;
    bool WantsDrag(Vec2 way) const override;
    void OnWheel(Vec2 notches) override;
    bool Clips(Box& local) const override;

    FIELDS(ScrollView, TouchArea, content, isVertical, isHorizontal, overhang, onScroll)

protected:
    void Step() override;
    void Disable() override;

private:
    friend class ScrollBar;
    Vec2 Room() const; // how much larger than the view the content is
    Box View() const;
    void FollowView();

    Vec2 viewSize;       // the view's size in the last frame
    Vec2 speed, dragged; // canvas units a second, and by how many a finger has moved the content in this frame
    bool isHeld = false;
};

// Shows which part of a scroll view's content is visible, and scrolls it. The handle hides while all of it is visible.
class ScrollBar : public TouchArea {
public:
    Ref<ScrollView> view;
    Ref<RectArea> handle;
    bool isVertical = true;
    float shortestHandle = 48; // canvas units

    void OnPress(const Touch&) override;
    void OnDrag(const Touch&) override;
    bool WantsDrag(Vec2 way) const override { return (std::abs(way.x) >= std::abs(way.y)) != isVertical; }

    FIELDS(ScrollBar, TouchArea, view, handle, isVertical, shortestHandle)

protected:
    void LateStep() override;

private:
    float Vec2::* Along() const { return isVertical ? &Vec2::y : &Vec2::x; }
    float HandleShare() const;
};

}
