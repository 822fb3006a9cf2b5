#include "engine/ui/long_text_field.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/input/input.h"

namespace engine {

REGISTER(LongTextField)

void LongTextField::Set(const std::string& text) {
    letters = FromUtf8(text);
    caret = 0;
    Show();
}

void LongTextField::Show() {
    if (!label) return; // the screen is being closed
    std::u32string shown = letters;
    if (IsFocused()) shown.insert(caret, 1, U'|');
    label->text = ToUtf8(shown);
    label->object->Need<RectArea>().SetSize(label->PreferredSize());
}

// ---- lines

std::size_t LongTextField::BeginOfLine(std::size_t at) const {
    const std::size_t before = at == 0 ? letters.npos : letters.rfind(U'\n', at - 1);
    return before == letters.npos ? 0 : before + 1;
}

std::size_t LongTextField::EndOfLine(std::size_t at) const { return std::min(letters.find(U'\n', at), letters.size()); }

float LongTextField::LineHeight() const {
    return label->PreferredSize().y / float(1 + std::ranges::count(letters, U'\n'));
}

void LongTextField::GoUp() {
    const std::size_t begin = BeginOfLine(caret);
    if (begin > 0) caret = std::min(BeginOfLine(begin - 1) + caret - begin, begin - 1);
}

void LongTextField::GoDown() {
    const std::size_t next = EndOfLine(caret) + 1;
    if (next <= letters.size()) caret = std::min(next + caret - BeginOfLine(caret), EndOfLine(next));
}

void LongTextField::OnRelease(const Touch& touch, bool isInside) {
    if (!isInside) return;
    const Box box = label->object->Need<RectArea>().Local();
    int line = int((box.max.y - ToLocal(touch.place).y) / LineHeight());
    for (caret = EndOfLine(0); line > 0 && caret < letters.size(); --line) caret = EndOfLine(caret + 1);
    Focus(true);
    Show();
}

// The view follows.
void LongTextField::ShowCaret() {
    const float height = LineHeight(), top = height * float(std::count(letters.begin(), letters.begin() + caret, U'\n'));
    const float seen = view->object->Need<RectArea>().Size().y;
    const Vec2 offset = view->Offset();
    view->SetOffset({offset.x, std::clamp(offset.y, top + height - seen, top)});
}

// ---- writing

void LongTextField::Insert(std::u32string_view more) {
    letters.insert(caret, more);
    caret += more.size();
}

void LongTextField::Step() {
    if (!IsFocused()) return;
    const Input& input = The<Input>();
    const auto isElsewhere = [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && touch.taker.place != place && touch.taker.place != view->place;
    };
    if (std::ranges::any_of(input.touches, isElsewhere)) return Focus(false);
    if (input.pressed.empty() && input.typed.empty()) return;

    if (input.IsPressed(Key::Left) && caret > 0) --caret;
    if (input.IsPressed(Key::Right) && caret < letters.size()) ++caret;
    if (input.IsPressed(Key::Up)) GoUp();
    if (input.IsPressed(Key::Down)) GoDown();
    if (input.IsPressed(Key::Backspace) && caret > 0) letters.erase(--caret, 1);
    if (input.IsPressed(Key::Delete) && caret < letters.size()) letters.erase(caret, 1);
    Insert(FromUtf8(input.typed));
    if (input.IsPressed(Key::Enter)) Insert(U"\n");
    Show();
    ShowCaret();
}

}
