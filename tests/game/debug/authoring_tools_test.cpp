#include "game/core/binary_data_store.h"
#include "game/debug/beat_recorder.h"
#include "game/debug/in_game_debug_controller.h"
#include "game/debug/test_map.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(InGameDebug, ActsOnTheSongAndDoesNothingWithoutOne) {
    SongRun run({.notes = {{25, 0}}});
    auto& panel = *run.app.game.root.AddNew("panel")->Add<InGameDebugController>();
    auto& field = *run.app.game.root.AddNew("field")->Add<TextField>();
    panel.inputFieldNextGameIndex = &field;
    run.RunTo(1);
    panel.DebugSkipTime(10);
    run.Frames(2);
    EXPECT_NEAR(run.game->clock.time, 11, 0.2);
    panel.DebugSwapCharacter();
    EXPECT_TRUE(run.level->isSwapCharacter);
    for (const char* number : {"", "x", "1.5", "99999999999"}) {
        field.text = number;
        panel.DebugNextGame();
        EXPECT_FALSE(run.game->IsLeaving()) << number;
    }
    field.text = " 0 ";
    panel.DebugNextGame();
    EXPECT_TRUE(run.game->IsLeaving());

    GameController::THIS = nullptr;
    for (const Operation& operation : InGameDebugController::ItsType().operations)
        if (operation.name != "SetEnabled") EXPECT_NO_THROW(operation.call(BeginOf(panel), 1)) << operation.name;
}

TEST(InGameDebug, EndsASongOnceAndNotAfterItWasLost) {
    for (const bool isLost : {false, true}) {
        SongRun run({.notes = {{25, 0}}});
        auto& panel = *run.app.game.root.AddNew("panel")->Add<InGameDebugController>();
        run.RunTo(1);
        run.game->score = 100;
        if (isLost) run.game->PreGameOver();
        else panel.DebugEndGame();
        panel.DebugEndGame();
        EXPECT_EQ(run.level->currentScore, 100) << "counted once";
    }
}

TEST(TestMap, PlaysEverySongOnItsStage) {
    SongRun run({.notes = {{25, 0}}});
    Object& scene = *run.app.game.root.AddNew("workbench");
    scene.SetActive(false);
    scene.AddNew("off")->Add<MapData>();
    scene.Child("off")->SetActive(false);
    Object& stage = *scene.AddNew("tried");
    stage.Add<MapData>()->youtubeUrl = "https://example.com/film";
    const Ref<Object> film = scene.AddNew("film");
    film->Add<VideoPlayer>();
    scene.AddNew("tests")->Add<TestMap>()->youtubeVideoPlayer = film->Add<YoutubeVideoPlayer>();
    scene.SetActive(true);
    EXPECT_FALSE(stage.IsActive());
    run.RunTo(1);
    EXPECT_EQ(run.game->mapData->object->name, "tried(Clone)");
    EXPECT_TRUE(run.game->mapData->object->IsActive());
    EXPECT_EQ(run.game->musicController->levelData->boxes.size(), 1u) << "with the song's own notes";
    scene.Destroy();
    run.RunTo(7);
    EXPECT_EQ(film->position.y, -3.5f) << "a film of the test scene plays below the singers";
}

TEST(MapDataUnitTest, ReportsStagesWithTheMusicOfAnotherSong) {
    SongRun run({.notes = {{25, 0}}});
    Object& scene = *run.app.game.root.AddNew("workbench");
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"week1-sunrise-map", "music/Sunrise_Inst", ""},
        {"week1-sunrise-map", "Inst_Sunrise", "File nhac inst gan vao map bi sai ten week1-sunrise-map"},
        {"nobody", nullptr, "Chua gan file nhac cho map nobody"},
        {"s1", nullptr, ""}};
    for (const auto& [name, music, fault] : cases) {
        run.app.log.lines.clear();
        MapData& stage = *scene.AddNew(name)->Add<MapData>();
        if (music) {
            stage.musicInst = std::make_shared<Sound>();
            stage.musicInst->name = music;
        }
        auto& test = *scene.AddNew("test")->Add<MapDataUnitTest>();
        test.listMap = {&stage};
        test.TestAllMusicFileInMapData();
        const std::string last = run.app.log.lines.back().text;
        EXPECT_EQ(last, *fault ? fault : "TestAllMusicFileInMapData");
    }
}

TEST(BeatRecorder, SavesTheBeatsOfASong) {
    SongRun run({.notes = {{25, 0}}});
    Object& bench = *run.app.game.root.AddNew("bench");
    auto& source = *bench.Add<SoundSource>();
    source.clip = std::make_shared<Sound>();
    source.clip->channels = 1;
    for (int i = 0; i < 30 * 44100; ++i)
        source.clip->Samples().push_back(i % 22050 < 400 ? std::int16_t(i % 22050 * 7919 % 30000 - 15000) : 0);
    auto& analyser = *bench.Add<SoundAnalyser>();
    analyser.source = &source;
    auto& recorder = *bench.Add<DNBGenerateDataController>();
    recorder.songID = "clicks";
    recorder.audioSource = &source;
    recorder.audioProcessor = &analyser;
    run.Frames(1);
    recorder.StartGenerateData();
    run.Frames(60 * 29);
    EXPECT_NEAR(recorder.currentTime, 29, 0.1);
    recorder.FinishGenerateData();
    const auto beats = BinaryDataStore::Load<BeatData>("clicks");
    ASSERT_TRUE(beats);
    int count = 0;
    for (std::size_t i = 1; i < beats->listNotes.size(); ++i) {
        if (beats->listNotes[i - 1] < 10) continue;
        EXPECT_NEAR(beats->listNotes[i] - beats->listNotes[i - 1], 0.5, 0.025);
        ++count;
    }
    EXPECT_GT(count, 30);
    recorder.StartGenerateData();
    recorder.FinishGenerateData();
    EXPECT_EQ(BinaryDataStore::Load<BeatData>("clicks")->listNotes, beats->listNotes)
        << "a recording without any beats doesn't replace the last one";
}

}
