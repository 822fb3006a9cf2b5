#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(ReceptorRow, AttachedObjectsMoveToItsReplacement) {
    SongRun run({.notes = {{3, 0}}});
    Template row;
    row.object = std::make_unique<Object>("row");
    auto controller = row.object->Add<TapAreaController>();
    controller->sNotesLayer1 = {row.object->AddNew("lane")->AddNew("receptor")->Add<Sprite>()};
    run.RunTo(1);
    run.game->ChangeTapArea(row);
    const Ref<Object> old = run.game->rows[0].area;
    old->AddNew("ribbon")->Add<Sprite>();
    run.game->ChangeTapArea(row);

    const Object& next = *run.game->rows[0].area;
    EXPECT_FALSE(old);
    EXPECT_EQ(next.children.size(), 2) << "its own receptors, and the ribbon";
    EXPECT_TRUE(next.Child("ribbon"));
    EXPECT_TRUE(next.IsActive());
}

}
