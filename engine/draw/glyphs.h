#pragma once
#include "engine/draw/picture.h"
#include <string>
#include <vector>

namespace engine {

// A rasterised letter on a page of the glyph atlas.
struct GlyphPicture {
    std::shared_ptr<Picture> page; // null if the letter is invisible, like a space
    Box part;                      // its rectangle on the page, 0 to 1
    Vec2 offset, size;             // in pixels, y down; the offset leads from the pen to the upper left corner
};

constexpr int LARGEST_GLYPH = 512; // pixels of font size; larger letters are stretched

// A letter with its accents in one font. Lives as long as the program.
class Glyph {
public:
    float advance = 0; // distance to the next letter at font size 1

    // Returns the letter with this font size and outline width, both in pixels. Rasterises it if necessary.
    const GlyphPicture& At(int fontSize, int outline);

private:
    friend class Fonts;
    struct Raster {
        int fontSize, outline;
        GlyphPicture picture;
    };
    struct Face* face = nullptr;
    std::string text;
    std::vector<Raster> rasters;
};

struct FontStyle {
    std::string family; // empty for the game's own font
    bool isBold = false, isItalic = false;

    auto operator<=>(const FontStyle&) const = default;
};

// Heights at font size 1.
struct FontHeights {
    float ascent, line;
};

// Finds a letter in the requested font or, if that lacks it, in the best other font of the system.
Glyph& FindGlyph(const FontStyle&, const std::string& letter);
FontHeights HeightsOf(const FontStyle&);

}
