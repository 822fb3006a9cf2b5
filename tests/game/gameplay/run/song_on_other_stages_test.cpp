// Tests what stays the same when a song is played on a different stage, because it changes stages or because the player
// chose one.
#include "game/core/player_storage.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/event_handler.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

static void AddEvents(Object& stage, const char* tag, std::vector<float> times) {
    Vesk::NoteEventItem event;
    event.noteTag = tag;
    event.eventType = Vesk::NoteEventType::DATA_MUSIC_TRIGGER;
    event.startTimes = std::move(times);
    stage.Add<DataEventHandler>()->listNoteEvents = {event};
}

static void AddOpponent(MapData& stage, const char* tag) {
    stage.opPlayer = stage.object->AddNew("opponent")->Add<Character>();
    stage.opPlayer->tag = tag;
}

TEST(SongOnOtherStages, KeepsItsOwnEvents) {
    for (const bool isChosen : {false, true}) {
        SongRun run({.notes = {{20, 0}}});
        std::string raised;
        run.app.game.root.AddNew("events")->Add<Vesk::EventHandler>()->onMusicEvent.Add(
            ForEver(), [&](const Vesk::NoteEventItem& event) { raised += event.noteTag + " "; });
        AddEvents(*run.AddSong("there", {}).object->AddNew("events"), "other", {0.5f, 1, 1.5f});
        Object& own = *run.app.resources.Find<Template>("maps/s1")->object;
        AddEvents(*own.AddNew("events"), "own", {1, 2});
        if (isChosen) PlayerStorage::InUse.Set("MAP-", "there");
        else own.Add<AllModLoader>()->listMapId = {{0, "there"}};
        run.RunTo(3);
        EXPECT_EQ(raised, "own own ") << isChosen;
    }
}

TEST(SongOnOtherStages, BringsItsSingersToAChosenStage) {
    SongRun run({.notes = {{20, 0}}});
    AddOpponent(run.AddSong("there", {}), "of the song");
    AddOpponent(run.AddSong("chosen", {}), "of the stage");
    run.app.resources.Find<Template>("maps/s1")->object->Add<AllModLoader>()->listMapId = {{0, "there"}};
    PlayerStorage::InUse.Set("MAP-", "chosen");
    run.RunTo(1);
    EXPECT_EQ(run.game->mapData->opPlayer->tag, "of the song");
}

}
