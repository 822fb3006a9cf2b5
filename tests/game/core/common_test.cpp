#include "engine/base/log.h"
#include "game/core/common_extensions.h"
#include "game/core/random_util.h"
#include "game/core/text_utils.h"
#include "game/core/time_stamp.h"
#include "game/core/time_utils.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

TEST(CommonExtensions, WritesOrdinalNumbers) {
    const std::pair<int, const char*> ordinals[] = {{1, "1st"},   {2, "2nd"},     {3, "3rd"},
                                                    {4, "4th"},   {11, "11th"},   {12, "12th"},
                                                    {21, "21st"}, {111, "111th"}, {122, "122nd"}};
    for (const auto& [number, text] : ordinals) EXPECT_EQ(CommonExtensions::ToOrdinal(number), text);
    EXPECT_THROW(CommonExtensions::ToOrdinal(0), std::exception);
}

TEST(CommonExtensions, ComparesNumbersAndFormatsTheOperator) {
    EXPECT_TRUE(CommonExtensions::Compare(CompareMode::LESS_THAN, 1, 2));
    EXPECT_FALSE(CommonExtensions::Compare(CompareMode::MORE_THAN, 2.0f, 2.0f));
    EXPECT_TRUE(CommonExtensions::Compare(CompareMode(9), 2, 2)) << "an unknown operator tests equality";
    EXPECT_EQ(CommonExtensions::GetOperatorText(CompareMode::LESS_THAN, "#FF0000"), "<color=#FF0000><</color>");
}

TEST(CommonExtensions, MakesFileNamesOfTextsAndAddresses) {
    EXPECT_EQ(CommonExtensions::RemoveInvalidFileChars("my song (live)!.mp3"), "mysonglive.mp3");
    EXPECT_EQ(CommonExtensions::GetDifficultyName(DifficultMode::hell), "-hell");
    EXPECT_EQ(CommonExtensions::GetDifficultyName(DifficultMode::normal), "");

    Log log;
    Provide<Log> provided(log);
    const std::pair<const char*, const char*> paths[] = {
        {"https://cdn.example/banners/a b.png?x=1", "cache/cdn.example/banners/a20bpng"},
        {"https://cdn.example/../../secret", "cache/cdn.example///secret"},
        {"https://../secret", ""},
        {"no address", ""}};
    for (const auto& [url, path] : paths) EXPECT_EQ(CommonExtensions::GetCachePathForUrl(url, "cache"), path);
}

TEST(TimeUtils, ShowsSecondsAsClockAndAsDuration) {
    const std::tuple<int, const char*, const char*> times[] = {
        {0, "00", "0sec"},         {65, "01:05", "1m 5sec"},        {600, "10:00", "10m 0sec"},
        {3600, "1:00", "1h 0sec"}, {3661, "1:01:01", "1h 1m 1sec"}, {90061, "1:1:01:01", "1d 1h 1m 1sec"}};
    for (const auto& [seconds, clock, duration] : times) {
        EXPECT_EQ(TimeUtils::FormatClock(seconds), clock);
        EXPECT_EQ(TimeUtils::FormatDuration(seconds), duration);
    }
    EXPECT_EQ(TimeUtils::FormatThousands(1234567), "1,234,567");
    EXPECT_EQ(TimeUtils::FormatThousands(2.5), "3");
    EXPECT_EQ(CommonExtensions::FormatCountdown(std::chrono::seconds(93784)), "01d - 02:03:04");
}

TEST(TextUtils, RemovesAccentsFromVietnameseLettersOnly) {
    EXPECT_EQ(TextUtils::RemoveVietnameseAccents("Sơn Tùng ĐỘ ÿ 日"), "Son Tung DO ÿ 日");
}

TEST(TextUtils, RecognisesEmailAddresses) {
    for (const char* good : {"first.last@site.org", "A+B@SITE.CO.UK", "a@b-c.d", "a@b.c\n"})
        EXPECT_TRUE(TextUtils::IsValidEmail(good)) << good;
    for (const char* bad :
         {"", "a.b.c", "a..b@c.d", ".a@c.d", "a@c", "a@-c.d", "a@c-.d", "a b@c.d", "a@b@c.d", "a@c.d\n\n"})
        EXPECT_FALSE(TextUtils::IsValidEmail(bad)) << bad;
    EXPECT_FALSE(TextUtils::IsValidEmail(std::string(1 << 20, 'a') + "@b.c"))
        << "a very long one, without a noticeable delay";
}

TEST(TimeStamp, IsReadBackToTheMinuteUnlessItIsInvalid) {
    const Date date = *ReadDate("2026-12-25T15:38:59Z");
    EXPECT_EQ(StampOf(date), "12/25/2026 15:38");
    EXPECT_EQ(ReadStamp("12/25/2026 15:38"), date - std::chrono::seconds(59));
    for (const char* broken : {"", "never", "25/12/2026 15:38", "12/25/2026 25:00", "12/25/2026 15:61",
                               "12-25-2026 15:38", "02/30/2026 15:38", "12/25/0001 00:00", "12/25/9999 00:00"})
        EXPECT_FALSE(ReadStamp(broken)) << broken;
}

TEST(RandomUtil, TakesNoElementTwice) {
    Random random(3);
    const std::vector<int> all{1, 2, 3, 4, 5, 6};
    const auto some = RandomUtil::TakeRandom(all, 4, random);
    EXPECT_EQ(std::set<int>(some.begin(), some.end()).size(), 4u);
    EXPECT_NE(RandomUtil::TakeRandom(all, 9, random), all);
    EXPECT_TRUE(RandomUtil::TakeRandom(all, 0, random).empty());
}

}
