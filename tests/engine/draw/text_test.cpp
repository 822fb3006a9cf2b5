#include "engine/draw/font.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/line_breaks.h"
#include "pixels.h"

using namespace engine;

namespace {

// Records where letters are drawn, in the text's own coordinates, and in which colour.
class Notes : public Painter {
public:
    struct Mark {
        Box box;
        Color color;
    };
    std::vector<Mark> marks;

    void Quad(const Picture*, const Matrix&, Box, Color, Box) override {}
    void SharpQuad(const Picture*, const Matrix&, Box local, Color color, Box) override {
        marks.push_back({local, color});
    }
    void Triangles(const Picture*, const Matrix&, std::span<const Vertex>, std::span<const int>, Color) override {}
    float PixelsPerUnit(const Matrix&) const override { return 1; }
    float UsualScale() const override { return 1; }
};

std::vector<Notes::Mark> Write(std::string_view text, const TextStyle& style = {}, float width = 0, int letters = -1) {
    Notes notes;
    TextLayout(text, style, width).Draw(notes, {}, {}, Color(), letters);
    return notes.marks;
}

int Lines(std::string_view text, float width) {
    return int(std::lround(TextLayout(text, {}, width).Size().y / TextLayout("x", {}, 0).Size().y));
}

}

TEST(Text, TagsChangeTheLookAndAreNotCounted) {
    const auto marks = Write("a<color=#FF0000>b<color=#00ff0080>c</color>d</color>e");
    ASSERT_EQ(marks.size(), 5u);
    const Color expected[] = {{}, RED, {0, 1, 0, 128 / 255.0f}, RED, {}};
    for (int i = 0; i < 5; ++i) EXPECT_EQ(marks[std::size_t(i)].color, expected[i]) << i;

    EXPECT_EQ(TextLayout("a<b>b</b> <i>c</i><size=60>d</size>", {}, 0).Letters(), 5);
    EXPECT_GT(TextLayout("<size=64>x</size>", {}, 0).Size().y, TextLayout("x", {}, 0).Size().y * 1.9f);
    EXPECT_GT(TextLayout("<b>mmm</b>", {}, 0).Size().x, TextLayout("mmm", {}, 0).Size().x);
}

TEST(Text, TagsAreShownAsTextIfSwitchedOff) { EXPECT_EQ(TextLayout("<b>x</b>", {.hasTags = false}, 0).Letters(), 8); }

TEST(Text, InvalidTagsAreShownAsText) {
    for (const auto& [text, letters] :
         std::initializer_list<std::pair<const char*, int>>{{"Miss < 3", 8},
                                                            {"<color=#FF0000><</color> 3", 3},
                                                            {"<color=red>a", 12},
                                                            {"</b>", 4},
                                                            {"a<", 2},
                                                            {"<size=0>", 8},
                                                            {"<>", 2},
                                                            {"", 0}})
        EXPECT_EQ(TextLayout(text, {}, 0).Letters(), letters) << text;
}

TEST(Text, LinesBreakBetweenWordsAndIdeographs) {
    const float word = TextLayout("word", {}, 0).Size().x;
    EXPECT_EQ(Lines("word word word", 0), 1);
    EXPECT_EQ(Lines("word word word", word * 1.2f), 3);
    EXPECT_EQ(Lines("word word word", word * 2.5f), 2);
    EXPECT_EQ(Lines("wordwordword", word * 1.2f), 3); // a word that is longer than a line is broken
    EXPECT_EQ(Lines("a\nb\n", 0), 3);
    EXPECT_EQ(Lines("x", 0.5f), 1);
    EXPECT_TRUE(BreaksWords("word wordword", {}, word * 1.2f));
    EXPECT_FALSE(BreaksWords("word word-word\nword", {}, word * 1.4f));
    const float quoted = TextLayout("« word", {}, 0).Size().x;
    EXPECT_NEAR(TextLayout("wo « word", {}, quoted * 1.01f).Size().x, quoted, 0.1f) << "« stays with its word";
    const float letter = TextLayout("字", {}, 0).Size().x;
    EXPECT_EQ(Lines("漢字漢字", letter * 2.1f), 2);
    EXPECT_EQ(Lines("漢字。漢字", letter * 2.1f), 3); // a full stop never begins a line, so 字 moves with it
    // A Japanese phrase goes to the next line as a whole: この / モードが, not このモー / ドが.
    EXPECT_NEAR(TextLayout("このモードが", {}, letter * 4.5f).Size().x, TextLayout("モードが", {}, 0).Size().x, 0.1f);
    // 得点 / アップ, not 得点アッ / プ.
    EXPECT_NEAR(TextLayout("得点アップ", {}, letter * 4.2f).Size().x, TextLayout("アップ", {}, 0).Size().x, 0.1f);
    EXPECT_NEAR(TextLayout("新しいお知らせが", {}, letter * 5.5f).Size().x, letter * 5, 0.1f); // 新しい / お知らせが
}

TEST(Text, LettersOfAllScriptsAreFoundWithTheirAccents) {
    const FontStyle style;
    const auto& box = FindGlyph(style, "\xEF\xBF\xBE").At(40, 0); // a letter that no font has
    for (const char* letter : {"A", "ß", "Ặ", "đ", "Ж", "語", "你", "한", "ア"}) {
        const auto& picture = FindGlyph(style, letter).At(40, 0);
        EXPECT_TRUE(picture.page) << letter;
        EXPECT_NE(picture.part, box.part) << letter;
    }
    // A letter with accents counts as one letter, even if each accent is a character of its own.
    EXPECT_EQ(TextLayout("a\u0323\u0302", {}, 0).Letters(), 1);
    const auto apart = Write("a\u0323\u0302"), whole = Write("ậ");
    ASSERT_EQ(apart.size(), 1u);
    EXPECT_NEAR(apart[0].box.min.y, whole[0].box.min.y, 2);
    EXPECT_NEAR(apart[0].box.max.y, whole[0].box.max.y, 2);
}

// If the font were chosen for each letter, 音乐 could be drawn in two, because many Japanese fonts have only its first
// letter. The test must pass whatever other fonts the system has.
TEST(Text, EastAsianLettersAreAllOfOneFontForTheSystemLanguage) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in new processes, because the font library remembers the language
    for (const auto& [language, font] : {std::pair("en", "Noto Sans CJK JP"), {"zh-cn", "Noto Sans CJK SC"}}) {
        const auto isOfIt = [&](const char* letter) {
            return &FindGlyph({"", true}, letter) == &FindGlyph({font, true}, letter);
        };
        setenv("FC_LANG", language, true);
        EXPECT_EXIT(std::exit(std::ranges::all_of(std::array{"音", "乐", "ア", "한"}, isOfIt) ? 0 : 1),
                    testing::ExitedWithCode(0), "")
            << language;
    }
    unsetenv("FC_LANG");
}

TEST(Text, PagesOfUnusedLettersAreFreed) {
    Clock clock;
    const Provide<Clock> provided(clock);
    std::map<const Picture*, std::weak_ptr<Picture>> pages;
    for (int size = 400; size < 430; ++size) { // in pixels; four letters of this size fill a page
        clock.unscaled += 10;
        for (const char letter : {'A', 'B', 'C'}) {
            const auto& page = FindGlyph({}, {letter}).At(size, 0).page;
            ASSERT_TRUE(page);
            pages[page.get()] = page;
        }
    }
    EXPECT_LE(std::ranges::count_if(pages, [](const auto& page) { return !page.second.expired(); }), 5);
}

TEST(Text, TheTitleFontDrawsDotsBelowLetters) {
    const TextStyle title{.font = "Cherry Bomb"};
    for (const auto& [dotted, plain] : std::initializer_list<std::pair<const char*, const char*>>{
             {"Ạ", "A"}, {"Ẹ", "E"}, {"Ị", "I"}, {"Ọ", "O"}, {"Ợ", "Ơ"}, {"Ụ", "U"}, {"ậ", "â"}, {"ộ", "ô"}, {"ỵ", "y"}}) {
        const Box with = Write(dotted, title).at(0).box, without = Write(plain, title).at(0).box;
        EXPECT_NEAR(with.max.y, without.max.y, 1) << dotted;
        EXPECT_LT(with.min.y, without.min.y - 2) << dotted;
    }
}

TEST(Text, KanaNextToKanjiUseTheSameFont) {
    const TextStyle title{.font = "Cherry Bomb"};
    const auto width = [](const char* text, const TextStyle& style) { return TextLayout(text, style, 0).Size().x; };
    const TextStyle plain{.isBold = true}; // the style of kanji in titles
    EXPECT_NE(width("れれ", title), width("れれ", plain));
    EXPECT_FLOAT_EQ(width("切れ", title), width("切れ", plain));
}

TEST(Text, CanBeAlignedShownLetterByLetterAndOutlined) {
    const auto left = Write("i\nmmmm", {.align = TextAlign::Left}),
               right = Write("i\nmmmm", {.align = TextAlign::Right});
    EXPECT_LT(left[0].box.max.x, left[2].box.min.x);
    EXPECT_GT(right[0].box.min.x, right[3].box.max.x);
    EXPECT_EQ(Write("abc", {}, 0, 2).size(), 2u);
    EXPECT_EQ(Write("abc", {}, 0, 9).size(), 3u);
    const auto outlined = Write("o", {.outline = 3, .outlineColor = BLUE});
    ASSERT_EQ(outlined.size(), 2u); // the outline is drawn first, below the letter
    EXPECT_EQ(outlined[0].color, BLUE);
    EXPECT_NEAR(outlined[0].box.min.x, outlined[1].box.min.x - 3, 1);
    EXPECT_NEAR(outlined[0].box.max.y, outlined[1].box.max.y + 3, 1);
}

TEST(Text, OutlinesKeepTheirWidthOnLettersThatAreStretched) {
    const auto marks = Write("o", {.size = 4 * LARGEST_GLYPH, .outline = 40});
    ASSERT_EQ(marks.size(), 2u);
    EXPECT_NEAR(marks[1].box.min.x - marks[0].box.min.x, 40, 5);
    EXPECT_NEAR(marks[0].box.max.y - marks[1].box.max.y, 40, 5);
}

TEST(Text, TwoSpacesContinueAtTheTabStop) {
    const auto marks = Write("a  1\nmmm  2\nm m", {.align = TextAlign::Left, .column = 200});
    ASSERT_EQ(marks.size(), 8u);
    EXPECT_NEAR(marks[1].box.min.x, 200, 5);
    EXPECT_NEAR(marks[5].box.min.x, 200, 5);
    EXPECT_LT(marks[7].box.max.x, 100) << "a single space is only a space";
}
