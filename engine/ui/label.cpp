#include "engine/base/register.h"
#include "engine/draw/line_breaks.h"
#include "engine/ui/controls.h"

namespace engine {

constexpr float MIN_FIT = 0.2f;   // smallest size of letters that shrink to fit, relative to the wanted one
constexpr float MIN_WHOLE = 0.6f; // the same for text that shrinks only to avoid breaking a word
constexpr float FIT_STEP = 0.92f;

REGISTER(Label)

struct Label::Laid {
    std::string text;
    TextStyle style;
    Vec2 space;
    bool isWrapped, fitsWidth;
    TextLayout layout;
};

const TextLayout& Label::Layout(Vec2 space) const {
    const bool isSame = laid && laid->text == text && laid->style == style && laid->space == space &&
                        laid->isWrapped == isWrapped && laid->fitsWidth == fitsWidth;
    if (isSame) return laid->layout;
    const float width = isWrapped ? space.x : 0;
    TextLayout layout(text, style, width);
    if (fitsWidth) {
        TextStyle smaller = style;
        const auto hangsOver = [&] { return layout.Size().x > space.x || (isWrapped && layout.Size().y > space.y); };
        const auto breaks = [&] {
            return isWrapped && smaller.size > style.size * MIN_WHOLE && BreaksWords(text, smaller, width);
        };
        while ((hangsOver() || breaks()) && smaller.size > style.size * MIN_FIT) {
            smaller.size *= isWrapped ? FIT_STEP : std::min(FIT_STEP, space.x / layout.Size().x);
            layout = TextLayout(text, smaller, width);
        }
    }
    laid = std::make_shared<Laid>(text, style, space, isWrapped, fitsWidth, std::move(layout));
    return laid->layout;
}

Vec2 Label::PreferredSize() const {
    const Vec2 onOneLine = TextLayout(text, style, 0).Size();
    const float width = LocalBounds().Size().x;
    if (!isWrapped || width <= 0 || onOneLine.x <= width) return onOneLine;
    return {onOneLine.x, TextLayout(text, style, width).Size().y};
}

int Label::Letters() const { return Layout(LocalBounds().Size()).Letters(); }

Box Label::LocalBounds() const { return RectangleOf(*object); }

void Label::Draw(Painter& painter, const Matrix& world) {
    if (text.empty()) return;
    const auto* area = object->Get<RectArea>();
    const Box box = area ? area->Placed() : Box();
    const TextLayout& layout = Layout(box.Size());
    const Vec2 room = box.Size() - layout.Size();
    const Vec2 topLeft{box.min.x + room.x * RoomBefore(style.align), box.max.y - room.y * (1 - anchorY)};
    layout.Draw(painter, world, topLeft, color, shownLetters);
}

}
