// What singers say and do on the stage before a song and after it.
#include "engine/motion/animator.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_storage.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/talk/dialog.h"
#include "game/sound/audio_manager2.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class StageShows : public testing::Test {
protected:
    Stage stage;

    void Open(const char* song) {
        OpenSong(stage.app, song, DifficultMode::normal, GameMode::StoryMode);
        ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<Animator>("greeting"); }));
    }
    std::string Pose(const char* singer) {
        return GameController::THIS->mapData->object->Child(singer)->Get<Animator>()->StateName();
    }
    void TearDown() override {
        for (const Log::Line& line : stage.app.log.lines) EXPECT_LT(line.level, Log::Warning) << line.text;
    }
};

TEST_F(StageShows, AreShortAndCanBeSkipped) {
    StartGame(stage.app);
    for (const char* song : {"slowboat", "quarter", "blowitout"}) {
        SCOPED_TRACE(song);
        Open(song);
        EXPECT_TRUE(stage.RunUntil([] { return GameController::THIS->hasStarted; }, 5.5));
        Open(song);
        stage.Run(0.2);
        EXPECT_FALSE(GameController::THIS->hasStarted);
        stage.Tap("lower edge/skip");
        EXPECT_TRUE(stage.RunUntil([] { return GameController::THIS->hasStarted; }, 0.2));
    }
}

TEST_F(StageShows, LeaveTimeToRead) {
    StartGame(stage.app);
    const auto& codes = GameConfig::LANGUAGES_CODE;
    Language::SetCurrent(int(std::ranges::find(codes, "ja") - codes.begin()));
    Open("slowboat");
    const auto* words = stage.Find<Label>("greeting/screen/bubble/words");
    ASSERT_TRUE(stage.RunUntil([&] { return words->shownLetters >= words->Letters(); }, 2));
    stage.Run(1.8);
    ASSERT_TRUE(stage.Has<Animator>("greeting"));
    EXPECT_EQ(stage.Find<Image>("greeting/screen/bubble")->object->scale.x, 1)
        << "the speech bubble should still have its full size";
}

TEST_F(StageShows, HideNoSingerInAWideWindow) {
    StartGame(stage.app);
    stage.app.renderer.Resize(1920, 1080);
    Open("slowboat");
    stage.Run(0.5);
    const auto height = [](const Object& one, float y) { return Camera::Of(one.layer).ToScreen({0, y}).y; };
    RectArea& words = *stage.Find<RectArea>("greeting/screen/bubble");
    words.Place(); // updates the layout, which drawing usually does
    const Object& singer = *GameController::THIS->mapData->myPlayer->object;
    EXPECT_LT(height(*words.object, words.World().max.y), height(singer, singer.WorldPosition().y));
    stage.app.renderer.Resize(3440, 1440);
    stage.Run(0.1);
    words.Place();
    EXPECT_GE(height(*words.object, words.World().min.y), 0) << "the speech bubble should be on the screen";
}

// Notes move differently in each mode, so the lesson has other words for them.
TEST_F(StageShows, ExplainTheNotesOfEachMode) {
    StartGame(stage.app);
    const std::pair<GameMode, const char*> words[] = {{GameMode::FreePlay, "falls to its outline"},
                                                      {GameMode::FreePlayNoteUp, "rises to its outline"},
                                                      {GameMode::FreePlayShottingGame, "Drag the slingshot"},
                                                      {GameMode::TwoZorbel, "flies to its outline"}};
    for (const auto& [mode, explanation] : words) {
        OpenSong(stage.app, "tutorial", DifficultMode::normal, mode);
        const auto isExplained = [&] {
            const auto* talk = stage.game.Find<Dialog>();
            return talk && talk->dialogText->text.find(explanation) != std::string::npos;
        };
        EXPECT_TRUE(stage.RunUntil(isExplained, 30)) << explanation;
    }
}

TEST_F(StageShows, HaveTheMusicOfTheirPlace) {
    StartGame(stage.app);
    Open("quarter");
    const AudioManager2& music = AudioManager2::Instance();
    const auto talk = stage.app.resources.Find<Sound>("Audio/talkStairs");
    EXPECT_TRUE(stage.RunUntil([&] { return talk && music.IsPlayingBGM() && music.GetBgmClip() == talk; }, 1));
    stage.RunUntil([] { return GameController::THIS->isPlaying(); });
    EXPECT_FALSE(music.IsPlayingBGM());
    GameController::THIS->EndSong();
    EXPECT_TRUE(stage.RunUntil([&] { return stage.Has<Animator>("farewell"); }, 1));
    stage.Run(0.5);
    EXPECT_FALSE(music.IsPlayingBGM()) << "only the singers should be heard, who hum";
}

TEST_F(StageShows, LightTheLampInTheEnd) {
    StartGame(stage.app);
    Open("blowitout");
    stage.RunUntil([] { return GameController::THIS->isPlaying(); });
    const Object& lamp = *GameController::THIS->mapData->object->Child("lamp/lit");
    EXPECT_FALSE(lamp.IsActive());
    GameController::THIS->EndSong();
    stage.RunUntil([&] { return stage.Has<Animator>("farewell"); });
    stage.Run(0.5);
    for (const char* singer : {"opponent", "player", "companion"}) EXPECT_EQ(Pose(singer), "hum");
    stage.Run(2.5);
    EXPECT_TRUE(lamp.IsActive());
}

TEST_F(StageShows, TheSunHidesWhileHealthAndAccuracyAreLow) {
    StartGame(stage.app);
    OpenSong(stage.app, "anytime", DifficultMode::normal, GameMode::PracticeFreePlay);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
    stage.Run(1);
    const Sprite &cloud = *stage.Find<Sprite>("sun/puff"), &glory = *stage.Find<Sprite>("sun/glory");
    EXPECT_LT(cloud.color.a, 0.01f);
    EXPECT_GT(glory.color.a, 0.7f);
    GameController& run = *GameController::THIS;
    run.healthBar->SetPlayerHealth(5); // of 30
    for (const BonusState state : {BonusState::PERFECT, BonusState::BAD, BonusState::BAD}) run.CountHit(state);
    run.OnUpdateAccuracy();
    stage.Run(1);
    EXPECT_GT(cloud.color.a, 0.99f);
    EXPECT_LT(glory.color.a, 0.2f);
    run.healthBar->SetPlayerHealth(20);
    stage.Run(1);
    EXPECT_LT(cloud.color.a, 0.01f);
}

TEST_F(StageShows, ThePlayersSingerSitsDownAfterALossAndGetsUpAfterARevival) {
    StartGame(stage.app);
    Open("slowboat");
    const auto& run = GameController::THIS;
    const Object& notes = *run->boxsContainer;
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<Animator>("defeat"); }, 120));
    stage.Run(0.5);
    EXPECT_EQ(Pose("player"), "lose");
    EXPECT_FALSE(notes.IsActive()) << "the notes would hide the singers";

    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 5));
    stage.Run(3);
    stage.Tap("next");
    stage.Run(0.5);
    stage.Tap("free");
    ASSERT_TRUE(stage.RunUntil([&] { return run->isPlaying(); }, 10));
    EXPECT_TRUE(notes.IsActive());
    SimulatedPlayer player(stage.app.input);
    const int missed = run->missCount;
    stage.RunUntil(
        [&] {
            player.Step(1 / 60.0);
            return false;
        },
        12);
    EXPECT_NE(Pose("player"), "lose");
    EXPECT_GT(run->perfectCount, 5);
    EXPECT_LE(run->missCount, missed + 1);
}

TEST_F(StageShows, IncludeAnyChosenSinger) {
    StartGame(stage.app);
    PlayerStorage::InUse.Set("", "scrap");      // animated with GIFs
    PlayerStorage::InUse.Set("GF-", "squeeze"); // animated with a skeleton
    Open("slowboat");
    const auto does = [&](CharacterType place, const char* what) {
        return stage.RunUntil([&] { return GameController::THIS->mapData->At(place).main->curAnim == what; }, 5);
    };
    EXPECT_TRUE(does(CharacterType::Boyfriend, "Sing0"));
    stage.RunUntil([] { return GameController::THIS->isPlaying(); });
    GameController::THIS->EndSong();
    EXPECT_TRUE(does(CharacterType::Boyfriend, "hum"));
    EXPECT_TRUE(does(CharacterType::Girlfriend, "hum"));
}

}
