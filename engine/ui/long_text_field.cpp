#include "engine/ui/long_text_field.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/input/input.h"
#include <ranges>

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
    if (placeholder) placeholder->object->SetActive(shown.empty());
    RectArea& area = label->object->Need<RectArea>();
    const Vec2 needed = label->PreferredSize();
    // At least as high as the view, so that an empty page can be touched everywhere.
    const float least = label->isWrapped ? view->object->Need<RectArea>().Size().y : 0;
    area.SetSize({label->isWrapped ? area.Size().x : needed.x, std::max(needed.y, least)});
}

// ---- lines

float LongTextField::LineHeight() const { return TextLayout("", label->style, 0).Size().y; }

int LongTextField::LineOf(std::size_t at) const {
    if (!label->isWrapped) return int(std::count(letters.begin(), letters.begin() + std::ptrdiff_t(at), U'\n'));
    // Lines don't break within a word, so the text is measured up to the word's end. East Asian scripts break anywhere.
    constexpr char32_t firstIdeograph = 0x2E80;
    while (at < letters.size() && letters[at] > U' ' && letters[at] < firstIdeograph) ++at;
    const float width = label->object->Need<RectArea>().Size().x;
    const TextLayout before(ToUtf8(letters.substr(0, at)), label->style, width);
    return int(std::lround(before.Size().y / LineHeight())) - 1;
}

std::size_t LongTextField::BeginOfLine(int line) const {
    const auto places = std::views::iota(std::size_t(0), letters.size() + 1);
    return std::size_t(std::ranges::partition_point(places, [&](std::size_t at) { return LineOf(at) < line; }) -
                       places.begin());
}

std::size_t LongTextField::EndOfLine(int line) const {
    const std::size_t next = BeginOfLine(line + 1);
    // True if the first word fills several lines, because LineOf returns the last of them for all its letters.
    if (next == 0) return 0;
    return next > letters.size() ? letters.size() : next - 1;
}

// Moves the caret to the same column of another line, or to that line's end if it is shorter.
void LongTextField::GoToLine(int line) {
    if (line < 0 || line > LineOf(letters.size())) return;
    const std::size_t column = caret - BeginOfLine(LineOf(caret));
    caret = std::min(BeginOfLine(line) + column, EndOfLine(line));
}

void LongTextField::OnRelease(const Touch& touch, bool isInside) {
    if (!isInside) return;
    const Box box = label->object->Need<RectArea>().Local();
    const int line = int((box.max.y - ToLocal(touch.place).y) / LineHeight());
    caret = EndOfLine(std::clamp(line, 0, LineOf(letters.size())));
    Focus(true);
    Show();
}

// Scrolls up or down only as far as necessary to make the caret's line visible.
void LongTextField::ShowCaret() {
    const float height = LineHeight(), top = height * float(LineOf(caret));
    const float seen = view->object->Need<RectArea>().Size().y;
    const Vec2 offset = view->Offset();
    view->SetOffset({offset.x, std::clamp(offset.y, top + height - seen, top)});
}

// ---- writing

// Pasted text may contain control characters that no key types.
void LongTextField::Write(std::string_view more) {
    std::u32string written = FromUtf8(more);
    std::ranges::replace(written, U'\t', U' ');
    std::erase_if(written, [](char32_t c) { return (c < ' ' && c != '\n') || c == 0x7F; });
    letters.insert(caret, written);
    caret += written.size();
    Show();
    ShowCaret();
}

void LongTextField::Step() {
    if (!IsFocused()) return;
    const Input& input = The<Input>();
    const auto isElsewhere = [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && touch.taker.thingId != thingId &&
               touch.taker.thingId != view->thingId;
    };
    if (std::ranges::any_of(input.touches, isElsewhere)) return Focus(false);
    if (input.pressed.empty() && input.typed.empty()) return;

    if (input.IsPressed(Key::Left) && caret > 0) --caret;
    if (input.IsPressed(Key::Right) && caret < letters.size()) ++caret;
    if (input.IsPressed(Key::Up)) GoToLine(LineOf(caret) - 1);
    if (input.IsPressed(Key::Down)) GoToLine(LineOf(caret) + 1);
    if (input.IsPressed(Key::Delete) && caret < letters.size()) letters.erase(caret, 1);
    std::string_view typed = input.typed;
    for (std::size_t end; (end = typed.find('\b')) != typed.npos; typed.remove_prefix(end + 1)) {
        Write(typed.substr(0, end));
        if (caret > 0) letters.erase(--caret, 1);
    }
    Write(typed);
}

}
