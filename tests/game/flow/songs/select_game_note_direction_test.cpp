#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/flow/songs/select_game_note_direction.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

class NoteDirections : public testing::Test, protected BareGame {
    Settings settings;
    Provide<Settings> provided{settings};
};

TEST_F(NoteDirections, BeginWithThatOfTheTemplateUnlessItIsLocked) {
    Object& object = *game.root.AddNew("arrows");
    auto& arrows = *object.Add<SelectGameNoteDirection>();
    for (auto* tab : {&arrows.tabNoteUp, &arrows.tabNoteDown}) *tab = object.AddNew("")->Add<TabHeader>();
    arrows.iconNoteUpLock = object.AddNew("lock");
    arrows.noteDirection = NoteDirection::DOWN_TO_UP;
    for (const char* id : {"first", "second"}) {
        const auto song = std::make_shared<Song>();
        song->id = id;
        arrows.Init(song, GameMode::FreePlay);
        EXPECT_EQ(arrows.noteDirection, NoteDirection::UP_TO_DOWN);
        song->UnlockNoteUp(GameMode::FreePlay);
        arrows.Init(std::make_shared<Song>(*song), GameMode::FreePlay);
        EXPECT_EQ(arrows.noteDirection, NoteDirection::DOWN_TO_UP);
    }
}

}
