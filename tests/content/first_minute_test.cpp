// The first minutes of a new player: the tutorial, the next song, and the settings for audio latency and for the height
// of the line.
#include "engine/base/background.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/talk/dialog.h"
#include "game/screens/home/calibration/adjust_tap_area_position.h"
#include "game/screens/home/calibration/setting_adjust_latency_audio.h"
#include "game/screens/home/calibration/setting_music_delay.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>

namespace turnsong {

struct Stranger : Playthrough {
    using Playthrough::Playthrough;

    // Plays the tutorial: touches the place to which a hand points, for as long as the hand is shown, and skips the
    // texts.
    bool SingTheLesson() {
        return RunUntil(
            [&] {
                if (app.scenes.ActiveName() != "Game") return true;
                const auto hand = FindOnScreen(game, "tutorial-hand(Clone)/ring");
                if (hand && !isTouching) app.input.Press(1, *hand);
                else if (!hand && isTouching) app.input.Release(1);
                else if (!hand && Has<Dialog>()) Find<Dialog>()->OnSkip();
                isTouching = hand.has_value();
                return false;
            },
            240);
    }
    bool isTouching = false;
};

TEST(FirstMinute, LeadsThroughTheLessonToTheNextSong) {
    Stranger player;
    player.Open("Home");
    player.RunUntil([&] { return player.Tap("enter"), player.app.scenes.ActiveName() == "Game"; }, 20);
    const double begin = player.clock.Real();
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<Dialog>(); }, 20));
    EXPECT_FALSE(FindOnScreen(player.game, "skip tutorial")) << "the talk has its own skip button";
    ASSERT_TRUE(player.RunUntil([] { return GameController::THIS->gameState == GameState::PAUSE_TUTORIAL; }, 30));
    EXPECT_LT(player.clock.Real(), begin + 15) << "the first note comes soon, even if the player reads everything";
    EXPECT_TRUE(FindOnScreen(player.game, "skip tutorial"));
    player.Run(20);
    EXPECT_EQ(GameController::THIS->gameState, GameState::PAUSE_TUTORIAL)
        << "the song waits for as long as the player needs";
    ASSERT_TRUE(player.SingTheLesson());
    player.Run(1);
    ASSERT_EQ(player.app.scenes.ActiveName(), "Home");

    player.Touch("enter", 2);
    EXPECT_EQ(TheLevel().GetWeekSong(TheLevel().currentWeek).front()->id, "slowboat");
    player.Touch("open");
    EXPECT_TRUE(player.ComesTo("Game")) << "the next song starts after two touches";
}

TEST(FirstMinute, TheTalkAfterTheLessonContinuesByItself) {
    Stranger player;
    player.Load("maps/TutorialWinDialogCanvas");
    bool isOver = false;
    auto& talk = *player.game.Find<Dialog>(true);
    talk.onEnd = {ForEver(), [&] { isOver = true; }};
    talk.Load("maps/tutorialDialogue"); // as the tutorial's stage opens it
    EXPECT_EQ(talk.dialogText->text, "That was it! The lamp remembers you.");
    EXPECT_TRUE(player.RunUntil([&] { return isOver; }, 20));
}

// The player taps when they hear a click. The time between the two is the latency.
TEST(LateSound, IsMeasuredByTapsToAClick) {
    Stranger player;
    player.Open("ModeSelect5");
    player.Tap("screen/column/settings");
    player.Run(0.5);
    player.Find<Button>("by click")->Click();
    player.Run(0.1);
    auto& panel = *player.Find<SettingAdjustLatencyAudioController>();
    const struct {
        float height;
        const char* shown;
    } taps[] = {{17.5f, "-50ms"}, {8.75f, "-20ms"}, {12.25f, "-40ms"}, {-7, "20ms"}, {0, "0ms"}};
    for (const auto& [height, shown] : taps) {
        panel.OnClickButtonTouchNote(height);
        EXPECT_EQ(panel.offsetTimeTouchText->text, shown);
    }
    const double click = panel.defaultNoteTransform->position.y / 350;
    const Sound& cycle = *panel.audioSource->clip;
    const auto& samples = cycle.Samples();
    const auto heard = std::ranges::find_if(samples, [](auto sample) { return sample != 0; }) - samples.begin();
    EXPECT_NEAR(double(heard) / cycle.channels / cycle.rate, click, 0.01)
        << "the click should come when the note is on its line";
    player.RunUntil([&] { return std::fmod(panel.audioSource->Time(), 2) >= click + 0.2; }, 5);
    const double late = std::fmod(panel.audioSource->Time(), 2) - click - 0.2;
    player.app.input.PressKey(Key::Lane4, player.clock.frameStart - late);
    player.Frame();
    EXPECT_EQ(panel.offsetTimeTouchText->text, "200ms") << "lane keys count as taps, too";
    for (int i = 0; i < 20; ++i) panel.InCreaseOffsetTime();
    player.Tap("done");
    EXPECT_EQ(SettingController::GetTimeNoteDelay(""), 200);
    EXPECT_FALSE(player.Has<SettingAdjustLatencyAudioController>());
}

// A player who taps 80 ms after each note, and saves, gets a delay of 80 ms.
TEST(LateSound, IsMeasuredByTapsToASong) {
    Stranger player;
    player.Open("ModeSelect5");
    player.Tap("screen/column/settings");
    player.Run(0.5);
    hasWindow = true; // frames don't wait until the music is loaded
    player.Find<Button>("by song")->Click();
    player.Run(0.1);
    player.Tap("column/back"); // before the music is loaded
    hasWindow = false;
    player.Find<Button>("by song")->Click();
    ASSERT_TRUE(player.RunUntil([&] { return player.Find<Button>("column/start")->isInteractable; }));
    player.Tap("column/start");
    auto& panel = *player.Find<SettingMusicDelayController>();
    EXPECT_EQ(panel.GetAverageOffset(), 0);
    for (int i = 0; i < 5; ++i)
        panel.HandleTouchInput(panel.levelData->boxesOriginal[std::size_t(i)].start_time + 0.08);
    EXPECT_NEAR(panel.GetAverageOffset(), 80, 0.1f);
    panel.HandleTouchInput(-1.1);
    EXPECT_NEAR(panel.GetAverageOffset(), 80, 0.1f) << "a tap far from any note doesn't count";
    player.Tap("save");
    EXPECT_NEAR(SettingController::GetTimeNoteDelay(""), 80, 1) << "saving without a choice takes the mean";
    panel.HandleTouchInput(panel.levelData->boxesOriginal[5].start_time + 0.14);
    player.Tap("save");
    EXPECT_NEAR(SettingController::GetTimeNoteDelay(""), 90, 1) << "further taps change the mean";
    panel.offsetTimeSlider->Set(50);
    player.Tap("save");
    EXPECT_EQ(SettingController::GetTimeNoteDelay(""), 50) << "the value that the player has chosen";
    player.Tap("mean/take");
    player.Tap("save");
    EXPECT_NEAR(SettingController::GetTimeNoteDelay(""), 90, 1);
    player.Tap("column/back");
    EXPECT_FALSE(player.Has<SettingMusicDelayController>());
}

static void SetLaterBy200(Stranger& player) {
    for (int i = 0; i < 20; ++i) player.Find<Button>("offset/more")->Click();
    player.Tap("done");
    player.Run(0.2);
}

TEST(LateSound, CanBeSetWhileASongIsPausedWhichThenUsesIt) {
    Stranger player;
    OpenSong(player.app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    const float before = GameController::THIS->GetBoxTimeOffset();
    player.Tap("hud/pause");
    player.Run(0.2);
    player.Tap("options");
    player.Run(0.2);
    player.Find<Button>("by click")->Click();
    const auto& panel = *player.Find<SettingAdjustLatencyAudioController>();
    player.Run(0.5);
    EXPECT_LT(panel.noteTransform->position.y, panel.defaultNoteTransform->position.y - 100)
        << "the note should move although the game's time is stopped";
    SetLaterBy200(player);
    player.Tap("settings/screen/column/back");
    EXPECT_NEAR(GameController::THIS->GetBoxTimeOffset(), before + 0.2f, 0.001f);
    EXPECT_EQ(player.clock.scale, 0);
}

TEST(LateSound, CanBeMeasuredByASongDuringAnEventToo) {
    Stranger player;
    OpenSong(player.app, "mask-slowboat", DifficultMode::easy);
    ASSERT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    player.Tap("hud/pause");
    player.Run(0.2);
    player.Tap("options");
    player.Run(0.2);
    player.Find<Button>("by song")->Click();
    player.Frame();
    EXPECT_TRUE(player.RunUntil([&] { return player.Find<Button>("column/start")->isInteractable; }));
}

TEST(LateSound, DependsOnTheSettingForWirelessHeadphones) {
    const TemporaryFolder folder;
    const auto begin = [](Stranger& player) {
        OpenSong(player.app, "slowboat", DifficultMode::normal);
        player.Frame();
        EXPECT_TRUE(player.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }));
        return TheRun().GetBoxTimeOffset();
    };
    float usual = 0;
    {
        Stranger player({.data = folder});
        usual = begin(player);
        player.Open("ModeSelect5");
        player.Tap("screen/column/settings");
        player.Run(0.5);
        player.Find<Button>("rows/wireless")->Click();
        EXPECT_EQ(player.Find<Label>("delay/value")->text, "400ms") << "the default for wireless headphones";
        for (int i = 0; i < 5; ++i) player.Find<Button>("delay/less")->Click();
        EXPECT_NEAR(begin(player), usual + 0.35f, 0.001f);
    }
    Stranger player({.data = folder});
    EXPECT_NEAR(begin(player), usual + 0.35f, 0.001f) << "also after a restart";
    SimulatedPlayer hand(player.app.input);
    const auto singTo = [&](double time) {
        EXPECT_TRUE(player.RunUntil(
            [&] {
                return hand.Step(1 / 60.0),
                       TheRun().isPlaying() && TheRun().musicController->GetCurrentTimePlay() > time;
            },
            60));
    };
    singTo(20);
    player.app.sound.onDeviceChanged.Invoke(); // headphones were unplugged
    player.Run(1);
    player.Tap("dialog/button 1");
    singTo(24);
    player.Tap("hud/pause");
    player.Run(0.2);
    player.Tap("options");
    player.Run(0.2);
    player.Find<Button>("rows/wireless")->Click();
    EXPECT_EQ(player.Find<Label>("delay/value")->text, "0ms");
    player.Tap("settings/screen/column/back");
    EXPECT_FLOAT_EQ(TheRun().GetBoxTimeOffset(), usual);
    player.Run(0.5);
    player.Tap("resume");
    singTo(40);
    EXPECT_EQ(TheRun().missCount, 0) << "notes can be hit with either latency";
}

TEST(LateSound, IsOfferedOnceAfterASongWithWirelessHeadphones) {
    Stranger player;
    SettingController::HasWirelessHeadphones.Set(true);
    SettingController::ApplyToDevice();
    OpenSong(player.app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    GameController::THIS->EndSong();
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<RecommendAdjustLatencyDialog>(); }));
    player.Tap("screen/yes");
    player.Run(0.3);
    player.Tap("reset");
    const float usual = SettingController::GetTimeNoteDelay("bluetooth");
    SetLaterBy200(player);
    EXPECT_EQ(SettingController::GetTimeNoteDelay("bluetooth"), usual + 200);
    EXPECT_TRUE(player.RunUntil([&] { return player.app.scenes.ActiveName() == "GameResult"; }));
    EXPECT_TRUE(PlayerDataStore::IsLatencyDialogShown());

    OpenSong(player.app, "slowboat", DifficultMode::normal);
    ASSERT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    GameController::THIS->EndSong();
    EXPECT_TRUE(player.RunUntil([&] { return player.app.scenes.ActiveName() == "GameResult"; }))
        << "the offer shouldn't come again";
}

TEST(OwnLine, StaysWhereItWasDragged) {
    Stranger player({.width = 900, .height = 1950});
    player.Open("ModeSelect5");
    player.Tap("screen/column/settings");
    player.Run(0.5);
    // Opens the page, moves the line to this height in world units, unless it is 0, and closes the page.
    const auto visit = [&](float world) {
        player.Find<Button>("own line")->Click();
        player.Run(0.2);
        if (world) player.Tap({0.5f, (world / (5.6f * 1.21875f) + 1) / 2});
        player.Tap("done");
        player.Run(0.2);
        return SettingController::TapAreaPosition();
    };
    const float before = SettingController::TapAreaPosition();
    EXPECT_EQ(visit(0), before);
    EXPECT_FALSE(SettingController::HasCustomTapAreaPosition());
    EXPECT_FLOAT_EQ(visit(-3.14159f), -2.57f);
    for (int i = 0; i < 10; ++i) EXPECT_FLOAT_EQ(visit(0), -2.57f);
}

}
