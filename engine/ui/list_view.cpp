#include "engine/ui/list_view.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"

namespace engine {

REGISTER(ListCell)
REGISTER(ListView)

void ListView::Show(int count, const Object& original, Fill fill, bool keepsPosition) {
    Show(count, [row = Ref<Object>(&original)](int) -> const Object& { return *row; }, std::move(fill), keepsPosition);
}

void ListView::Show(int count, std::function<const Object&(int)> originalOf, Fill fill, bool keepsPosition) {
    jump.reset();
    StopMoving();
    for (const auto& [index, cell] : std::exchange(seen, {}))
        if (cell) Free(*cell);
    ends.clear();
    if (!content) return;
    float end = 0;
    for (int i = 0; i < count; ++i) ends.push_back(end += originalOf(i).Need<RectArea>().Size().*Along() + spacing);
    this->originalOf = std::move(originalOf);
    this->fill = std::move(fill);
    const Vec2 offset = Offset();
    Vec2 size = content->Size();
    size.*Along() = ends.empty() ? 0 : end - spacing;
    content->SetSize(size);
    content->Place();
    SetOffset(keepsPosition ? offset : Vec2());
    ShowRows();
}

void ListView::RefreshVisible() {
    const auto now = seen;
    for (const auto& [index, cell] : now)
        if (cell) fill(*cell->object, index);
}

ListCell& ListView::TakeCell(const Object& original) {
    const auto found =
        std::ranges::find_if(free, [&](const Ref<ListCell>& cell) { return cell && cell->original == &original; });
    if (found != free.end()) {
        ListCell* cell = found->Get();
        free.erase(found);
        cell->object->SetActive(true);
        return *cell;
    }
    Object* made = Instantiate(original, content->object);
    made->SetActive(true);
    auto* cell = made->GetOrAdd<ListCell>();
    cell->original = &original;
    return *cell;
}

void ListView::Free(ListCell& cell) {
    cell.object->SetActive(false);
    free.push_back(&cell);
}

int ListView::RowAt(float offset) const {
    const auto row = std::ranges::upper_bound(ends, offset + 0.01f);
    return std::min(int(row - ends.begin()), int(ends.size()) - 1);
}

int ListView::FirstVisible() const { return ends.empty() ? -1 : RowAt(Offset().*Along()); }

int ListView::LastVisible() const { return LastAbove(0); }

int ListView::LastAbove(float below) const {
    if (ends.empty()) return -1;
    return RowAt(Offset().*Along() + RectangleOf(*content->object->parent).Size().*Along() + below - 0.02f);
}

ListCell* ListView::CellAt(int index) const {
    const auto found = seen.find(index);
    return found == seen.end() ? nullptr : found->second.Get();
}

void ListView::JumpTo(int index, float seconds, Ease ease, std::function<void()> onDone) {
    if (ends.empty()) return;
    index = std::clamp(index, 0, int(ends.size()) - 1);
    StopMoving();
    Vec2 to;
    to.*Along() = BeginOfRow(index);
    jump = Jump{Offset(), to, 0, seconds, ease, {this, std::move(onDone)}};
    if (seconds <= 0) GoOnJumping(0);
}

void ListView::GoOnJumping(float delta) {
    jump->time += delta;
    const Jump now = *jump; // a copy: a listener to the scrolling may end the jump, or begin another one
    const bool isThere = now.time >= now.seconds;
    if (isThere) jump.reset();
    SetOffset(isThere ? now.to : Lerp(now.from, now.to, Eased(now.ease, now.time / now.seconds)));
    if (!isThere) return;
    ShowRows();
    now.onDone();
}

void ListView::LateStep() {
    if (IsMoving()) jump.reset(); // a finger stops the jump
    if (jump) GoOnJumping(float(object->game->clock.unscaledDelta));
    const Vec2 offset = Offset();
    const bool isMoving = IsMoving() || jump || offset != lastOffset;
    lastOffset = offset;
    ShowRows();
    if (isMoving != std::exchange(wasMoving, isMoving)) onMoving.Invoke(isMoving);
}

// Takes cells for the rows that have become visible, and frees the cells of hidden rows.
void ListView::ShowRows() {
    if (!content) return;
    const int first = std::max(0, FirstVisible()), last = LastAbove(overhang);
    for (auto row = seen.begin(); row != seen.end();) {
        const bool isSeen = row->first >= first && row->first <= last && row->second;
        if (!isSeen && row->second) Free(*row->second);
        row = isSeen ? std::next(row) : seen.erase(row);
    }
    for (int i = first; i <= last; ++i) {
        if (seen.contains(i)) continue;
        ListCell& cell = TakeCell(originalOf(i));
        fill(*cell.object, i);
        cell.index = i;
        seen[i] = &cell;
        Place(cell);
    }
}

// Positions a row. In a vertical list, it gets the list's width and keeps its own height; in a horizontal one, it gets
// the list's height and keeps its own width.
void ListView::Place(const ListCell& cell) const {
    auto* area = cell.object->Get<RectArea>();
    if (!area) return;
    const float begin = BeginOfRow(cell.index), length = ends[std::size_t(cell.index)] - begin - spacing;
    if (isVertical) {
        area->anchorMin = {0, 1};
        area->anchorMax = {1, 1};
        area->sizeDelta = {0, length};
        area->anchoredPosition = {0, -begin - length * (1 - area->pivot.y)};
    } else {
        area->anchorMin = {0, 0};
        area->anchorMax = {0, 1};
        area->sizeDelta = {length, 0};
        area->anchoredPosition = {begin + length * area->pivot.x, 0};
    }
    area->Place();
}

}
