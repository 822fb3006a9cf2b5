#include "engine/base/text.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Text, NumbersAreShownByPattern) {
    const std::tuple<double, const char*, const char*> cases[] = {
        {1234567, "#,###0", "1,234,567"},
        {0, "#,###0", "0"},
        {999, "#,###0", "999"},
        {-1234.5, "#,###0", "-1,235"},
        {2.50, "0.#", "2.5"},
        {2, "0.#", "2"},
        {0.04, "0.#", "0"},
        {-0.04, "0.#", "0"},
        {7, "000", "007"},
        {1.005, "0.00", "1.01"},
        {95.1234, "0.00", "95.12"},
        {1e300, "0", "1e+300"},
        {0.1, "", "0.1"},
        {1e-7, "", "1e-07"},
        {100000, "", "100000"},
    };
    for (const auto& [value, pattern, text] : cases) EXPECT_EQ(ShowNumber(value, pattern), text) << pattern;
    EXPECT_EQ(ShowNumber(0.1f), "0.1");
}

TEST(Text, FormatInsertsArgumentsInAnyOrder) {
    EXPECT_EQ(Format("{1} of {0:#,###0} {{x}}", 12345, "two"), "two of 12,345 {x}");
    EXPECT_EQ(Format("{} and {}", 1, 2.5f), "1 and 2.5");
    EXPECT_EQ(Format("{7} {", 1), "{7} {");
}

TEST(Text, ReadNumberRejectsAnythingButANumber) {
    EXPECT_EQ(ReadNumber(" 2.5 "), 2.5);
    EXPECT_EQ(ReadNumber("+3"), 3);
    for (const char* text : {"", "2,5", "2.5x", "nan", "inf", "1e999", "+-1"})
        EXPECT_EQ(ReadNumber(text), std::nullopt) << text;
    EXPECT_EQ(ReadInteger("99999999999999999999"), std::nullopt);
}

TEST(Text, ReadColorKnowsTheShortForm) {
    EXPECT_EQ(ReadColor("#f80"), ReadColor("#FF8800"));
    EXPECT_EQ(ReadColor("#f808"), ReadColor("#ff880088"));
    EXPECT_EQ(ReadColor("#0000ff80"), (Color{0, 0, 1, 128 / 255.0f}));
    for (const char* bad : {"", "#", "#ff", "#ff880", "#ff8800f", "#ggg", "ff8800"})
        EXPECT_EQ(ReadColor(bad), std::nullopt) << bad;
}

TEST(Text, DatesHaveOneFormat) {
    const char* text = "2024-02-29T23:59:58Z";
    EXPECT_EQ(StoreDate(ReadDate(text).value()), text);
    for (const char* bad : {"2023-02-29T00:00:00Z", "2024-02-29", "02/29/2024 23:59", "2024-02-29T24:00:00Z", ""})
        EXPECT_EQ(ReadDate(bad), std::nullopt) << bad;
}

TEST(Text, SearchAndUppercaseWorkInEveryScript) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"Sơn Tùng ĐÊM", "SƠN TÙNG ĐÊM", "sontungdem"},
        {"Fußgänger Ørsted", "FUSSGÄNGER ØRSTED", "fussgangerorsted"},
        {"Ёлка Й", "ЁЛКА Й", "елкаи"},
        {"Café São", "CAFÉ SÃO", "cafesao"},
        {"ガラス・한국 中文", "ガラス・한국 中文", "ガラス한국中文"},
        {"がらす Ｂｏａｔ　２", "がらす ＢＯＡＴ　２", "ガラスboat2"},
        {"ｶﾞﾗｽ ｻｰﾌﾟ", "ｶﾞﾗｽ ｻｰﾌﾟ", "ガラスサープ"},
        {"カ\u3099 \u1112\u1161\u11ab", "カ\u3099 \u1112\u1161\u11ab", "ガ한"},
        {"One, Two,\nFour!", "ONE, TWO,\nFOUR!", "onetwo\nfour"},
        {"e\u0301", "E\u0301", "e"},
    };
    for (const auto& [text, capitals, plain] : cases) {
        EXPECT_EQ(ToUpper(text), capitals);
        EXPECT_EQ(ForSearch(text), plain);
        EXPECT_EQ(ForSearch(capitals), plain);
    }
    EXPECT_EQ(ToLower("ÀÉÎ ЖЩ ĐƠ"), "àéî жщ đơ");
}

TEST(Text, Utf8IsConvertedBothWays) {
    const std::string text = "aé한🎵";
    EXPECT_EQ(FromUtf8(text).size(), 4u);
    EXPECT_EQ(ToUtf8(FromUtf8(text)), text);
    EXPECT_EQ(FromUtf8("\xC3(\xFF\xED\xA0\x80").substr(0, 3), U"\uFFFD(\uFFFD");
}

}
}
