#include "game/ui/localisation/readable_colors.h"
#include "engine/base/text.h"
#include "engine/draw/font.h"

namespace turnsong {
using namespace engine;

// Copied from content/art/palette.
constexpr const char *lamp = "#ffd04b", *ember = "#ff7d52", *foam = "#c2f3df", *sea = "#84d3c6", *sky = "#62b7f4",
                     *violet = "#ab7ff2", *haze = "#8785c8";
constexpr const char *wine = "#8c2f5c", *deep = "#1f6678", *shade = "#aaa3d8";

// The comments name the texts that use these colours.
constexpr struct {
    const char *named, *inBrightText, *inDarkText;
} colors[] = {
    {"#FBEF73", lamp, wine},   {"#4BCEFF", sky, deep},    {"#4bff99", foam, deep},  // results
    {"#00FF00", sea, deep},    {"#1AA200", sea, deep},    {"#FF0000", ember, wine}, // conditions
    {"#FF1300", ember, wine},  {"#f54900", ember, wine},                            // failures
    {"#53A562", sea, deep},    {"#5DBAE7", sky, deep},    {"#E3BD54", lamp, wine},  {"#CA4B44", ember, wine}, // hits
    {"#8B4BBB", violet, wine},                                                                                // misses
    {"#FFFF00", lamp, wine},   {"#FF00FF", violet, wine}, // difficulties
    {"#0A09AB", haze, shade},                             // the zeros before a score
};

void UseReadableColors() {
    tagColors.clear();
    for (const auto& [named, inBrightText, inDarkText] : colors)
        tagColors.push_back({*ReadColor(named), *ReadColor(inBrightText), *ReadColor(inDarkText)});
}

}
