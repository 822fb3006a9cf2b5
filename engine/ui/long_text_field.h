#pragma once
#include "engine/base/text.h"
#include "engine/ui/scroll.h"

namespace engine {

// A text of many lines, which can be written with a keyboard. Arrows lead through it, and a touch to the end of a line.
class LongTextField : public WritingArea {
public:
    Ref<Label> label; // on the content of the view: it becomes as large as the text
    Ref<ScrollView> view;

    std::string Text() const { return ToUtf8(letters); }
    void Set(const std::string& text);

    void OnRelease(const Touch&, bool isInside) override;

    FIELDS(LongTextField, WritingArea, label, view)

protected:
    void Show() override;
    void Step() override;

private:
    void ShowCaret();
    void Insert(std::u32string_view);
    void GoUp();
    void GoDown();
    std::size_t BeginOfLine(std::size_t at) const;
    std::size_t EndOfLine(std::size_t at) const;
    float LineHeight() const;

    std::u32string letters;
    std::size_t caret = 0; // the letter before which is written
};

}
