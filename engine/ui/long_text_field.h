#pragma once
#include "engine/base/text.h"
#include "engine/ui/scroll.h"

namespace engine {

// A text of many lines that can be edited with a keyboard. Arrow keys move the caret, a touch puts it at a line's end.
class LongTextField : public WritingArea {
public:
    // Shows the text. It must be on the view's `content`, which is made as large as the text, or only as high if the
    // text is wrapped.
    Ref<Label> label;
    Ref<ScrollView> view;
    Ref<Label> placeholder; // seen while there is no text

    std::string Text() const { return ToUtf8(letters); }
    void Set(const std::string& text);
    void Write(std::string_view more); // inserts text at the caret, as if it was typed

    void OnRelease(const Touch&, bool isInside) override;

    FIELDS(LongTextField, WritingArea, label, view, placeholder)

protected:
    void Show() override;
    void Step() override;

private:
    void ShowCaret();
    void GoToLine(int line);
    int LineOf(std::size_t at) const; // counts from 0, with lines as they are displayed
    std::size_t BeginOfLine(int line) const;
    std::size_t EndOfLine(int line) const;
    float LineHeight() const;

    std::u32string letters;
    std::size_t caret = 0; // index of the letter before which text is inserted
};

}
