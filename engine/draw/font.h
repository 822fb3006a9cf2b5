#pragma once
#include "engine/draw/renderer.h"
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class TextAlign { Left, Center, Right };
NAMED_VALUES(TextAlign, Left, Center, Right)

// The share of the free space that goes before the aligned content: 0, 0.5 or 1.
inline float RoomBefore(TextAlign align) { return float(align) / 2; }

struct TextStyle {
    std::string font; // family; empty for the game's own. Letters that it lacks come from other fonts
    float size = 32;  // in canvas units
    bool isBold = false;
    float lineSpacing = 1;
    TextAlign align = TextAlign::Center;
    float column = 0;  // tab stop, in canvas units: where text continues after two or more spaces; 0 for none
    float outline = 0; // width, in canvas units
    Color outlineColor{0, 0, 0, 1};
    bool hasTags = true; // if false, "<b>" is shown as typed, for text that players write

    bool operator==(const TextStyle&) const = default;

    FIELDS(TextStyle, NoBase, font, size, isBold, lineSpacing, align, column, outline, outlineColor, hasTags)
};

// Replaces a hard-to-read colour that a tag names: with `inBrightText` in bright text, which is shown on dark
// backgrounds, and with `inDarkText` in dark text.
struct TagColor {
    Color named, inBrightText, inDarkText;
};
inline std::vector<TagColor> tagColors; // all other colours are drawn as given

// A text laid out in lines. Knows <color=#rrggbb>, <b>, <i> and <size=n> tags; unknown ones are shown as they are.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle&, float width); // if width is 0, only '\n' breaks lines

    Vec2 Size() const { return size; }      // size of the text itself, not the width that it may fill
    int Letters() const { return letters; } // number of letters without tags, for typewriter effects
    // Draws only the first `letters`; -1: all.
    void Draw(Painter&, const Matrix& world, Vec2 topLeft, Color, int letters = -1) const;

private:
    struct Letter;
    std::shared_ptr<const std::vector<Letter>> placed;
    Vec2 size;
    int letters = 0;
    float outline = 0;
    Color outlineColor;
};

}
