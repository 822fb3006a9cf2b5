#include "engine/app/app.h"
#include "engine/store/files.h"
#include "game/catalogue/note_event_data.h"
#include "game/catalogue/note_mapping_data.h"
#include "game/core/binary_data_store.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(BinaryDataStore, GivesBackWhatWasSaved) {
    const TemporaryFolder folder;
    App app({.hasWindow = false, .data = folder, .sound = {.isSilent = true}});
    BinaryDataStore::Save(NoteEventData(3, "tag", "Screen Shake", "1", "", "", true, 2.5f), "shake");
    const auto loaded = BinaryDataStore::Load<NoteEventData>("shake");
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->eventName, "Screen Shake");
    EXPECT_EQ(loaded->startTime, 2.5f);
    EXPECT_FALSE(BinaryDataStore::Load<NoteEventData>());
    EXPECT_FALSE(BinaryDataStore::Load<NoteMatch>("shake")) << "another type was saved";
    EXPECT_ANY_THROW(BinaryDataStore::Save(NoteEventData(), "../outside"));
}

}
