#include "engine/ui/list_view.h"
#include "screen.h"

using namespace engine;

namespace {

// A list of rows, each 100 units high, that show their index.
class List : public Screen {
protected:
    List() {
        content->anchorMin = {0, 1};
        content->anchorMax = {1, 1};
        content->pivot = {0.5f, 1};
        content->sizeDelta = {0, 0};
        list->content = content;
        original.Add<RectArea>()->sizeDelta.y = 100;
        original.Add<Label>();
        original.Add<Button>();
        Show(1000);
        Frame();
    }
    void Show(int count, bool keepsPosition = false) {
        const auto write = [](Object& row, int i) { row.Get<Label>()->text = std::to_string(i); };
        list->Show(count, original, {ForEver(), write}, keepsPosition);
    }
    std::string Shown() { // texts of the existing rows, from top to bottom
        std::string all;
        for (int i = 0; i < 1000; ++i)
            if (const ListCell* cell = list->CellAt(i)) all += cell->object->Get<Label>()->text + " ";
        return all;
    }

    Object original{"row"};
    ListView* list = Put<ListView>(canvas, {}, {400, 350});
    RectArea* content = list->object->AddNew("content")->Add<RectArea>();
};

}

TEST_F(List, CreatesOnlyVisibleRows) {
    EXPECT_EQ(Shown(), "0 1 2 3 ");
    ExpectNear(canvas.ToLocal(list->CellAt(1)->object->WorldPosition()), {0, 25});
    list->JumpTo(500);
    EXPECT_EQ(Shown(), "500 501 502 503 ");
    EXPECT_EQ(list->FirstVisible(), 500);
    list->JumpTo(999);
    EXPECT_EQ(Shown(), "996 997 998 999 "); // no further than the end
    EXPECT_EQ(list->Position(), (Vec2{0, 1}));
    list->JumpTo(-1);
    EXPECT_EQ(Shown(), "0 1 2 3 ");
    EXPECT_EQ(content->object->children.size(), 4u);
}

TEST_F(List, ReloadsFromTheTopOrAtItsPosition) {
    list->JumpTo(20);
    Show(22, true);
    EXPECT_EQ(Shown(), "18 19 20 21 ");
    Show(22);
    EXPECT_EQ(Shown(), "0 1 2 3 ");
    Show(0);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(list->FirstVisible(), -1);
    list->JumpTo(3);
}

TEST_F(List, LeavesNoGapBelowItsLastRowWhenItGrows) {
    const auto resize = [&](float height) {
        list->object->Get<RectArea>()->sizeDelta.y = height;
        Frame(), Frame();
    };
    list->JumpTo(999);
    resize(600);
    EXPECT_EQ(Shown(), "994 995 996 997 998 999 ");
    list->JumpTo(20);
    resize(300);
    resize(350);
    EXPECT_EQ(Shown(), "20 21 22 23 ") << "elsewhere it keeps its position";
}

TEST_F(List, CanBeRefilledWhileItScrolls) {
    bool isLong = false;
    list->onScroll.Add(ForEver(), [&] {
        if (std::exchange(isLong, false)) Show(2);
    });
    for (const float seconds : {0.0f, 0.1f}) {
        Show(1000);
        isLong = true;
        list->JumpTo(500, seconds);
        for (int i = 0; i < 10; ++i) Frame();
        EXPECT_EQ(Shown(), "0 1 ");
    }
}

TEST_F(List, CanBeDraggedByAFingerThatBeginsOnAButton) {
    Counter clicks(list->CellAt(1)->object->Get<Button>()->onClick);
    std::vector<bool> notices;
    list->onMoving.Add(ForEver(), [&](bool isMoving) { notices.push_back(isMoving); });
    Press({0, 25});
    Move({0, 28}); // not far enough to be a drag
    Release();
    EXPECT_EQ(clicks.count, 1);
    EXPECT_TRUE(notices.empty());

    Press({0, 25});
    for (int y = 45; y <= 225; y += 20) Move({0, float(y)});
    EXPECT_EQ(list->Offset(), (Vec2{0, 200}));
    Release();
    EXPECT_EQ(clicks.count, 1);
    EXPECT_EQ(notices, (std::vector{true}));
    for (int i = 0; i < 200; ++i) Frame();
    EXPECT_GT(list->Offset().y, 210); // it keeps moving for a while
    EXPECT_EQ(notices, (std::vector{true, false}));

    bool isDone = false;
    list->JumpTo(10, 1, Ease::Linear, [&] { isDone = true; });
    for (int i = 0; i < 25; ++i) Frame();
    EXPECT_GT(list->Offset().y, 300);
    EXPECT_FALSE(isDone);
    for (int i = 0; i < 30; ++i) Frame();
    EXPECT_TRUE(isDone);
    EXPECT_EQ(list->FirstVisible(), 10);
}

TEST_F(List, FillsRowsOfSeveralTemplates) {
    Object song{"song"}, advert{"advert"};
    for (Object* original : {&song, &advert}) {
        original->Add<RectArea>()->sizeDelta.y = original == &song ? 100 : 50;
        original->Add<Label>();
        original->Add<Button>();
    }
    std::string clicked, unit = "a";
    list->Show(300, [&](int i) -> const Object& { return i % 3 == 2 ? advert : song; },
               {ForEver(), [&](Object& row, int i) {
                    EXPECT_EQ(row.name, i % 3 == 2 ? "advert(Clone)" : "song(Clone)");
                    row.Get<Label>()->text = unit + std::to_string(i);
                    row.Get<Button>()->onClick.Set(list, [&, i] { clicked += std::to_string(i) + " "; });
                }});
    EXPECT_EQ(Shown(), "a0 a1 a2 a3 ");
    EXPECT_EQ(list->LastVisible(), 3);
    list->JumpTo(150);
    list->JumpTo(0);
    unit = "b";
    list->RefreshVisible();
    EXPECT_EQ(Shown(), "b0 b1 b2 b3 ");
    EXPECT_LE(content->object->children.size(), 10u);
    Tap({0, 100});
    EXPECT_EQ(clicked, "0 ") << "the row's current index, not an earlier one";
}

TEST_F(List, ShowsRowsBelowItsEdgeWithinItsOverhang) {
    Object song{"song"};
    song.Add<RectArea>()->sizeDelta.y = 100;
    song.Add<Label>();
    list->overhang = 90;
    list->Show(20, song, {ForEver(), [](Object& row, int i) { row.Get<Label>()->text = std::to_string(i); }});
    EXPECT_EQ(Shown(), "0 1 2 3 4 ");
    EXPECT_EQ(list->LastVisible(), 3);
    list->SetPosition({0, 1});
    Frame();
    EXPECT_EQ(Shown(), "16 17 18 19 ") << "at the end, the last row stops above the edge";
}

TEST_F(List, IsMovedByTheMouseWheelAndTheScrollBar) {
    auto* bar = Put<ScrollBar>(canvas, {210, 0}, {20, 350});
    bar->view = list;
    bar->handle = bar->object->AddNew("handle")->Add<RectArea>();
    bar->handle->anchorMin.x = 0;
    bar->handle->anchorMax.x = 1;
    input.TurnWheel(ToPixels({0, 0}), {0, -1});
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_NEAR(list->Offset().y, 115, 10);
    input.TurnWheel(ToPixels({0, 500}), {0, -1}); // the pointer isn't over the list
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_NEAR(list->Offset().y, 115, 10);

    Press({210, -170}); // the handle jumps to the finger
    EXPECT_EQ(list->Position(), (Vec2{0, 1}));
    Move({210, 400});
    EXPECT_EQ(list->Position(), Vec2());
    Release();
    Show(2);
    Frame();
    EXPECT_FALSE(bar->handle->object->IsActive());
}

TEST_F(List, ClippedPartsAreNeitherVisibleNorTouchable) {
    for (int i = 0; i < 4; ++i) list->CellAt(i)->object->Add<Image>();
    EXPECT_EQ(Seen({150, -170}), WHITE);
    EXPECT_EQ(Seen({150, -180}), BLACK);
    EXPECT_TRUE(FindTouchArea(ToPixels({150, -170})));
    EXPECT_FALSE(FindTouchArea(ToPixels({150, -180})));
}
