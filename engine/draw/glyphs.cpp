#include "engine/draw/glyphs.h"
#include "engine/base/clock.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/draw/texture.h"
#include <SDL_ttf.h>
#include <fontconfig/fontconfig.h>
#include <map>
#include <stdexcept>
#include <unordered_map>
#include <unordered_set>

namespace engine {

constexpr const char* GAME_FONT = "Quicksand";
constexpr const char* SCRIPTS_FONT = "Noto Sans"; // for letters that GAME_FONT lacks
constexpr int MEASURING_SIZE = 200;               // pixels; SDL_ttf measures in whole ones, so larger is more precise
constexpr int PAGE_SIDE = 1024;                   // pixels
constexpr std::size_t MAX_PAGES = 12;             // if a frame needs more, some letters are rasterised again each frame
constexpr double UNSEEN = 10;                     // seconds after which an unused page may be replaced

// The title font has a mistake: in these Vietnamese letters, the dot is above instead of below. So they are composed of
// a letter and a dot, with a joiner between them that keeps the text library from using the wrong letter again.
constexpr const char* TITLE_FONT = "Cherry Bomb";
constexpr const char* DOT_BELOW = "\u034F\u0323";
const std::unordered_map<std::string, std::string> WITHOUT_DOT{
    {"Ạ", "A"}, {"Ẹ", "E"}, {"Ị", "I"}, {"Ọ", "O"}, {"Ợ", "Ơ"}, {"Ụ", "U"}, {"ậ", "â"}, {"ộ", "ô"}, {"ỵ", "y"}};

struct Face {
    TTF_Font* measuring;
    TTF_Font* drawing;
    bool isOfTitles = false;
    int size = 0, outline = 0; // current settings of `drawing`
    std::unordered_map<std::string, Glyph> glyphs;

    bool Has(char32_t letter) const { return TTF_GlyphIsProvided32(measuring, letter) != 0; }
};

namespace {

using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;

// Returns a font with all letters of Chinese, Japanese and Korean. Many others have only some, so that words would mix
// two fonts. These languages share letters, but draw them differently, so the system's language decides.
std::string EastAsianFont() {
    static constexpr std::pair<std::string_view, const char*> variants[] = {
        {"ko", "KR"}, {"zh-tw", "TC"}, {"zh-hk", "HK"}, {"zh", "SC"}, {"", "JP"}};
    const std::unique_ptr<FcStrSet, decltype(&FcStrSetDestroy)> languages(FcGetDefaultLangs(), FcStrSetDestroy);
    const std::unique_ptr<FcStrList, decltype(&FcStrListDone)> list(FcStrListCreate(languages.get()), FcStrListDone);
    const auto* first = reinterpret_cast<const char*>(FcStrListNext(list.get()));
    const std::string_view language = first ? first : "";
    const auto fits = [&](const auto& variant) { return language.starts_with(variant.first); };
    return std::string("Noto Sans CJK ") + std::ranges::find_if(variants, fits)->second;
}

// Finds the font file that comes closest to a style and contains a letter.
Pattern Match(const FontStyle& style, char32_t letter) {
    const Pattern wanted(FcPatternCreate(), FcPatternDestroy);
    const auto addFamily = [&](const char* name) {
        FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(name));
    };
    if (!style.family.empty()) addFamily(style.family.c_str());
    addFamily(GAME_FONT);
    addFamily(SCRIPTS_FONT);
    addFamily(EastAsianFont().c_str());
    addFamily("sans-serif");
    // If the title font lacks a letter, its substitute has to be bold, too. ' ' asks for the title font itself.
    const bool standsInForTitle = !style.family.empty() && letter != U' ';
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, style.isBold || standsInForTitle ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcPatternAddInteger(wanted.get(), FC_SLANT, style.isItalic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
    FcPatternAddBool(wanted.get(), FC_SCALABLE, FcTrue);
    const std::unique_ptr<FcCharSet, decltype(&FcCharSetDestroy)> letters(FcCharSetCreate(), FcCharSetDestroy);
    FcCharSetAddChar(letters.get(), letter);
    FcPatternAddCharSet(wanted.get(), FC_CHARSET, letters.get());
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    Pattern found(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
    if (!found) throw std::runtime_error("the system has no fonts");
    return found;
}

// The smallest rectangle with all visible pixels of an image.
SDL_Rect FindInk(const SDL_Surface& image) {
    SDL_Rect ink{image.w, image.h, 0, 0};
    int right = -1, bottom = -1;
    for (int y = 0; y < image.h; ++y) {
        const auto* row =
            reinterpret_cast<const Uint32*>(static_cast<const Uint8*>(image.pixels) + std::size_t(y) * image.pitch);
        for (int x = 0; x < image.w; ++x) {
            if (!(row[x] & image.format->Amask)) continue;
            ink.x = std::min(ink.x, x);
            ink.y = std::min(ink.y, y);
            right = std::max(right, x);
            bottom = y;
        }
    }
    ink.w = right - ink.x + 1;
    ink.h = bottom - ink.y + 1;
    return ink;
}

}

class Fonts {
public:
    static Fonts& All() {
        static Fonts& fonts = *new Fonts; // never deleted, so that no glyph can outlive it
        return fonts;
    }

    Glyph& Find(const FontStyle& style, const std::string& text) {
        Face& face = FaceFor(style, FromUtf8(text)[0]);
        const auto [found, isNew] = face.glyphs.try_emplace(text);
        Glyph& glyph = found->second;
        if (isNew) {
            glyph.face = &face;
            const auto undotted = face.isOfTitles ? WITHOUT_DOT.find(text) : WITHOUT_DOT.end();
            glyph.text = undotted == WITHOUT_DOT.end() ? text : undotted->second + DOT_BELOW;
            int advance = 0;
            TTF_GlyphMetrics32(face.measuring, FromUtf8(text)[0], nullptr, nullptr, nullptr, nullptr, &advance);
            glyph.advance = float(advance) / MEASURING_SIZE;
        }
        return glyph;
    }

    FontHeights Heights(const FontStyle& style) {
        const Face& face = FaceFor(style, U' ');
        return {float(TTF_FontAscent(face.measuring)) / MEASURING_SIZE,
                float(TTF_FontLineSkip(face.measuring)) / MEASURING_SIZE};
    }

    GlyphPicture Draw(const Glyph& glyph, int size, int outline) {
        Face& face = *glyph.face;
        if (face.size != size) TTF_SetFontSize(face.drawing, face.size = size);
        if (face.outline != outline) TTF_SetFontOutline(face.drawing, face.outline = outline);
        const Surface image = Render(face, glyph.text);
        if (!image) return {};
        // In the title font, this letter has a hole where its bar crosses the stem. A "d" drawn over it fills the hole.
        if (face.isOfTitles && glyph.text == "đ")
            if (const Surface stem = Render(face, "d")) SDL_BlitSurface(stem.get(), nullptr, image.get(), nullptr);
        const SDL_Rect ink = FindInk(*image);
        if (ink.w <= 0) return {};

        Image32 pixels{ink.w, ink.h, std::vector<std::uint8_t>(std::size_t(ink.w) * ink.h * 4)};
        SDL_ConvertPixels(ink.w, ink.h, image->format->format,
                          static_cast<const Uint8*>(image->pixels) + std::size_t(ink.y) * image->pitch +
                              std::size_t(ink.x) * 4,
                          image->pitch, SDL_PIXELFORMAT_RGBA32, pixels.pixels.data(), ink.w * 4);
        GlyphPicture picture = Store(pixels);
        picture.offset = FindOffset(face, glyph.text, ink);
        return picture;
    }

    void See(const GlyphPicture& letter) {
        const auto page = std::ranges::find(pages, letter.page, &Page::picture);
        if (page != pages.end()) page->lastSeen = Now();
    }

private:
    struct Page {
        std::shared_ptr<Picture> picture;
        double lastSeen;
    };

    static double Now() { return IsProvided<Clock>() ? The<Clock>().unscaled : 0; }

    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

    static Surface Render(const Face& face, const std::string& text) {
        return {TTF_RenderUTF8_Blended(face.drawing, text.c_str(), {255, 255, 255, 255}), SDL_FreeSurface};
    }

    Fonts() {
        if (TTF_Init() != 0 || !FcInit()) throw std::runtime_error(std::string("there is no text: ") + SDL_GetError());
    }

    Face& FaceFor(const FontStyle& style, char32_t letter) {
        auto& faces = styles[style];
        if (faces.empty()) faces.push_back(&Open(*Match(style, U' '), style));
        for (Face* face : faces)
            if (face->Has(letter)) return *face;
        if (unknown.contains(letter)) return *faces[0];
        Face& other = Open(*Match(style, letter), style);
        if (!other.Has(letter)) {
            unknown.insert(letter);
            return *faces[0];
        }
        faces.push_back(&other);
        return other;
    }

    Face& Open(FcPattern& found, const FontStyle& style) {
        FcChar8 *file = nullptr, *family = nullptr;
        int index = 0, weight = 0, slant = 0;
        FcPatternGetString(&found, FC_FILE, 0, &file);
        FcPatternGetString(&found, FC_FAMILY, 0, &family);
        FcPatternGetInteger(&found, FC_INDEX, 0, &index);
        FcPatternGetInteger(&found, FC_WEIGHT, 0, &weight);
        FcPatternGetInteger(&found, FC_SLANT, 0, &slant);
        const int made = (style.isBold && weight < FC_WEIGHT_DEMIBOLD ? TTF_STYLE_BOLD : 0) |
                         (style.isItalic && slant == FC_SLANT_ROMAN ? TTF_STYLE_ITALIC : 0);
        const std::string name = reinterpret_cast<const char*>(file);
        const auto [known, isNew] = files.try_emplace({name, index, made});
        Face& face = known->second;
        if (!isNew) return face;
        face.isOfTitles = family && reinterpret_cast<const char*>(family) == std::string_view(TITLE_FONT);
        for (TTF_Font** font : {&face.measuring, &face.drawing}) {
            *font = TTF_OpenFontIndex(name.c_str(), MEASURING_SIZE, index & 0xFFFF);
            if (!*font) throw std::runtime_error(name + " can't be read: " + TTF_GetError());
            TTF_SetFontStyle(*font, made);
        }
        TTF_SetFontHinting(face.measuring, TTF_HINTING_NONE);
        TTF_SetFontHinting(face.drawing, TTF_HINTING_LIGHT);
        return face;
    }

    // The upper left corner of the ink, relative to the pen on the baseline. SDL_ttf leaves room for the outline, and
    // for letters that begin left of the pen or are higher than the font's ascent.
    static Vec2 FindOffset(const Face& face, const std::string& text, const SDL_Rect& ink) {
        int left = 0, top = 0;
        TTF_GlyphMetrics32(face.drawing, FromUtf8(text)[0], &left, nullptr, nullptr, &top, nullptr);
        const int ascent = TTF_FontAscent(face.drawing);
        return {float(ink.x - std::max(0, -left) - face.outline),
                float(ink.y - ascent + face.outline - std::max(0, top - ascent))};
    }

    // Puts letters into rows of a page, a pixel apart.
    GlyphPicture Store(const Image32& pixels) {
        if (pixels.width >= PAGE_SIDE || pixels.height >= PAGE_SIDE) {
            return {MakePicture(pixels), {{0, 0}, {1, 1}}, {}, {float(pixels.width), float(pixels.height)}};
        }
        if (pen.x + pixels.width + 1 > PAGE_SIDE) pen = {1, pen.y + rowHeight + 1}, rowHeight = 0;
        if (pages.empty() || pen.y + pixels.height + 1 > PAGE_SIDE) AddPage();
        pages.back().picture->texture->Change(pixels, pen.x, pen.y);
        const Vec2 from{float(pen.x), float(pen.y)}, size{float(pixels.width), float(pixels.height)};
        pen.x += pixels.width + 1;
        rowHeight = std::max(rowHeight, pixels.height);
        return {pages.back().picture, {from / PAGE_SIDE, (from + size) / PAGE_SIDE}, {}, size};
    }

    void AddPage() {
        const auto oldest = std::ranges::min_element(pages, {}, &Page::lastSeen);
        if (oldest != pages.end() && (Now() - oldest->lastSeen > UNSEEN || pages.size() == MAX_PAGES)) Drop(oldest);
        pages.push_back(
            {MakePicture({PAGE_SIDE, PAGE_SIDE, std::vector<std::uint8_t>(std::size_t(PAGE_SIDE) * PAGE_SIDE * 4)}),
             Now()});
        pen = {1, 1};
        rowHeight = 0;
    }

    void Drop(std::vector<Page>::iterator page) {
        for (auto& [name, face] : files)
            for (auto& [text, glyph] : face.glyphs)
                std::erase_if(glyph.rasters, [&](const auto& raster) { return raster.picture.page == page->picture; });
        if (std::exchange(lastDrop, Now()) != Now()) dropped.clear();
        dropped.push_back(std::move(page->picture));
        pages.erase(page);
    }

    std::map<std::tuple<std::string, int, int>, Face> files;
    std::map<FontStyle, std::vector<Face*>> styles; // the requested font first, then substitutes for missing letters
    std::unordered_set<char32_t> unknown;           // letters that no font has
    std::vector<Page> pages;                        // letters are added to the last one
    std::vector<std::shared_ptr<Picture>> dropped;  // pages that the current frame may still use
    double lastDrop = 0;
    SDL_Point pen{1, 1};
    int rowHeight = 0;
};

const GlyphPicture& Glyph::At(int fontSize, int outline) {
    Fonts& fonts = Fonts::All();
    const auto isIt = [&](const Raster& raster) { return raster.fontSize == fontSize && raster.outline == outline; };
    auto found = std::ranges::find_if(rasters, isIt);
    if (found == rasters.end()) {
        GlyphPicture drawn = fonts.Draw(*this, fontSize, outline);
        found = rasters.insert(rasters.end(), {fontSize, outline, std::move(drawn)});
    }
    fonts.See(found->picture);
    return found->picture;
}

Glyph& FindGlyph(const FontStyle& style, const std::string& letter) { return Fonts::All().Find(style, letter); }
FontHeights HeightsOf(const FontStyle& style) { return Fonts::All().Heights(style); }

}
