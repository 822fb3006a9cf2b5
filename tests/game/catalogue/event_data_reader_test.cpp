#include "game/catalogue/chart_reader.h"
#include "game/catalogue/event_data_reader.h"
#include <gmock/gmock.h>

namespace turnsong {

// Formats an event as "id tag name(values) time mustHitSection".
static std::string Shown(const NoteEventData& event) {
    return Format("{} {} {}({},{},{}) {} {}", event.id, event.tag, event.eventName, event.eventData1, event.eventData2,
                  event.eventData3, event.startTime, event.mustHitSection);
}

static std::vector<std::string> Shown(const std::vector<NoteEventData>& events) {
    std::vector<std::string> all;
    for (const NoteEventData& event : events) all.push_back(Shown(event));
    return all;
}

TEST(EventDataReader, ReadsEventsAmongTheNotesOfSections) {
    const char* file = R"({"song": {"notes": [
        {"mustHitSection": true, "sectionNotes": [[1500, 3, "Wave", "big", 0.5], ["2000", -1, 2]]},
        {"mustHitSection": "false", "lengthInSteps": 16},
        {"sectionNotes": [[0, "1.9", "a \"b\"", true, null, "c"]]}]}})";
    std::vector<NoteEventData> events(1);
    EventDataReader::ReadSections(file, false, events);
    events.erase(events.begin());
    EXPECT_THAT(Shown(events), testing::ElementsAre("3 Wave Wave(big,0.5,) 1.5 true", "-1 2 2(,,) 2 true",
                                                    "1 a b a \"b\"(True,,c) 0 false"));
    EXPECT_EQ(events[0].name, "1.5 - Wave");

    events.clear();
    EventDataReader::ReadSections(file, true, events);
    EXPECT_EQ(events[0].tag, "Wave-big-0.5");
    EXPECT_EQ(events[1].tag, "2--");
}

TEST(EventDataReader, ReadsEventsInGroups) {
    std::vector<NoteEventData> events;
    EventDataReader::ReadGroups(R"({"song": {"events": [
        [1500, [["Wave", "big", "slow"], ["Lyric", "la", "", "red"]]], [2000], [500, [["Early"]]]]}})",
                                events);
    EXPECT_THAT(Shown(events),
                testing::ElementsAre("-1 Wave-big-slow Wave(big,slow,) 1.5 true",
                                     "-1 Lyric-la- Lyric(la,,red) 1.5 true", "-1 Early-- Early(,,) 0.5 true"));
}

TEST(EventDataReader, KeepsTheEventsBeforeAFault) {
    for (const char* file : {"", "[]", "{\"song\": 3}", "{\"song\": {\"notes\": {}, \"events\": 1}}"}) {
        std::vector<NoteEventData> events;
        EXPECT_THROW(EventDataReader::ReadSections(file, false, events), ChartError) << file;
        EXPECT_THROW(EventDataReader::ReadGroups(file, events), ChartError) << file;
    }
    std::vector<NoteEventData> events;
    EXPECT_THROW(EventDataReader::ReadGroups(R"({"song": {"events": [[1, [["a"]]], [2, "b"]]}})", events), ChartError);
    EXPECT_EQ(events.size(), 1);
    events.clear();
    EventDataReader::ReadSections("{}", false, events);
    EXPECT_TRUE(events.empty());
}

}
