#include "game/ui/localisation/readable_colors.h"
#include "engine/base/text.h"
#include "engine/draw/font.h"

namespace turnsong {
using namespace engine;

// Copied from content/art/palette.
constexpr const char *lamp = "#ffd04b", *ember = "#ff7d52", *foam = "#c2f3df", *foamInShade = "#84d3c6",
                     *sky = "#62b7f4", *violet = "#ab7ff2", *haze = "#8785c8";
constexpr const char *wine = "#8c2f5c", *deep = "#1f6678", *mistInShade = "#aaa3d8";

// Each comment names the texts that use the colours below it.
constexpr struct {
    const char *named, *inBrightText, *inDarkText;
} colors[] = {
    // results
    {"#FBEF73", lamp, wine},
    {"#4BCEFF", sky, deep},
    {"#4bff99", foam, deep},
    // conditions
    {"#00FF00", foamInShade, deep},
    {"#1AA200", foamInShade, deep},
    {"#FF0000", ember, wine},
    // failures
    {"#FF1300", ember, wine},
    {"#f54900", ember, wine},
    // hits
    {"#53A562", foamInShade, deep},
    {"#5DBAE7", sky, deep},
    {"#E3BD54", lamp, wine},
    {"#CA4B44", ember, wine},
    // misses
    {"#8B4BBB", violet, wine},
    // difficulties
    {"#FFFF00", lamp, wine},
    {"#FF00FF", violet, wine},
    // the zeros before a score
    {"#0A09AB", haze, mistInShade},
};

void UseReadableColors() {
    tagColors.clear();
    for (const auto& [named, inBrightText, inDarkText] : colors)
        tagColors.push_back({*ReadColor(named), *ReadColor(inBrightText), *ReadColor(inDarkText)});
}

}
