#pragma once
#include "engine/draw/renderer.h"
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class TextAlign { Left, Center, Right };
NAMED_VALUES(TextAlign, Left, Center, Right)

// The part of the free room that lies before what is aligned: none, half or all.
inline float RoomBefore(TextAlign align) { return float(align) / 2; }

struct TextStyle {
    std::string font; // a family, or none for the game's own; missing letters
    float size = 32;  // come from fonts that have them. Size in canvas units
    bool isBold = false;
    float lineSpacing = 1;
    TextAlign align = TextAlign::Center;
    float column = 0;  // a tab stop: where text goes on after two or more spaces; 0: none
    float outline = 0; // width, in canvas units
    Color outlineColor{0, 0, 0, 1};
    bool hasTags = true; // else "<b>" is shown as it was typed: for what players write

    bool operator==(const TextStyle&) const = default;

    FIELDS(TextStyle, NoBase, font, size, isBold, lineSpacing, align, column, outline, outlineColor, hasTags)
};

// What is drawn where a tag names a colour that can't be read: in bright text, which lies on dark ground, and in dark text.
struct TagColor {
    Color named, inBrightText, inDarkText;
};
inline std::vector<TagColor> tagColors; // those that aren't there are drawn as they are

// A text laid out in lines. Knows <color=#rrggbb>, <b>, <i> and <size=n> tags; unknown ones are shown as they are.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle&, float width); // width 0: lines break only where told

    Vec2 Size() const { return size; }      // of what is written, not of the width it was given
    int Letters() const { return letters; } // without tags: what typing counts
    void Draw(Painter&, const Matrix& world, Vec2 topLeft, Color, int letters = -1) const; // -1: all

private:
    struct Letter;
    std::shared_ptr<const std::vector<Letter>> placed;
    Vec2 size;
    int letters = 0;
    float outline = 0;
    Color outlineColor;
};

}
