#pragma once
#include "engine/base/text.h"
#include "engine/ui/scroll.h"

namespace engine {

// A text of many lines, which can be written with a keyboard. Arrows lead through it, and a touch to the end of a line.
class LongTextField : public WritingArea {
public:
    Ref<Label> label; // on the content of the view. It grows with the text; one that is wrapped keeps its width
    Ref<ScrollView> view;
    Ref<Label> placeholder; // seen while there is no text

    std::string Text() const { return ToUtf8(letters); }
    void Set(const std::string& text);
    void Write(std::string_view more); // at the caret, as if it was typed

    void OnRelease(const Touch&, bool isInside) override;

    FIELDS(LongTextField, WritingArea, label, view, placeholder)

protected:
    void Show() override;
    void Step() override;

private:
    void ShowCaret();
    void GoToLine(int line);
    int LineOf(std::size_t at) const; // from 0, as they are seen
    std::size_t BeginOfLine(int line) const;
    std::size_t EndOfLine(int line) const;
    float LineHeight() const;

    std::u32string letters;
    std::size_t caret = 0; // the letter before which is written
};

}
