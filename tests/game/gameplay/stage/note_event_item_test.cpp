#include "game/gameplay/stage/note_event_item.h"
#include <gtest/gtest.h>

namespace turnsong::Vesk {

static NoteEventItem Named(const char* eventName) {
    return {0, "tag", eventName, " 1 ", "", "", true, NoteEventType::DATA_MUSIC_TRIGGER, 2.5f, 0, -1};
}

TEST(NoteEventItem, NamesChooseWhatTheGameDoes) {
    EXPECT_EQ(Named("Screen Shake").triggerType, NoteEventTriggerType::Screen_Shake);
    EXPECT_EQ(Named("Set_Cam_Zoom").triggerType, NoteEventTriggerType::Set_Cam_Zoom);
    EXPECT_EQ(Named("screen shake").triggerType, NoteEventTriggerType::None);
    EXPECT_EQ(Named(" Screen Shake").triggerType, NoteEventTriggerType::None);
    EXPECT_EQ(Named(" Screen Shake").eventName, "Screen Shake");
    EXPECT_EQ(Named("Lyric").mappingEventData1, "1");
}

TEST(NoteEventItem, KeepsItsTimesInOrderAndOnce) {
    NoteEventItem item = Named("Lyric");
    for (float time : {1.0f, 2.5f, -1.0f}) item.AddStartTime(time);
    EXPECT_EQ(item.startTimes, (std::vector{1.0f, 2.5f}));
    EXPECT_TRUE(item.curSteps.empty() && item.curBeats.empty());
    EXPECT_TRUE(item.ToString().ends_with(" - triggerType = Lyric - ignoreGenerateNote = False - startTimes = 1,2.5"));
}

}
