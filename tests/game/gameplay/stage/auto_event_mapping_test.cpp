#include "game/gameplay/stage/auto_event_mapping.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

static Vesk::NoteEventItem Event(const char* name, const char* one, const char* two = "", const char* three = "") {
    Vesk::NoteEventItem event;
    event.eventName = name;
    event.mappingEventData1 = one;
    event.mappingEventData2 = two;
    event.mappingEventData3 = three;
    return event;
}

TEST(AutoEventMapping, FillsOneKindOfPlaceholderInEachText) {
    const struct {
        const char *pattern, *filled;
    } cases[] = {{"$1-$2", "a-$2"}, {"$12", "a2"}, {"$1$1", "aa"}, {"x", "x"}, {"", "a"},
                 {"$2", "b"},       {"$7", "a"},   {"$x", "a"},    {"$", "a"}, {"$$1", "a"}};
    for (const auto& [pattern, filled] : cases) {
        AutoEventMapping macros;
        macros.autoEvents = {{"storm", {Event("shake", pattern)}}, {"Storm", {Event("never", "")}}};
        const auto events = macros.GetMappingNotes(Event("storm", "a", "b", "c"));
        ASSERT_EQ(events.size(), 1u);
        EXPECT_EQ(events[0].noteTag, std::string("shake_") + filled + "_b_c") << pattern;
    }
}

TEST(AutoEventMapping, EventsOfAMacroGetItsTimes) {
    BareGame bare;
    auto macros = std::make_shared<AutoEventMapping>();
    macros->autoEvents = {{"storm", {Event("Screen Shake", "$1"), Event("Lyric", "Oh!")}}};
    auto& song = *bare.game.root.AddNew("song")->Add<DataEventHandler>();
    song.macros = macros;
    song.listNoteEvents = {Event("calm", "1"), Event("storm", "2")};
    song.listNoteEvents[1].curBeats = {8, 16};
    bare.game.Frame(0.01);
    ASSERT_EQ(song.listNoteEvents.size(), 4u);
    EXPECT_EQ(song.listNoteEvents[2].triggerType, Vesk::NoteEventTriggerType::Screen_Shake);
    EXPECT_EQ(song.listNoteEvents[2].mappingEventData1, "2");
    EXPECT_EQ(song.listNoteEvents[3].curBeats, (std::vector{8, 16}));
}

}
