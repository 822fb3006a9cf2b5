#include "engine/draw/font.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/line_breaks.h"
#include "engine/draw/texture.h"
#include <optional>

namespace engine {

REGISTER(TextStyle)

struct TextLayout::Letter {
    Glyph* glyph;
    Vec2 pen; // from the upper left of the text, y down
    float size;
    std::optional<TagColor> color; // from a <color> tag
};

namespace {

TagColor ColorNamed(Color named) {
    const auto other = std::ranges::find(tagColors, named, &TagColor::named);
    return other == tagColors.end() ? TagColor{named, named, named} : *other;
}

bool IsBright(Color color) { return 0.3f * color.r + 0.6f * color.g + 0.1f * color.b > 0.5f; }

struct Look {
    FontStyle font;
    float size;
    std::optional<TagColor> color;
};

struct Piece {
    std::string text; // a letter with its accents
    char32_t first;
    Look look;
    Glyph* glyph; // null for a line break

    float Width() const { return glyph ? glyph->advance * look.size : 0; }
};

bool IsAccent(char32_t c) {
    return (c >= 0x300 && c < 0x370) || (c >= 0x1AB0 && c < 0x1B00) || (c >= 0x20D0 && c < 0x2100) ||
           (c >= 0xFE00 && c < 0xFE10) || (c >= 0xFE20 && c < 0xFE30) || c == 0x3099 || c == 0x309A || c == 0x200D;
}

// True for Chinese and Japanese letters. A line may end after each of them, unless a closing mark follows.
bool IsIdeograph(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}
bool IsKana(char32_t c) { return c >= 0x3040 && c < 0x3100; }
bool IsHiragana(char32_t c) { return c >= 0x3040 && c < 0x30A0; }
bool IsKatakana(char32_t c) { return c >= 0x30A0 && c < 0x3100 && c != U'・'; }
bool IsKanji(char32_t c) { return c >= 0x3400 && c < 0xA000; }
bool IsClosing(char32_t c) {
    return std::u32string_view(U"、。，．！？：；）」』】〉》〕］｝»ー・…,.!?:;)]}%").find(c) !=
           std::u32string_view::npos;
}

// Splits a text into letters, and applies its tags to them.
class TagReader {
public:
    explicit TagReader(const TextStyle& style) : hasTags(style.hasTags) {
        looks.push_back({"", {{style.font, style.isBold, false}, style.size, {}}});
    }

    std::vector<Piece> Read(std::string_view text) {
        while (!text.empty()) {
            const std::size_t length = hasTags && text[0] == '<' ? TakeTag(text) : 0;
            if (length) {
                text.remove_prefix(length);
                continue;
            }
            const std::size_t end = std::min(text.find('<', 1), text.size());
            for (const char32_t c : FromUtf8(text.substr(0, end))) Add(c);
            text.remove_prefix(end);
        }
        // Few title fonts have both kana and kanji, and a word in two fonts looks like a mistake. So in a text with
        // kanji, kana use the same bold substitute font.
        const bool hasKanji = std::ranges::any_of(pieces, [](const Piece& piece) { return IsKanji(piece.first); });
        for (Piece& piece : pieces) {
            FontStyle& font = piece.look.font;
            if (hasKanji && IsKana(piece.first) && !font.family.empty()) font = {"", true, font.isItalic};
            if (piece.first != '\n') piece.glyph = &FindGlyph(font, piece.text);
        }
        return std::move(pieces);
    }

private:
    void Add(char32_t c) {
        if (c == '\r') return;
        if (c == '\t') c = ' ';
        if (IsAccent(c) && !pieces.empty() && pieces.back().first > ' ') pieces.back().text += ToUtf8({&c, 1});
        else pieces.push_back({ToUtf8({&c, 1}), c, looks.back().second, nullptr});
    }

    // Applies the tag at the beginning of the text. Returns its length, or 0 if there is no known tag.
    std::size_t TakeTag(std::string_view text) {
        const std::size_t end = text.find('>');
        if (end == text.npos) return 0;
        const std::string_view tag = text.substr(1, end - 1), name = tag.substr(0, tag.find('='));
        const std::string_view value = name.size() < tag.size() ? tag.substr(name.size() + 1) : "";
        if (tag.starts_with('/')) {
            const auto open = std::find_if(looks.rbegin(), looks.rend(),
                                           [&](const auto& look) { return look.first == tag.substr(1); });
            if (open == looks.rend() || open->first.empty()) return 0;
            looks.erase(open.base() - 1, looks.end());
            return end + 1;
        }
        Look look = looks.back().second;
        if (name == "b" && value.empty()) look.font.isBold = true;
        else if (name == "i" && value.empty()) look.font.isItalic = true;
        else if (name == "color" && ReadColor(value)) look.color = ColorNamed(*ReadColor(value));
        else if (name == "size" && ReadNumber(value).value_or(0) > 0) look.size = float(*ReadNumber(value));
        else return 0;
        looks.emplace_back(name, look);
        return end + 1;
    }

    const bool hasTags;
    std::vector<std::pair<std::string, Look>> looks; // the open tags, and the look inside each
    std::vector<Piece> pieces;
};

bool CanBreakBefore(const std::vector<Piece>& pieces, std::size_t i) {
    const char32_t before = pieces[i - 1].first, next = pieces[i].first;
    if (next == ' ' || IsClosing(next)) return false;
    if (before == ' ' && i > 1 && pieces[i - 2].first == U'«') return false; // French has a space after «
    return before == ' ' || before == '-' || IsIdeograph(next) || IsIdeograph(before);
}

// Japanese has no spaces, but a phrase ends in hiragana or with a mark, and hardly ever begins with hiragana, unless it
// is the "お" of a polite word.
bool BeginsPhrase(const std::vector<Piece>& pieces, std::size_t i) {
    const char32_t before = pieces[i - 1].first, next = pieces[i].first;
    const bool isPolite = next == U'お' && i + 1 < pieces.size() && IsKanji(pieces[i + 1].first);
    const bool hasEnded = (IsHiragana(before) && before != U'お') || (IsClosing(before) && before != U'ー');
    return hasEnded && IsIdeograph(next) && (isPolite || !IsHiragana(next));
}

// True between two katakana, which form a foreign word, and after a small "っ", which belongs to the next letter.
bool IsWithinWord(const std::vector<Piece>& pieces, std::size_t i) {
    const char32_t before = pieces[i - 1].first;
    return before == U'っ' || (IsKatakana(before) && IsKatakana(pieces[i].first));
}

// Returns the end of the line that starts at `begin`.
std::size_t FindLineEnd(const std::vector<Piece>& pieces, std::size_t begin, float width, bool isByPhrases) {
    constexpr float minFull = 0.4f; // share of the width that a line must fill to end early, after a phrase
    float x = 0;
    std::size_t end = begin, phraseEnd = begin; // the last possible line break, and the last one between phrases
    for (std::size_t i = begin; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        if (piece.first == '\n') return i + 1;
        if (i > begin && CanBreakBefore(pieces, i) && !(isByPhrases && IsWithinWord(pieces, i))) {
            end = i;
            if (isByPhrases && x > width * minFull && BeginsPhrase(pieces, i)) phraseEnd = i;
        }
        x += piece.Width();
        if (width > 0 && x > width && piece.first != ' ' && i > begin)
            return phraseEnd > begin ? phraseEnd : end > begin ? end : i;
    }
    return pieces.size();
}

struct Line {
    std::size_t begin, end;
    float width = 0; // without spaces at the end
};

std::vector<Line> BreakLines(const std::vector<Piece>& pieces, float width, bool isByPhrases) {
    std::vector<Line> lines;
    std::size_t begin = 0;
    bool isTold; // the line ends with '\n', so another one follows, even if it is empty
    do {
        const std::size_t end = FindLineEnd(pieces, begin, width, isByPhrases);
        isTold = end > begin && pieces[end - 1].first == '\n';
        lines.push_back({begin, end});
        begin = end;
    } while (begin < pieces.size() || isTold);
    return lines;
}

std::vector<Line> BreakLines(const std::vector<Piece>& pieces, float width) {
    std::vector<Line> full = BreakLines(pieces, width, false);
    if (full.size() == 1) return full; // true for nearly all texts, so the second attempt is rare
    std::vector<Line> phrases = BreakLines(pieces, width, true);
    return phrases.size() > full.size() ? full : phrases;
}

}

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float width)
    : outline(style.outline), outlineColor(style.outlineColor) {
    const std::vector<Piece> pieces = TagReader(style).Read(text);
    const FontHeights heights = HeightsOf({style.font, style.isBold, false});
    std::vector<Line> lines = BreakLines(pieces, width);
    auto all = std::make_shared<std::vector<Letter>>();
    for (Line& line : lines) {
        float lineSize = line.begin < line.end ? 0 : style.size, x = 0;
        for (std::size_t i = line.begin; i < line.end; ++i) lineSize = std::max(lineSize, pieces[i].look.size);
        const float baseline = size.y + heights.ascent * lineSize;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const Piece& piece = pieces[i];
            if (i >= line.begin + 2 && piece.first > ' ' && pieces[i - 1].first == ' ' && pieces[i - 2].first == ' ')
                x = std::max(x, style.column);
            all->push_back({piece.glyph, {x, baseline}, piece.look.size, piece.look.color});
            x += piece.Width();
            if (piece.first > ' ') line.width = x; // spaces at the end don't count
        }
        size = {std::max(size.x, line.width), size.y + heights.line * lineSize * style.lineSpacing};
    }
    for (const Line& line : lines)
        for (std::size_t i = line.begin; i < line.end; ++i)
            (*all)[i].pen.x += (size.x - line.width) * RoomBefore(style.align);
    letters = int(all->size());
    placed = std::move(all);
}

bool BreaksWords(std::string_view text, const TextStyle& style, float width) {
    const std::vector<Piece> pieces = TagReader(style).Read(text);
    return std::ranges::any_of(BreakLines(pieces, width), [&](const Line& line) {
        const bool isTold = line.end == pieces.size() || pieces[line.end - 1].first == '\n';
        return !isTold && !CanBreakBefore(pieces, line.end);
    });
}

void TextLayout::Draw(Painter& painter, const Matrix& world, Vec2 topLeft, Color color, int shown) const {
    if (!placed) return;
    const std::size_t count = shown < 0 ? placed->size() : std::min(std::size_t(shown), placed->size());
    const float step = float(RasterStep(painter.PixelsPerUnit(world), painter.UsualScale()));
    const float scale = painter.UsualScale() * std::exp2(step); // pixels per unit at which letters are rasterised

    const auto draw = [&](const Letter& letter, float border, Color shade) {
        if (!letter.glyph) return;
        const float wanted = letter.size * scale;
        const int fontSize = std::clamp(int(std::lround(wanted)), 1, LARGEST_GLYPH);
        const float unit = wanted > LARGEST_GLYPH ? letter.size / LARGEST_GLYPH : 1 / scale;
        const int pixels = border > 0 ? std::max(1, int(std::lround(border / unit))) : 0;
        const GlyphPicture& picture = letter.glyph->At(fontSize, pixels);
        if (!picture.page) return;
        const Vec2 from{topLeft.x + letter.pen.x + picture.offset.x * unit,
                        topLeft.y - letter.pen.y - picture.offset.y * unit};
        painter.SharpQuad(picture.page.get(), world,
                          {{from.x, from.y - picture.size.y * unit}, {from.x + picture.size.x * unit, from.y}}, shade,
                          picture.part);
    };
    if (outline > 0)
        for (std::size_t i = 0; i < count; ++i)
            draw((*placed)[i], outline, outlineColor.WithAlpha(outlineColor.a * color.a));
    Color TagColor::* const kind = IsBright(color) ? &TagColor::inBrightText : &TagColor::inDarkText;
    for (std::size_t i = 0; i < count; ++i) {
        const Letter& letter = (*placed)[i];
        const Color own = letter.color ? (*letter.color).*kind : Color();
        draw(letter, 0, letter.color ? own.WithAlpha(own.a * color.a) : color);
    }
}

}
