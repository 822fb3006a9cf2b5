#include "engine/device/device.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/hud/game_ui.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/health_displays.h"
#include "game/gameplay/talk/dialog.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/content/screens.h"

namespace turnsong {

// Loses the song by touching no note.
static void Lose(Stage& stage) {
    OpenStory(stage, "slowboat");
    stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 120);
    stage.Run(3);
}

static void OfferRevival(Stage& stage, bool isFree) {
    Lose(stage);
    PlayerDataStore::IsFreeRevivalUsed = !isFree;
    stage.Tap("next");
    stage.Run(0.5);
}

// Plays the tutorial until the talk with this name appears.
static void SingLessonTo(Stage& stage, std::string_view words) {
    OpenStory(stage, "tutorial");
    SimulatedPlayer player(stage.app.input);
    const auto isTold = [&] {
        const auto* talk = stage.game.Find<Dialog>();
        return talk && talk->object->name.starts_with(words);
    };
    while (GameController::THIS->clock.time < 40 && !isTold()) player.Step(1 / 60.0), stage.Frame();
    stage.app.input.ReleaseAll();
}

static const ModuleScreens screens{
    {"settings of a song",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         PlayTo(stage, 12);
         stage.Tap("pause");
         stage.Run(0.5);
         stage.Tap("options");
         stage.Run(0.5);
     }},
    {"count-down",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         stage.RunUntil([&] { return stage.Has<Image>("count-down/set"); });
         stage.Run(0.2);
     }},
    {"count-down of a sheep",
     [](Stage& stage) {
         OpenSong(stage.app, "counting", DifficultMode::normal, GameMode::FreePlay);
         stage.RunUntil([&] { return stage.Has<Sprite>("one, two, four/go"); });
         stage.Run(0.1);
     }},
    {"song",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         PlayTo(stage, 20);
     }},
    {"song in practice", [](Stage& stage) { PlaySong(stage, "slowboat", 5, GameMode::PracticeFreePlay); }},
    {"song that plays by itself",
     [](Stage& stage) {
         TheLevel().isBotPlay = true;
         PlaySong(stage, "slowboat", 5);
     }},
    {"pulled plug",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         PlayTo(stage, 5);
         stage.app.sound.onDeviceChanged.Invoke();
         stage.Run(0.5);
     }},
    {"tutorial",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         PlayTo(stage, 8);
     }},
    {"talk before a song",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         stage.RunUntil([&] { return stage.Has<Dialog>("talk"); });
         stage.Run(1.9);
     }},
    {"why Pell goes on",
     [](Stage& stage) {
         OpenStory(stage, "sideways");
         stage.RunUntil([&] { return stage.Has<Dialog>("why"); });
         stage.Run(2.6);
     }},
    {"lesson that waits",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         stage.RunUntil([] { return GameController::THIS->gameState == GameState::PAUSE_TUTORIAL; }, 60);
         stage.Run(0.4);
     }},
    {"lesson that teaches to hold",
     [](Stage& stage) {
         SingLessonTo(stage, "tutorial-long-note");
         stage.Run(4);
     }},
    {"lesson that waits for a reader",
     [](Stage& stage) {
         SingLessonTo(stage, "tutorial-opponent-note");
         stage.Run(7);
     }},
    {"offer after a song",
     [](Stage& stage) {
         SettingController::HasWirelessHeadphones.Set(true);
         SettingController::ApplyToDevice();
         OpenStory(stage, "slowboat");
         PlayTo(stage, 2);
         GameController::THIS->mapData->listEndAnimation.clear();
         GameController::THIS->EndSong();
         stage.Run(4);
     }},
    {"pause",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         PlayTo(stage, 12);
         stage.Tap("pause");
         stage.Run(0.5);
     }},
    {"game over", Lose},
    {"alarm clocks", [](Stage& stage) { PlaySong(stage, "anytime", 18.2); }},
    {"time is up",
     [](Stage& stage) {
         OpenSong(stage.app, "anytime", DifficultMode::normal, GameMode::FreePlay);
         stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
         PlayerHealth2::ins->SetHP(0);
         stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 20);
         stage.Run(3);
     }},
    {"free revival", [](Stage& stage) { OfferRevival(stage, true); }},
    {"revival for an ad", [](Stage& stage) { OfferRevival(stage, false); }},
    {"revival by itself",
     [](Stage& stage) {
         Lose(stage);
         GameUI& ui = *stage.Find<GameUI>();
         ui.gGameOver->object->SetActive(false);
         ui.gReplayAutoScreen->SetActive(true);
         stage.Run(1);
     }},
    {"greeting",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         stage.RunUntil([&] { return stage.Has<Animator>("greeting"); });
         stage.Run(1.5);
     }},
    {"answer",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         stage.RunUntil([&] { return stage.Has<Animator>("answer"); });
         stage.Run(1.5);
     }},
    {"farewell",
     [](Stage& stage) {
         OpenStory(stage, "blowitout");
         PlayTo(stage, 2);
         GameController::THIS->EndSong();
         stage.RunUntil([&] { return stage.Has<Animator>("farewell"); });
         stage.Run(2);
     }},
    {"defeat",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         stage.RunUntil([&] { return stage.Has<Animator>("defeat"); }, 120);
         stage.Run(1.5);
     }},
    {"testers tools",
     [](Stage& stage) {
         PlayerDataStore::IsDebugMode = true;
         OpenStory(stage, "slowboat");
         PlayTo(stage, 5);
         stage.Tap("handle");
         stage.Run(0.5);
     }},
    {"pause in the middle of a week",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         PlayTo(stage, 5);
         stage.Tap("pause");
         stage.Run(0.5);
     }},
};

}
