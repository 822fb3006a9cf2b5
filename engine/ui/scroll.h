#pragma once
#include "engine/base/signal.h"
#include "engine/motion/ease.h"
#include "engine/ui/controls.h"
#include <map>
#include <optional>

namespace engine {

// Lets its content be dragged within the rectangle of the content's parent, and cuts off what hangs over.
class ScrollView : public TouchArea, public ScopeChanger {
public:
    Ref<RectArea> content;
    bool isVertical = true, isHorizontal = false;
    EventList onScroll;

    Vec2 Position() const; // 0 to 1, from the upper left
    void SetPosition(Vec2);
    Vec2 Offset() const;  // the same in canvas units
    void SetOffset(Vec2); // goes no further than there is something to see
    bool IsMoving() const { return isHeld || speed != Vec2(); }
    void StopMoving() { speed = {}; }

    void OnPress(const Touch&) override;
    void OnDrag(const Touch&) override;
    void OnRelease(const Touch&, bool isInside) override;
    bool WantsDrag(Vec2 way) const override;
    bool Clips(Box& local) const override;

    FIELDS(ScrollView, TouchArea, content, isVertical, isHorizontal, onScroll)

protected:
    void Step() override;
    void Disable() override;

private:
    Vec2 Room() const; // by how much the content is larger
    Box View() const;

    Vec2 speed, dragged; // units a second; units in this frame
    bool isHeld = false;
};

enum class LayoutKind { Column, Row, Grid };
NAMED_VALUES(LayoutKind, Column, Row, Grid)

// Places the active children of its rectangle one after another, from the upper left.
class Layout : public Component {
public:
    LayoutKind kind = LayoutKind::Column;
    float spacing = 0;
    Vec2 padding;
    Vec2 cell{100, 100};                 // of a grid
    TextAlign align = TextAlign::Center; // across the direction
    bool fitsSize = false;               // the rectangle grows to hold its children

    void Arrange(); // now; else before the next drawing

    FIELDS(Layout, Component, kind, spacing, padding, cell, align, fitsSize)

private:
    void ArrangeLine(const std::vector<RectArea*>& children);
    void ArrangeGrid(const std::vector<RectArea*>& children);
    void FitTo(float Vec2::* axis, float length);
};

// One row of a list, made from a template and used again for other data.
class ListCell : public Component {
public:
    std::string kind; // rows of one kind are exchanged for each other
    int index = -1;   // of the data it shows

    virtual void Refresh() {} // its data changed

    FIELDS(ListCell, Component, kind, index)
};

class ListView;

struct ListSource {
    virtual ~ListSource() = default;
    virtual int Count(ListView&) = 0;
    virtual float SizeOf(ListView&, int index) = 0;      // along the list, in canvas units
    virtual ListCell* CellFor(ListView&, int index) = 0; // filled; take it from list.TakeCell
};

// A list of any length that keeps only the rows that are seen.
class ListView : public ScrollView {
public:
    float spacing = 0;
    Signal<bool> onMoving; // it starts (true) or stops

    void SetSource(ListSource*); // which outlives the list, or takes itself out
    void Reload(bool keepsPosition = false);
    void RefreshVisible();
    ListCell* TakeCell(const ListCell& original); // a free one of its kind, or a new clone
    void JumpTo(int index, float seconds = 0, Ease = Ease::Linear,
                std::function<void()> onDone = nullptr); // -1 is the first
    int FirstVisible() const;                            // -1 while it is empty
    ListCell* CellAt(int index) const;                   // none while it isn't seen

    FIELDS(ListView, ScrollView, spacing)

protected:
    void LateStep() override;

private:
    float Vec2::* Along() const { return isVertical ? &Vec2::y : &Vec2::x; }
    int RowAt(float offset) const;
    void GoOnJumping(float seconds);
    void ShowRows();
    void Free(ListCell&);

    ListSource* source = nullptr;
    std::vector<float> ends; // of each row with its spacing, from the list's begin
    std::map<int, Ref<ListCell>> seen;
    std::vector<Ref<ListCell>> free;
    struct Jump {
        Vec2 from, to;
        float time, seconds;
        Ease ease;
        Callback<> onDone;
    };
    std::optional<Jump> jump; // while it is on its way
    Vec2 lastOffset;
    bool wasMoving = false;
};

}
