#include "engine/base/register.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/hud/game_ui.h"
#include "game/gameplay/music/music_triggers.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/run/health_displays.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/support/gif.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

static std::vector<ChartNote> Many(int count) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < count; ++i) notes.push_back({2 + i * 0.5f, i % 4});
    return notes;
}

// ---- time

TEST(GameController, ANoteCrossesTheLineWhenItsSoundIsHeard) {
    SongRun run({.notes = {{10, 0}}, .positionStep = 0.021});
    run.RunTo(10.225 - 1 / 60.0);
    ASSERT_TRUE(run.Note(10));
    EXPECT_GT(run.Note(10)->Place().ahead, 0);
    run.Frames(2);
    EXPECT_LE(run.Note(10)->Place().ahead, 0.001f);
    EXPECT_NEAR(run.game->clock.time, run.game->musicController->GetCurrentTimePlay(), 0.022);
}

TEST(GameController, TheMusicContinuesWhenItsSilentVideoIsOver) {
    SongRun run({.notes = {{4, 0}}});
    MusicController& music = *run.game->musicController;
    music.object->Add<VideoPlayer>(); // it has no video to play, so it is over immediately
    auto* player = music.object->Add<YoutubeVideoPlayer>();
    player->isVideoOnly = true;
    music.musicPlayer = player;
    run.RunTo(2);
    EXPECT_TRUE(music.IsPlaying());
}

TEST(GameController, AMissingVideoDoesNotStopTheMusic) {
    SongRun run({.notes = {{4, 0}}});
    MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    stage.videoPlayer = stage.object->AddNew("film")->Add<VideoPlayer>();
    stage.videoPlayer->source = "films/nowhere";
    stage.videoPlayer->object->Add<YoutubeVideoPlayer>();
    run.RunTo(2);
    EXPECT_TRUE(run.game->musicController->IsPlaying());
}

TEST(GameController, ASilentVideoThatCannotBePlayedDoesNotStopTheMusic) {
    SongRun run({.notes = {{4, 0}}});
    MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    stage.videoPlayer = stage.object->AddNew("film")->Add<VideoPlayer>();
    stage.videoPlayer->file = std::make_shared<FilmFile>();
    stage.videoPlayer->file->file = std::make_shared<const std::filesystem::path>("nowhere.mp4");
    stage.videoPlayer->object->Add<YoutubeVideoPlayer>();
    stage.isYoutubeVideoOnly = true;
    run.RunTo(2);
    EXPECT_TRUE(run.game->musicController->IsPlaying());
}

TEST(GameController, AnEventCanShowAVideoDuringTheSong) {
    SongRun run({.notes = {{4, 0}}});
    Object& film = *run.app.resources.Find<Template>("maps/s1")->object->AddNew("film");
    film.Add<YoutubeVideoPlayer>();
    film.Add<VideoPlayer>();
    run.RunTo(2);
    auto* player = run.game->mapData->object->GetAllBelow<YoutubeVideoPlayer>(true).front();
    EXPECT_FALSE(player->object->IsActive());
    Call{.target = player, .operation = "Play"}.Run();
    EXPECT_TRUE(player->object->IsActive());
}

// A stage loads its videos one after the other, and events can come before it has finished.
TEST(GameController, AVideoThatIsShownBeforeItIsLoadedPlaysOnceItIs) {
    const TemporaryFolder folder;
    const Files files(folder);
    files.Write("film.gif", MakeGif(4, {true, false, true}));
    SongRun run({.notes = {{4, 0}}});
    run.RunTo(2);
    for (const bool isLoading : {false, true}) {
        SCOPED_TRACE(isLoading ? "while it loads" : "before it loads");
        Object& film = *run.game->mapData->object->AddNew("film");
        auto* video = film.Add<VideoPlayer>();
        video->file = std::make_shared<FilmFile>();
        video->file->file = std::make_shared<const std::filesystem::path>(*files.Find("film.gif"));
        auto* player = film.Add<YoutubeVideoPlayer>();
        if (isLoading) player->Preload();
        player->Play();
        run.Frames(10);
        EXPECT_TRUE(player->IsPlaying());
        EXPECT_GT(player->GetTime(), 0);
    }
}

TEST(GameController, NotesKeepTheirTimeThroughPausesAndSpeedChanges) {
    SongRun run({.notes = {{6, 0}, {7, 1, 2}, {8, 2}}});
    run.RunTo(5.5);
    run.game->PauseGame();
    run.Frames(200);
    EXPECT_NEAR(run.game->clock.time, 5.5, 0.02);
    run.game->ResumeGame();
    run.Frames(60);
    EXPECT_EQ(run.game->gameState, GameState::PREPARING);
    run.game->ChangeScrollSpeed(2, 0.5f);
    run.RunTo(6.225);
    EXPECT_NEAR(run.Note(6)->Place().ahead, 0, 0.3f);
    run.RunTo(7.5);
    for (float start : {7.0f, 8.0f}) {
        const float due = start + 0.225f - float(run.game->clock.time);
        EXPECT_NEAR(run.Note(start)->Place().ahead, due * 12.5f, 0.01f) << start;
    }
}

TEST(GameController, ARunCanBePausedAtAnyMomentOfItsStart) {
    for (int frames : {3, 60, 110, 130, 190, 230}) {
        SongRun run({.notes = {{1, 0}, {4, 0}}});
        run.Frames(frames);
        run.game->PauseGame();
        run.Frames(200);
        EXPECT_EQ(run.game->gameState, GameState::PAUSE) << frames;
        EXPECT_FALSE(run.game->musicController->IsPlaying()) << frames;
        run.game->ResumeGame();
        run.RunTo(4);
        ASSERT_TRUE(run.Note(4)) << frames;
        EXPECT_NEAR(run.Note(4)->Place().ahead, (4.225f - float(run.game->clock.time)) * 6.25f, 0.01f) << frames;
        EXPECT_EQ(run.game->missCount, 1) << frames;
    }
}

TEST(GameController, APauseInACountDownEndsIt) {
    SongRun run({.notes = {{1, 0}, {6, 0}}});
    run.RunTo(3);
    run.game->PauseGame();
    run.game->ResumeGame();
    run.Frames(90);
    run.game->PauseGame();
    run.game->ResumeGame();
    run.Frames(60);
    EXPECT_EQ(run.game->gameState, GameState::PREPARING) << "the first countdown would end here";
    run.RunTo(6);
    EXPECT_TRUE(run.game->musicController->IsPlaying());
}

TEST(GameController, LongNotesKeepTheirSecondsThroughASlowPassage) {
    SongRun run({.notes = {{6, 0, 2}}});
    run.RunTo(5);
    const float height = run.Note(6)->sizeY;
    run.game->ChangeScrollSpeed(0.05f, 0);
    EXPECT_TRUE(run.Note(6)->IsLongNote());
    run.game->ChangeScrollSpeed(1, 0);
    EXPECT_FLOAT_EQ(run.Note(6)->sizeY, height);
}

// Neither the moment within a frame nor the delay of the display matters.
TEST(GameController, APressCountsWhenItHappened) {
    for (const int framesPerSecond : {30, 60, 144}) {
        for (const auto& [late, judged] :
             {std::pair(0.0, BonusState::PERFECT), {0.079, BonusState::PERFECT}, {0.081, BonusState::GOOD}}) {
            SongRun run({.notes = {{6, 0}}});
            run.app.renderer.displayLatency = 0.03;
            run.RunTo(5);
            const double moment = run.app.clock.Real() + 6.225 + late - run.game->clock.time;
            std::optional<BonusState> state;
            run.game->onTouchBox.Add(ForEver(), [&](BoxBase& box) { state = box.boxState; });
            const double frame = 1.0 / framesPerSecond;
            while (run.app.clock.Real() + frame < moment) run.Frames(1, frame);
            run.app.input.Press(0, run.PlaceOf(0), moment);
            run.Frames(1, frame);
            EXPECT_EQ(state, judged) << late << " at " << framesPerSecond;
        }
    }
}

TEST(GameController, NotesAreDrawnForTheMomentAtWhichTheyAreSeen) {
    SongRun run({.notes = {{6, 0}}});
    run.app.renderer.displayLatency = 0.03;
    run.RunTo(6);
    const float drawn = run.Note(6)->boxPosition.y - run.game->lines[0].height;
    EXPECT_NEAR(drawn / run.game->boxSpeed, 6.225 - run.game->clock.time - 0.03, 0.0005);
    EXPECT_NEAR(run.Note(6)->Place().ahead / run.game->boxSpeed, 6.225 - run.game->clock.time, 0.0005);
}

TEST(GameController, AFingerKeepsALongNoteUntilItsTailHasPassed) {
    SongRun run({.notes = {{6, 0, 2}}});
    run.RunTo(6.225);
    run.Press(0);
    run.RunTo(6.225 + 2 - 0.03);
    EXPECT_TRUE(run.Note(6)->canTouchLong());
    run.RunTo(6.225 + 2 + 0.03);
    EXPECT_TRUE(run.Note(6)->isTouchEnded);
    EXPECT_NEAR(run.Note(6)->holdLength, run.Note(6)->sizeY, 0.2f);
}

TEST(GameController, ACrowdedChartIsPlayed) {
    std::vector<ChartNote> notes(100'000, {4, 0});
    for (std::size_t i = 0; i < notes.size(); i += 2) notes[i].isPlayer = false;
    SongRun run({.notes = notes});
    run.RunTo(3.5);
    EXPECT_EQ(run.game->boxes.size(), 2u);
}

TEST(GameController, GoesBackTwoSecondsWhenTheSoundDeviceChanges) {
    SongRun run({.notes = {{6, 0}, {9, 0}}, .positionStep = 0.021});
    run.RunTo(5);
    run.app.sound.onDeviceChanged.Invoke();
    EXPECT_NEAR(run.game->musicController->GetCurrentTimePlay(), 3, 0.03);
    run.Frames(5);
    EXPECT_EQ(run.game->gameState, GameState::PREPARING);
    run.RunTo(6.1);
    EXPECT_NEAR(run.Note(6)->Place().ahead, (6.225f - float(run.game->clock.time)) * 6.25f, 0.01f);
}

TEST(GameController, ASongCanBeginInItsMiddle) {
    SongRun run({.notes = {{1, 0}, {10.05f, 3}, {10.2f, 1}}});
    run.TheSong()->startTime = 10;
    float before = 7;
    while (run.game->clock.time < 9.5) {
        run.Frames(1);
        if (const BoxBase* note = run.Note(10.05f)) {
            EXPECT_LT(note->boxPosition.y, before) << "it falls, even while the receptors are still rising";
            before = note->boxPosition.y;
        }
    }
    EXPECT_LT(run.game->clock.time, 10) << "notes travel before the music plays";
    EXPECT_FALSE(run.Note(1));
    run.RunTo(10.1);
    ASSERT_TRUE(run.Note(10.2f));
    EXPECT_NEAR(run.Note(10.2f)->Place().ahead, (10.425f - float(run.game->clock.time)) * 6.25f, 0.01f);
}

TEST(GameController, PlaysToTheEndIfTheSongWouldEndBeforeItBegins) {
    SongRun run({.notes = {{14, 0}}});
    run.TheSong()->endTime = 5; // the end of the part that the author chose
    run.level->startTimeCustom = 10;
    run.RunTo(14);
    EXPECT_TRUE(run.game->isPlaying());
}

TEST(GameController, ARunSurvivesAFrameOfFiveSeconds) {
    SongRun run({.notes = {{3, 0}, {20, 1}}});
    run.RunTo(2);
    run.Frames(1, 5);
    run.RunTo(20.225);
    EXPECT_EQ(run.game->gameState, GameState::PLAYING);
    EXPECT_EQ(run.game->missCount, 1);
    EXPECT_NEAR(run.Note(20)->Place().ahead, 0, 0.11f);
    run.game->SeekToTime(2);
    run.RunTo(3.1);
    EXPECT_TRUE(run.Note(3)) << "after a seek back, the notes come again";
}

TEST(GameController, ASeekFiresAllTriggersBeforeItsTargetAgain) {
    SongRun run({.notes = {}});
    std::vector<float> fired;
    for (const float time : {8.0f, 3.0f, 20.0f}) {
        auto& trigger = *run.app.game.root.AddNew("trigger")->Add<TimeMusicTrigger>();
        auto* action = trigger.object->Add<LogicTrigger>();
        action->OnTrigger.Add(ForEver(), [&fired, time] { fired.push_back(time); });
        trigger.timeTrigger = time;
        trigger.listTrigger = {action};
    }
    run.RunTo(1);
    run.game->SeekToTime(10);
    EXPECT_EQ(fired, std::vector({3.0f, 8.0f}));
    run.game->SeekToTime(5);
    EXPECT_EQ(fired, std::vector({3.0f, 8.0f, 3.0f}));
}

TEST(GameController, ASeekDoesNotChangeTheRating) {
    SongRun run({.notes = {{3, 0}, {6, 1}}});
    run.RunTo(3.225);
    run.Press(0);
    run.Frames(1);
    run.Release(0);
    run.RunTo(12); // the second note is missed
    ASSERT_EQ(run.game->perfectCount, 1);
    ASSERT_EQ(run.game->GetTopPercent(), 75);
    run.game->SeekToTime(20);
    EXPECT_EQ(run.game->GetTopPercent(), 75);
}

constexpr double soundBlock = 0.021; // seconds

// Reports its time only once per block of sound.
class CoarsePlayer : public MusicPlayer {
public:
    double GetTime() const override { return std::floor(MusicPlayer::GetTime() / soundBlock) * soundBlock; }

    FIELDS(CoarsePlayer, MusicPlayer)
};
REGISTER(CoarsePlayer)

// Compares the positions of the notes with a recording of the sound. Some frames take longer than others.
TEST(GameController, NotesStayWithinAMillisecondOfTheSound) {
    constexpr int click = 5;            // seconds into the song at which a click is heard
    constexpr double lookAhead = 0.001; // seconds by which the mixer's limiter delays all sound
    const std::string recording =
        std::filesystem::temp_directory_path() / ("turnsong-heard-" + std::to_string(getpid()) + ".wav");
    for (const auto& [frame, isCoarse] :
         {std::pair(1 / 60.0, false), {1 / 120.0, false}, {1 / 60.0, true}, {1 / 120.0, true}}) {
        std::vector<std::pair<double, double>> seen; // the real time, and the song time that a note's position shows
        {
            SongRun run({.notes = Many(50), .positionStep = soundBlock, .recordTo = recording});
            run.level->isBotPlay = true;
            auto& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
            stage.musicInst->Samples()[click * stage.musicInst->rate] = 30000;
            MusicController& music = *run.game->musicController;
            if (isCoarse) music.musicPlayer = music.object->Add<CoarsePlayer>();
            engine::Random random(3);
            for (double now = 0; now < 25;) {
                const double length = frame + (random.Unit() < 0.01f ? random.Range(0.005f, 0.03f) : 0);
                run.Frames(1, length);
                now += length;
                if (run.game->clock.time < 1) continue; // with coarse reports, the clock takes a moment to settle
                for (const auto& note : run.game->boxes) {
                    const double due = note->boxBaseData->start_time + 0.225;
                    seen.push_back({now, due - note->Place().ahead / run.game->boxSpeed});
                }
            }
        }
        const auto heard = ReadSound(recording);
        const auto isLoud = [](int sample) { return std::abs(sample) > 1000; };
        const auto sample = std::ranges::find_if(heard->Samples(), isLoud) - heard->Samples().begin();
        const double start = double(sample) / (heard->channels * heard->rate) - lookAhead - click;
        double worst = 0;
        for (const auto& [at, song] : seen) worst = std::max(worst, std::abs(song - (at - start)));
        EXPECT_GT(seen.size(), 1000);
        EXPECT_LT(worst, 0.001) << frame << (isCoarse ? ", coarse" : "");
    }
    std::filesystem::remove(recording);
}

TEST(GameController, IsNotifiedOnceThatItsMusicIsLoaded) {
    SongRun run({.notes = {{20, 0}}});
    run.Frames(5);
    int times = 0;
    run.game->musicController->onReady.Add(ForEver(), [&] { ++times; });
    run.game->musicController->LoadMusic(*run.game->mapData);
    run.Frames(5);
    EXPECT_EQ(times, 1);
}

TEST(GameController, CreatesAllObjectsBeforeTheFirstNote) {
    SongRun run({.notes = Many(40), .content = GameContent()});
    run.level->isBotPlay = true;
    run.game->touchEffectTemplate = run.app.resources.Find<Template>("toucheffects/prefabs/default-touch-effect");
    run.game->defaultTextScoreBonusEffect = run.app.resources.Find<Template>("combotexts/prefabs/default-combo-text");
    run.RunTo(0.5);
    const std::size_t made = run.game->object->GetAllBelow<Component>(true).size();
    run.RunTo(20);
    EXPECT_EQ(run.game->perfectCount, 36);
    EXPECT_EQ(run.game->object->GetAllBelow<Component>(true).size(), made);
}

// Splashes are reused, so the lane's last one may have moved to another lane since.
TEST(GameController, AHoldNeverAnimatesTheSplashOfAnotherLane) {
    SongRun run({.notes = {{1, 0}, {2, 2}, {3, 2}, {4, 2}, {5, 2}, {6, 0, 1}}, .content = GameContent()});
    run.game->touchEffectTemplate = run.app.resources.Find<Template>("toucheffects/prefabs/default-touch-effect");
    const auto hit = [&](double time, int lane) {
        run.RunTo(time);
        run.Press(lane);
        run.Frames(2);
    };
    hit(1.225, 0);
    const Ref<TouchEffect> first = run.game->rows[0].loopTouchEffects[0];
    run.Release(0);
    for (int second = 2; second < 6 && run.game->rows[0].loopTouchEffects[2] != first; ++second) {
        hit(second + 0.225, 2);
        run.Release(2);
    }
    ASSERT_EQ(run.game->rows[0].loopTouchEffects[2], first);
    hit(6.11, 0);
    ASSERT_EQ(run.game->goodCount, 1) << "which creates no splash";
    EXPECT_NE(run.game->rows[0].loopTouchEffects[0], first);
}

TEST(GameController, AHoldAnimatesTheSplashOfItsHitToTheEnd) {
    SongRun run({.notes = {{2, 1, 3}}, .content = GameContent()});
    run.game->touchEffectTemplate = run.app.resources.Find<Template>("toucheffects/prefabs/default-touch-effect");
    run.RunTo(2.225);
    run.Press(1);
    run.Frames(2);
    const Ref<TouchEffect> first = run.game->rows[0].loopTouchEffects[1];
    ASSERT_TRUE(first);
    run.Frames(33); // long enough for another splash, but not for the first one to be reused
    EXPECT_GT(run.Note(2)->lastHoldEffectLength, 0);
    EXPECT_EQ(run.game->rows[0].loopTouchEffects[1], first);
}

TEST(GameController, TheSameTouchesGiveTheSameResult) {
    const auto play = [] {
        SongRun run({.notes = {{1, 0}, {1.5f, 1, 0.8f}, {2, 2}, {2.4f, 3}, {3, 0}}, .seconds = 5});
        for (int i = 0; i < 600 && run.game->gameState != GameState::PRE_GAME_OVER; ++i) {
            if (i % 23 == 0) run.Press(i / 23 % 4);
            if (i % 23 == 17) run.Release(i / 23 % 4);
            run.Frames(1);
        }
        return std::tuple(run.game->score, run.game->GetAccuracy(), run.game->healthBar->currentHealth,
                          run.game->missCount);
    };
    EXPECT_EQ(play(), play());
}

// ---- touches

TEST(GameController, LaneKeysPlayToo) {
    SongRun run({.notes = {{2, 1}, {2, 2}}});
    run.RunTo(2.225);
    run.app.input.PressKey(Key::Lane4);
    run.app.input.PressKey(Key::Lane5);
    run.Frames(1);
    EXPECT_EQ(run.game->perfectCount, 2);
}

TEST(GameController, ContinuesWhenTheWindowIsResized) {
    SongRun run({.notes = {{2, 0}, {3, 3}, {4, 1, 1}}});
    run.RunTo(1.5);
    for (const auto& [width, height, lane] : {std::tuple(900, 500, 0), std::tuple(300, 900, 3)}) {
        run.app.renderer.Resize(width, height);
        run.RunTo(lane ? 3.225 : 2.225);
        const Box view = run.game->mainCamera->WorldView();
        for (const auto& place : run.game->defaulBoxPos) {
            EXPECT_TRUE(view.Contains({place->WorldPosition().x, 0})) << width;
        }
        run.app.input.PressKey(lane ? Key::Lane6 : Key::Lane3);
        run.Frames(1);
        run.app.input.ReleaseKey(lane ? Key::Lane6 : Key::Lane3);
    }
    EXPECT_EQ(run.game->perfectCount, 2);
    EXPECT_NEAR(run.Note(4)->Place().ahead, (4.225f - float(run.game->clock.time)) * 6.25f, 0.01f);
}

// Resizes the window near the end of loading, before the last pictures are prepared.
class DraggedWhileLoading : public GameController {
    void EmptyHook() override { The<Renderer>().Resize(300, 900); }
    FIELDS(DraggedWhileLoading, GameController)
};
REGISTER(DraggedWhileLoading)

TEST(GameController, FitsAWindowThatChangesWhileTheSongIsLoading) {
    SongRun run({.notes = {{2, 0}},
                 .addMode = [](Object& scene) -> GameController* { return scene.Add<DraggedWhileLoading>(); }});
    run.RunTo(1);
    const float lanes = run.game->mainCamera->size;
    run.app.renderer.Resize(300, 800);
    run.app.renderer.Resize(300, 900);
    EXPECT_EQ(run.game->mainCamera->size, lanes);
}

TEST(GameController, ARunningZoomDoesNotUndoTheFitToAResizedWindow) {
    SongRun run({.notes = {{9, 0}}, .addMode = [](Object& scene) {
                     auto* game = scene.Add<GameController>();
                     game->mapCamera = scene.AddNew("stage camera")->Add<Camera>();
                     return game;
                 }});
    run.RunTo(5);
    GameController& game = *run.game;
    const float before = game.mapCameraSize;
    game.SetCameraZoom(1, 2);
    game.SetMainCamZoom46(game.mainCamera->size, 2);
    run.app.renderer.Resize(300, 900);
    run.Frames(1);
    const float lanes = game.mainCamera->size;
    run.Frames(180);
    EXPECT_GT(game.mapCamera->size, before);
    EXPECT_EQ(game.mapCamera->size, game.mapCameraSize);
    EXPECT_EQ(game.mainCamera->size, lanes);
}

TEST(GameController, HitsAreJudgedCountedAndScored) {
    SongRun run({.notes = {{1, 0}, {2, 1}, {3, 2}, {4, 3}}});
    for (int lane : {0, 1, 2}) {
        run.RunTo(lane + 1.225);
        run.Press(lane);
        run.Frames(1);
        run.Release(lane);
    }
    EXPECT_EQ(run.game->perfectCount, 3);
    EXPECT_EQ(run.game->score, 5 + 6 + 7);
    EXPECT_FLOAT_EQ(run.game->healthBar->currentHealth, 18);
    run.RunTo(5);
    EXPECT_EQ(run.game->missCount, 1);
    EXPECT_EQ(run.game->combo, 0);
    EXPECT_FLOAT_EQ(run.game->healthBar->currentHealth, 17);
}

TEST(GameController, ATouchIsJudgedInTheFrameInWhichItArrives) {
    SongRun run({.notes = {{2, 0}}});
    run.RunTo(2.2);
    run.Press(0);
    run.Frames(1);
    EXPECT_EQ(run.game->perfectCount, 1);
}

TEST(GameController, AChordAndAFreeLaneAreNoWrongPress) {
    SongRun run({.notes = {{2, 0}, {2, 1}, {4, 3}}});
    run.RunTo(2.225);
    for (int lane : {0, 1, 2}) run.Press(lane);
    run.Frames(1);
    EXPECT_EQ(run.game->perfectCount, 2);
    EXPECT_EQ(run.game->missCount, 0) << "the third finger came with two that hit";
    for (int lane : {0, 1, 2}) run.Release(lane);
    run.RunTo(3.2);
    run.Press(2);
    run.Frames(1);
    EXPECT_EQ(run.game->missCount, 1) << "alone, it is wrong while a note is on its way";
}

TEST(GameController, AFastHoldFlashesNoMoreThanThreeTimesASecond) {
    SongRun run({.notes = {{4, 1, 4}}});
    run.RunTo(1);
    run.game->ChangeScrollSpeed(4, 0);
    run.RunTo(4.225);
    run.Press(1);
    run.RunTo(5);
    const int flashes = run.app.device.vibrations; // the device vibrates with each flash
    run.RunTo(7);
    EXPECT_GT(run.app.device.vibrations, flashes);
    EXPECT_LE(run.app.device.vibrations, flashes + 2 * 3);
}

TEST(GameController, ALateTouchCountsOneMiss) {
    SongRun run({.notes = {{2, 0}, {4, 3}}});
    run.RunTo(2.7);
    run.Press(0);
    run.Frames(2);
    EXPECT_EQ(run.game->missCount, 1);
}

TEST(GameController, ALongNoteIsHeldToItsEnd) {
    SongRun run({.notes = {{2, 1, 1}, {5, 2, 1}}});
    run.RunTo(2.225);
    run.Press(1);
    run.RunTo(2.6);
    run.app.input.Move(1, run.game->mainCamera->ToScreen({-0.79f, 3}));
    run.RunTo(2.8);
    BoxBase* note = run.Note(2);
    EXPECT_TRUE(note->canTouchLong()) << "the finger may slide up";
    EXPECT_EQ(run.game->score, 0) << "a long note scores when it ends";
    run.RunTo(3.3);
    EXPECT_TRUE(note->isTouchEnded);
    EXPECT_EQ(run.game->score, 4 + 3 + 1) << "4 for 6.25 units in steps of 1.6, then the bonus and the difficulty";

    run.Release(1);
    run.RunTo(5.225);
    run.Press(2);
    run.Frames(10);
    run.Release(2);
    run.Frames(2);
    EXPECT_TRUE(run.Note(5)->isTouchEnded) << "it was released early";
    EXPECT_EQ(run.game->score, 8 + 1 + 4 + 1) << "the part that was held counts";
    EXPECT_EQ(run.game->missCount, 0);
}

TEST(GameController, RisingNotesAreJudgedAndScoredLikeFallingOnes) {
    SongRun run({.notes = {{2, 1, 1}, {4, 0}}, .isRising = true});
    run.RunTo(2.225);
    run.Press(1);
    run.RunTo(3.3);
    EXPECT_EQ(run.game->perfectCount, 1);
    EXPECT_EQ(run.game->score, 4 + 3 + 1);
    run.Release(1);
    run.RunTo(5);
    EXPECT_EQ(run.game->missCount, 1);
}

// ---- the end

TEST(GameController, AWonSongLeadsToItsResult) {
    SongRun run({.notes = {{1, 0}}, .seconds = 4, .difficulty = DifficultMode::hard});
    const int coins = PlayerDataStore::GetCoins();
    run.RunTo(1.225);
    run.Press(0);
    run.RunTo(3.8);
    run.Frames(20);
    EXPECT_EQ(run.game->gameState, GameState::PRE_GAME_OVER);
    const DataTransaction& result = DataTransaction::Instance();
    EXPECT_EQ(result.gameResult, GameResultType::WIN);
    EXPECT_EQ(result.perfectCount, 1);
    EXPECT_EQ(result.ratingFC, "SFC");
    EXPECT_EQ(result.matchRecorder->songId, "s1");
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 10);
}

TEST(GameController, SavesTheHighScoreOfASongTogetherWithItsCoins) {
    SongRun run({.notes = {{1, 0}}, .seconds = 4});
    const TemporaryFolder folder;
    Settings settings(folder / "settings.db");
    const Provide<Settings> provided(settings);
    const int coins = PlayerDataStore::GetCoins();
    run.RunTo(1.225);
    run.Press(0);
    while (run.game->isPlaying()) run.Frames(1);
    Settings saved(folder / "settings.db"); // what remains if the game is killed now
    const Provide<Settings> afterwards(saved);
    EXPECT_GT(PlayerDataStore::GetHighScore(GameMode::FreePlay, "s1"), 0);
    EXPECT_GT(PlayerDataStore::GetCoins(), coins);
}

TEST(GameController, FifteenMissesEndARun) {
    SongRun run({.notes = Many(40)});
    run.RunTo(9);
    EXPECT_EQ(run.game->gameState, GameState::PLAYING);
    AudioManager2::Instance().PlayBGMusicTemp(run.game->mapData->musicInst, false); // as an event of the stage can do
    for (int i = 0; i < 300 && run.game->isPlaying(); ++i) run.Frames(1);
    EXPECT_EQ(run.game->missCount, 15);
    EXPECT_FALSE(AudioManager2::Instance().IsPlayingBGM());
}

TEST(GameController, ARunCanBeLostDuringItsCountDown) {
    SongRun run({.notes = {{20, 0}}});
    for (int i = 0; i < 300 && !(run.game->hasStarted && run.game->isLevelLoaded); ++i) run.Frames(1);
    ASSERT_EQ(run.game->gameState, GameState::PREPARING);
    run.game->healthBar->Decrease(999);
    run.Frames(300);
    EXPECT_EQ(run.game->gameState, GameState::GAME_OVER);
}

TEST(GameController, ARevivalSetsTheSongBackAndKeepsThePlayerSafe) {
    SongRun run({.notes = Many(40)});
    run.RunTo(8);
    const auto ui = run.app.game.root.AddNew("hud")->Add<GameUI>();
    ui->gReplayScreen = run.app.game.root.AddNew("offer");
    run.game->gameUI = ui;
    const auto second = run.game->object->AddNew("second health")->Add<PlayerHealth2>();
    second->currentHealth = 3;
    for (int i = 0; i < 300 && run.game->isPlaying(); ++i) run.Frames(1);
    ASSERT_EQ(run.game->gameState, GameState::GAME_OVER);
    const double died = run.game->musicController->GetCurrentTimePlay();

    run.game->PauseGame();
    EXPECT_EQ(run.game->gameState, GameState::GAME_OVER) << "a pause doesn't revive a lost run";
    run.game->Revival(true);
    EXPECT_EQ(run.level->numRevival, 1) << "counted, as revivals are limited";
    EXPECT_EQ(second->currentHealth, 20);
    EXPECT_NEAR(run.game->musicController->GetCurrentTimePlay(), died - 2, 0.01);
    EXPECT_FLOAT_EQ(run.game->healthBar->currentHealth, 15);
    run.RunTo(died + 0.9);
    EXPECT_EQ(run.game->gameState, GameState::PLAYING);
    EXPECT_FLOAT_EQ(run.game->healthBar->currentHealth, 15);
    run.RunTo(died + 3);
    EXPECT_LT(run.game->healthBar->currentHealth, 15);
}

TEST(GameController, MissingContentIsLoggedAndLeadsHome) {
    const struct {
        const char* what;
        void (*spoil)(SongRun&, MapData&);
        const char* logged;
    } cases[] = {
        {"stage", [](SongRun& run, MapData&) { run.TheSong()->id = "nowhere"; }, "nowhere"},
        {"chart", [](SongRun&, MapData& stage) { stage.noteDatas[0]->text = "{\"song\": [1"; },
         "The chart can't be read"},
        {"chart's notes", [](SongRun&, MapData& stage) { stage.noteDatas.clear(); }, "The chart can't be read"},
        {"music", [](SongRun&, MapData& stage) { stage.musicInst = nullptr; }, "SongAudioLoadError"},
        {"lanes", [](SongRun& run, MapData&) { run.game->defaulBoxPos.clear(); }, "fewer than four lanes"},
    };
    for (const auto& [what, spoil, logged] : cases) {
        SongRun run({.notes = {{1, 0}}});
        spoil(run, *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>());
        run.Frames(300);
        EXPECT_EQ(run.game->gameState, GameState::PRE_GAME_OVER) << what;
        EXPECT_TRUE(run.app.log.Has(logged)) << what;
        EXPECT_FALSE(run.game->musicController->IsPlaying()) << what;
    }
}

TEST(GameController, TwoQuickPressesLeadToTheNextSongNotTheOneAfter) {
    SongRun run({.notes = {{1, 0}}});
    for (const char* song : {"s2", "s3"}) run.AddSong(song, {{1, 0}});
    run.RunTo(0.5);
    run.game->NextLevel();
    run.game->NextLevel();
    EXPECT_EQ(run.TheSong()->id, "s2");
}

TEST(GameController, EachWayOutOpensItsScene) {
    const struct {
        const char* what;
        void (*leave)(SongRun&);
        const char* scene;
    } cases[] = {
        {"home", [](SongRun& run) { run.game->GoToHome(); }, "ModeSelect5"},
        {"home, from an event",
         [](SongRun& run) {
             run.level->gameMode = GameMode::EventMode;
             run.game->GoToHome();
         },
         "EventRegular"},
        {"again", [](SongRun& run) { run.game->ReplayLevel(); }, "Game"},
        {"on", [](SongRun& run) { run.game->NextLevel(); }, "Game"},
        {"another song", [](SongRun&) { LevelController::ChangeLevel(0); }, "Game"},
    };
    for (const auto& [what, leave, scene] : cases) {
        SongRun run({.notes = {{1, 0}}, .content = GameContent()});
        run.RunTo(0.5);
        leave(run);
        run.Frames(120);
        EXPECT_EQ(run.app.scenes.ActiveName(), scene) << what;
    }
}

TEST(GameController, ContinuesIfTheNextSceneIsMissing) {
    SongRun run({.notes = {{1, 0}}});
    run.RunTo(0.5);
    run.game->GoToHome();
    run.Frames(120);
    EXPECT_TRUE(run.app.log.Has("ModeSelect5")) << "there is no such screen";
    EXPECT_TRUE(run.game->isPlaying());
}

}
