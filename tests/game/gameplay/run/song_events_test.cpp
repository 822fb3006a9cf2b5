#include "game/gameplay/stage/event_handler.h"
#include "game/ui/widgets/text_animation.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

using namespace Vesk;

// A run with two opponents, one of which is hidden.
class SongEvents : public testing::Test {
protected:
    SongEvents() {
        run.app.game.root.AddNew("events")->Add<EventHandler>();
        MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
        for (const char* name : {"Pell", "Huff"})
            stage.opPlayers.push_back(stage.object->AddNew(name)->Add<Character>());
        stage.opPlayers[1]->object->SetActive(false);
        stage.opPlayer = stage.opPlayers[0];
        run.RunTo(1);
    }
    // Gives the stage a reaction to a tag, and raises an event with this tag.
    void Happen(NoteEventTriggerType what, std::string data1, std::string data2 = "", std::string data3 = "",
                std::vector<std::string> data2ByLanguage = {}) {
        NoteEventItem item(NoteEventItem::ANY_ID, "now", "", "", "", "", false, NoteEventType::DATA_MUSIC_TRIGGER, -1,
                           -1, -1);
        item.triggerType = what;
        item.mappingEventData1 = std::move(data1);
        item.mappingEventData2 = std::move(data2);
        item.mappingEventData3 = std::move(data3);
        item.mappingEventData2List = std::move(data2ByLanguage);
        EventHandler::ins->reactions.clear();
        EventHandler::ins->AppendNoteEventListener({item});
        EventHandler::ins->HandleEvent(NoteEventType::DATA_MUSIC_TRIGGER, 0, "now", false);
        run.Frames(1);
    }

    SongRun run{{.notes = {{3, 0}}}};
};

TEST_F(SongEvents, ChangeTheSpeedOfTheNotes) {
    Happen(NoteEventTriggerType::Change_Scroll_Speed, "2", "0");
    EXPECT_FLOAT_EQ(run.game->boxSpeed, 12.5f);
    Happen(NoteEventTriggerType::Change_Scroll_Speed, "nonsense", "0");
    EXPECT_FLOAT_EQ(run.game->boxSpeed, 6.25f);
    Call{.operation = "ChangeSpeed", .argument = 8.0f, .inScene = "GameController"}.Run();
    EXPECT_FLOAT_EQ(run.game->boxSpeed, 8);
}

TEST_F(SongEvents, BringAnotherSinger) {
    const MapData& stage = *run.game->mapData;
    const Ref<Character> first = stage.opPlayer;
    Happen(NoteEventTriggerType::Change_Character, "dad", "huff");
    EXPECT_TRUE(stage.opPlayer->object->name.starts_with("Huff"));
    EXPECT_TRUE(stage.opPlayer->object->IsActive());
    EXPECT_FALSE(first->object->IsActive());
    Happen(NoteEventTriggerType::Change_Character, "dad", "nobody");
    EXPECT_TRUE(stage.opPlayer->object->name.starts_with("Huff"));
}

TEST_F(SongEvents, CallSingersByTheirPlacesOnTheStage) {
    run.level->isSwapCharacter = true;
    run.game->mapData->SwapCharacter();
    Happen(NoteEventTriggerType::Change_Character, "dad", "huff");
    EXPECT_TRUE(run.game->mapData->myPlayer->object->name.starts_with("Huff"));
}

TEST_F(SongEvents, ShowLyrics) {
    Happen(NoteEventTriggerType::Lyric, "", "oh");
    EXPECT_TRUE(run.app.log.Has("Can not find TextAnimation"));
    Object& stage = *run.game->mapData->object;
    for (Object* place : {stage.AddNew("low"), stage.AddNew("balcony")->AddNew("high")}) {
        place->Add<TextAnimation>()->textUI = place->Add<Label>();
        place->SetActive(false);
    }
    const struct {
        const char* place;
        const char* color;
        std::vector<std::string> byLanguage; // the second one is in the player's language
        const char* shownAt;
        const char* shown;
    } cases[] = {{"", "", {}, "low", "oh"},
                 {"nowhere", "", {"xin", "yes", "ja"}, "low", "yes"},
                 {"balcony/high", "\"ff0000\"", {"xin"}, "balcony/high", "<color=#ff0000>oh</color>"}};
    for (const auto& [place, color, byLanguage, shownAt, shown] : cases) {
        Happen(NoteEventTriggerType::Lyric, place, "oh", color, byLanguage);
        EXPECT_TRUE(stage.Child(shownAt)->IsActive()) << place;
        EXPECT_EQ(stage.Child(shownAt)->Get<Label>()->text, shown) << place;
    }
}

TEST_F(SongEvents, CanReplaceANote) {
    NoteEventItem item(0, "", "", "", "", "", true, NoteEventType::GENERATE_NOTE, -1, -1, -1);
    item.ignoreGenerateNote = true;
    EventHandler::ins->AppendNoteEventListener({item});
    run.RunTo(3);
    EXPECT_FALSE(run.Note(3));
}

}
