#include "game/ui/widgets/text_scroller.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"

namespace turnsong {

constexpr float unitsASecond = 200; // at a speed of 1

static RectArea& Place(const Ref<Label>& text) { return text->object->Need<RectArea>(); }

void TextScroller::Init() {
    if (std::exchange(isInitialized, true)) return;
    Place(uiText).Place(); // it may not have been drawn yet
    homePosition = uiText->object->position;
}

void TextScroller::Start() {
    const bool hasBegun = The<Tweens>().IsTweening(&Place(uiText)); // OnTextChange was called before the first frame
    if (auToStart && !hasBegun) MoveText();
}

void TextScroller::Stop() {
    The<Tweens>().Kill(&Place(uiText));
    uiText->object->position = homePosition;
}

bool TextScroller::IsOverflow() const {
    return uiText->PreferredSize().x > uiText->LocalBounds().Size().x + offsetOverflow;
}

void TextScroller::OnTextChange() { MoveText(); }

void TextScroller::MoveText() {
    The<Tweens>().Kill(&Place(uiText));
    const std::string once = uiText->text;
    for (int i = 1; i < numberTextDupplicate; ++i) uiText->text += " " + once;
    Pass();
}

void TextScroller::Pass() {
    if (speed <= 0) return;
    RectArea& area = Place(uiText);
    const Canvas* canvas = object->GetAbove<Canvas>();
    const float screen = canvas ? canvas->Size().x : CANVAS_SIZE.x, text = uiText->PreferredSize().x;
    const float from = moveRight ? -text : screen + offsetX, to = moveRight ? screen : -text;
    area.anchoredPosition.x = from;
    ChangeTo(&area, area.anchoredPosition.x, to, std::abs(to - from) / speed / unitsASecond)
        .SetEase(Ease::Linear)
        .OnDone(this, [this] { Pass(); });
}

REGISTER(TextScroller)

}
