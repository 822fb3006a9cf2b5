#pragma once
#include "engine/base/ease.h"
#include "engine/ui/scroll.h"
#include <map>
#include <optional>

namespace engine {

// A row of a list. It is a copy of a template, and is reused for other data while the list scrolls.
class ListCell : public Component {
    friend class ListView;
    int index = -1;       // index of the data that it shows
    Ref<Object> original; // the template that it is a copy of; it is only reused for rows with the same template

    FIELDS(ListCell, Component)
};

// A list of any length. Only the visible rows exist as objects.
class ListView : public ScrollView {
public:
    float spacing = 0;
    Signal<bool> onMoving; // it starts (true) or stops (false) moving

    // Shows `count` rows, each a copy of a template, with the template's length. `fill` gets a row and an index, and
    // shows the item with this index in the row, which may have shown another item before.
    //     list->Show(int(songs.size()), *row, {this, [this](Object& row, int i) { Write(row, songs[i]); }});
    using Fill = Callback<Object&, int>;
    void Show(int count, const Object& original, Fill fill, bool keepsPosition = false);
    void Show(int count, std::function<const Object&(int index)> originalOf, Fill fill, bool keepsPosition = false);

    void RefreshVisible();
    // Scrolls to a row. -1 means the first one, too.
    void JumpTo(int index, float seconds = 0, Ease = Ease::Linear, std::function<void()> onDone = nullptr);
    int FirstVisible() const; // -1 while it is empty
    int LastVisible() const;
    ListCell* CellAt(int index) const; // null if the row isn't visible

    FIELDS(ListView, ScrollView, spacing)

protected:
    void LateStep() override;

private:
    float Vec2::* Along() const { return isVertical ? &Vec2::y : &Vec2::x; }
    int RowAt(float offset) const;
    int LastAbove(float below) const; // the last visible row if the view was longer by `below` units
    float BeginOfRow(int index) const { return index > 0 ? ends[std::size_t(index) - 1] : 0; }
    void GoOnJumping(float seconds);
    void ShowRows();
    ListCell& TakeCell(const Object& original); // returns an unused copy of this template, or a new one
    void Place(const ListCell&) const;
    void Free(ListCell&);

    std::function<const Object&(int index)> originalOf;
    Fill fill;
    std::vector<float> ends; // where each row and its spacing end, from the start of the list
    std::map<int, Ref<ListCell>> seen;
    std::vector<Ref<ListCell>> free;
    struct Jump {
        Vec2 from, to;
        float time, seconds;
        Ease ease;
        Callback<> onDone;
    };
    std::optional<Jump> jump; // set while JumpTo scrolls
    Vec2 lastOffset;
    bool wasMoving = false;
};

}
