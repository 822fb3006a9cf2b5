#include "game/core/player_storage.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

static void Choose(const char* key, const char* id) { ApplicationStorage::SetValue(key, std::string(id)); }
static bool IsChosen(const char* key) { return !ApplicationStorage::GetTypedValue(key, std::string()).empty(); }

static Ref<Character> AddSinger(Object& stage, const char* name) {
    Object* singer = stage.AddNew(name);
    singer->position.x = float(stage.children.size());
    return singer->Add<Character>();
}

TEST(RunSetup, AChosenStageHoldsForOneRunAndKeepsSongAndSingers) {
    SongRun run({.notes = {{1, 0}, {2, 0}}});
    MapData& own = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    MapData& other = run.AddSong("s2", {{1, 0}});
    own.myPlayer = AddSinger(*own.object, "Mo");
    other.myPlayer = AddSinger(*other.object, "Lu");
    other.myPlayers = {other.myPlayer, AddSinger(*other.object, "Su")};
    own.myPlayer->tag = "his";
    Choose("MAP-InUseCharacter", "s2");
    run.Frames(5);

    const MapData& stage = *run.game->mapData;
    EXPECT_TRUE(stage.object->name.starts_with("s2"));
    EXPECT_EQ(run.game->musicController->levelData->numNote, 2) << "the chart is the song's own";
    EXPECT_EQ(stage.myPlayer->tag, "his");
    EXPECT_EQ(stage.myPlayer->object->position.x, 1) << "in the place of the stage's own singer";
    EXPECT_EQ(std::ranges::count(stage.myPlayers, stage.myPlayer), 1);
    EXPECT_FALSE(IsChosen("MAP-InUseCharacter"));
}

TEST(RunSetup, AStorySongUsesUpStageAndOpponentAndKeepsTheMusicForLater) {
    SongRun run({.notes = {{1, 0}}});
    MapData& own = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    MapData& other = run.AddSong("s2", {{1, 0}, {2, 1}});
    for (MapData* stage : {&own, &other}) {
        Object* words = stage->object->AddNew("words of " + stage->object->name);
        words->SetActive(false);
        words->Add<LogicTrigger>()->OnEnableEvent.calls = {{AddSinger(*stage->object, "singer"), "SetEnabled", false}};
        stage->opPlayer = stage->object->Child("singer")->Get<Character>();
        stage->listEndAnimation = {words};
    }
    run.level->gameMode = GameMode::StoryMode;
    for (const char* key : {"MAP-InUseCharacter", "SONG-InUseCharacter"}) Choose(key, "s2");
    Choose("OP-InUseCharacter", "gone");
    run.Frames(5);

    const MapData& stage = *run.game->mapData;
    EXPECT_TRUE(stage.object->name.starts_with("s2"));
    EXPECT_FALSE(stage.object->Child("words of s2"));
    stage.object->Child("words of stage")->SetActive(true);
    EXPECT_FALSE(stage.opPlayer->IsEnabled())
        << "the closing animation is the song's own, and acts on the singer of this stage";
    EXPECT_EQ(run.game->musicController->levelData->numNote, 1);
    EXPECT_FALSE(IsChosen("MAP-InUseCharacter") || IsChosen("OP-InUseCharacter"));
    EXPECT_TRUE(IsChosen("SONG-InUseCharacter"));
}

TEST(RunSetup, ObjectsThatExplainANoteComeToAChosenStageToo) {
    SongRun run({.notes = {{1, 0}}});
    Object& own = *run.app.resources.Find<Template>("maps/s1")->object;
    Vesk::NoteEventItem firstOne;
    firstOne.eventType = Vesk::NoteEventType::GENERATE_NOTE;
    firstOne.onTrigger.calls = {{own.AddNew("advice")->Add<LogicTrigger>(), "Hide"}};
    own.Add<DataEventHandler>()->listNoteEvents = {firstOne};
    run.AddSong("s2", {{1, 0}});
    Choose("MAP-InUseCharacter", "s2");
    run.Frames(5);
    EXPECT_TRUE(run.game->mapData->object->name.starts_with("s2"));
    EXPECT_TRUE(run.game->mapData->object->Child("advice"));
}

TEST(RunSetup, AChosenSongIsHeardOnTheStage) {
    SongRun run({.notes = {{1, 0}}});
    run.AddSong("s2", {{1, 0}, {2, 1}, {3, 2}});
    Choose("SONG-InUseCharacter", "s2");
    run.Frames(5);
    EXPECT_TRUE(run.game->mapData->object->name.starts_with("stage"));
    EXPECT_EQ(run.game->musicController->levelData->numNote, 3);
    EXPECT_FALSE(IsChosen("SONG-InUseCharacter"));
}

TEST(RunSetup, AChosenSongKeepsItsSides) {
    SongRun run({.notes = {{1, 0}}});
    run.AddSong("s2", {{1, 0}});
    run.level->GetSong("s2")->isDataSwap = true;
    Choose("SONG-InUseCharacter", "s2");
    run.RunTo(0.5);
    EXPECT_TRUE(run.Note(1)->isOpponent);
}

TEST(RunSetup, AnEventKeepsItsMusicAndTheChoiceForLater) {
    SongRun run({.notes = {{1, 0}}});
    run.AddSong("s2", {{1, 0}, {2, 1}});
    run.level->gameMode = GameMode::EventMode;
    Choose("SONG-InUseCharacter", "s2");
    run.Frames(5);
    EXPECT_EQ(run.game->musicController->levelData->numNote, 1);
    EXPECT_TRUE(IsChosen("SONG-InUseCharacter"));
}

TEST(RunSetup, OwnMusicIsPlayedWithTheNotesAndTheStageOfTheSongThatWasPicked) {
    SongRun run({.notes = {{1, 0}}});
    run.AddSong("s2", {{1, 0}, {2, 1}});
    run.level->customAudioClip = std::make_shared<Sound>();
    run.level->customAudioClip->Samples().resize(44100);
    for (const char* key : {"MAP-InUseCharacter", "SONG-InUseCharacter"}) Choose(key, "s2");
    run.Frames(5);
    EXPECT_TRUE(run.game->mapData->object->name.starts_with("stage"));
    EXPECT_EQ(run.game->musicController->levelData->numNote, 1);
    EXPECT_TRUE(IsChosen("MAP-InUseCharacter") && IsChosen("SONG-InUseCharacter"));
}

TEST(RunSetup, AFilmWithTheMusicOfItsSongIsSilentIfOtherMusicIsPlayed) {
    const struct {
        const char *choice, *filmed;
        bool isSilent;
    } cases[] = {{"", "s1", false},
                 {"MAP-InUseCharacter", "s2", true},
                 {"SONG-InUseCharacter", "s1", true},
                 {"the player's own music", "s1", true}};
    for (const auto& [choice, filmed, isSilent] : cases) {
        SongRun run({.notes = {{1, 0}}});
        run.AddSong("s2", {{1, 0}});
        MapData& stage = *run.app.resources.Find<Template>(Format("maps/{}", filmed))->object->Get<MapData>();
        stage.videoPlayer = stage.object->AddNew("film")->Add<VideoPlayer>();
        stage.videoPlayer->object->Add<YoutubeVideoPlayer>();
        if (std::string_view(choice).ends_with("InUseCharacter")) Choose(choice, "s2");
        else if (*choice) run.level->customAudioClip = std::make_shared<Sound>();
        run.Frames(5);
        const Ref<MusicPlayer> player = run.game->musicController->musicPlayer;
        EXPECT_EQ(dynamic_cast<const YoutubeVideoPlayer&>(*player).isVideoOnly, isSilent) << choice;
        EXPECT_EQ(run.game->mapData->videoPlayer->volume, isSilent ? 0 : 1) << choice;
    }
}

TEST(RunSetup, AMissingStageOrSongLeavesTheSongAsItIs) {
    SongRun run({.notes = {{1, 0}}, .content = GameContent()});
    for (const char* key : {"MAP-InUseCharacter", "SONG-InUseCharacter"}) Choose(key, "gone");
    run.Frames(5);
    EXPECT_TRUE(run.game->isLevelLoaded);
    EXPECT_TRUE(run.app.log.Has("gone"));
    EXPECT_FALSE(IsChosen("MAP-InUseCharacter") || IsChosen("SONG-InUseCharacter"));
}

TEST(RunSetup, ChoicesThatAreNotAllowedAreKeptForLater) {
    SongRun run({.notes = {{1, 0}}});
    run.AddSong("s2", {});
    run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>()->isAllowChangeCharacter = false;
    GameConfig::CUSTOM_MAP_OR_SONG_ENABLE = GameConfig::CUSTOM_MAP_ENABLE;
    for (const char* key : {"MAP-InUseCharacter", "SONG-InUseCharacter"}) Choose(key, "s2");
    run.Frames(5);
    EXPECT_TRUE(run.game->mapData->object->name.starts_with("stage"));
    EXPECT_TRUE(IsChosen("MAP-InUseCharacter") && IsChosen("SONG-InUseCharacter"));
}

}
