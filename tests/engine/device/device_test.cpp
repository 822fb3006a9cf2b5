#include "engine/base/log.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

TEST(Device, OpensWebAddressesOnly) {
    Log log;
    const Provide<Log> provided(log);
    Device device;
    const struct {
        const char* address;
        bool isOpened;
    } cases[] = {
        {"https://example.org/a?b=c&d", true},
        {"HTTP://example.org", true},
        {"", false},
        {"https://", false},
        {"file:///etc/passwd", false},
        {"javascript:alert(1)", false},
        {"example.org", false},
        {"https://a\nb", false},
        {"https://a b", false},
    };
    for (const auto& c : cases) EXPECT_EQ(device.OpenLink(c.address), c.isOpened) << c.address;
    EXPECT_EQ(device.openedLinks.size(), 2u);
}

TEST(Device, KeepsItsIdAndSharesItWithNoOther) {
    Settings settings, otherSettings;
    Device device, again, other;
    device.TakeId(settings);
    again.TakeId(settings);
    other.TakeId(otherSettings);
    EXPECT_EQ(device.id.size(), 36u);
    EXPECT_EQ(device.id, again.id);
    EXPECT_NE(device.id, other.id);
}

TEST(Analytics, KeepsEventsInAFile) {
    Clock clock;
    const Provide<Clock> provided(clock);
    clock.RunByHand(*ReadDate("2026-06-15T12:00:00Z"));
    const TemporaryFolder folder;
    const auto file = folder / "events.log";
    Analytics analytics;
    analytics.Note("too early");
    analytics.KeepEvents(file);
    analytics.Note("song_end", 0.5f);
    std::string line;
    std::getline(std::ifstream(file), line);
    EXPECT_EQ(line, "2026-06-15T12:00:00Z song_end 0.5");
    EXPECT_EQ(analytics.events.size(), 2u);
}

TEST(Analytics, TakesValuesFromAFileAndIsReadyWithoutOne) {
    Log log;
    const Provide<Log> provided(log);
    const TemporaryFolder folder;
    const auto file = folder / "values.json";
    std::ofstream(file) << R"({"text": "a", "number": 0.25, "broken": []})";
    Analytics analytics;
    EXPECT_FALSE(analytics.IsReady());
    analytics.LoadValues(file);
    EXPECT_EQ(analytics.Value("text"), "a");
    EXPECT_EQ(analytics.Value("number"), "0.25");
    EXPECT_EQ(analytics.Value("broken"), std::nullopt);
    EXPECT_TRUE(log.Has("/broken"));
    std::ofstream(file) << "{\n\"one\": 1\n\"two\": 2}";
    analytics.LoadValues(file);
    EXPECT_TRUE(log.Has("line 3")) << "where a comma is missing";

    Analytics none;
    none.LoadValues(folder / "none.json");
    EXPECT_TRUE(none.IsReady());
    EXPECT_EQ(none.Value("text"), std::nullopt);
}
