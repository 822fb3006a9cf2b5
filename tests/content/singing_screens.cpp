#include "engine/sound/wave_file.h"
#include "engine/store/files.h"
#include "engine/ui/controls.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/start.h"
#include "tests/content/screens.h"
#include <cmath>

namespace turnsong {

static void OpenSolo(Stage& stage) {
    OpenHub(stage);
    ModeSelectController::ins->OnClickCharacterTestMode();
    stage.Run(0.5);
}

// Plays five notes of a mode with a single singer, where any touch in the lower half of the screen hits.
static void SingAlone(Stage& stage, GameMode mode, const char* song, int singer) {
    TheLevel().currentCharacterIndex = singer;
    OpenSong(stage.app, song, DifficultMode::normal, mode);
    for (int i = 0; i < 5; ++i) {
        stage.RunUntil([] { return GameController::THIS && TheRun().gameState == GameState::PAUSE_TUTORIAL; });
        stage.Tap({0.5f, 0.2f});
    }
    stage.Run(0.1);
}

static const ModuleScreens screens{
    {"solo", OpenSolo},
    {"tunes of a singer",
     [](Stage& stage) {
         OpenSolo(stage);
         stage.Tap("marl/open");
         stage.Run(0.5);
     }},
    {"solo song", [](Stage& stage) { SingAlone(stage, GameMode::CharacterTest, "tutorial", 2); }},
    {"a cappella",
     [](Stage& stage) {
         PlayerDataStore::SetHighScoreIfHigher(GameMode::CharacterTestV2, "quarter", 12'345);
         stage.Load("scenes/LevelSelectCharTestSimulatorV2");
         stage.Run(1);
     }},
    {"a cappella song", [](Stage& stage) { SingAlone(stage, GameMode::CharacterTestV2, "quarter", 0); }},
    {"result of a solo",
     [](Stage& stage) {
         DataTransaction::Instance().singerName = "Pell";
         ShowResult(stage, GameMode::CharacterTest, "slowboat", GameResultType::WIN);
     }},
    {"a song for his own music",
     [](Stage& stage) {
         OpenHub(stage);
         const TemporaryFolder folder;
         const std::string file = folder / "own.wav";
         std::vector<std::int16_t> tone(88200);
         for (std::size_t i = 0; i < tone.size(); ++i) tone[i] = std::int16_t(9000 * std::sin(double(i / 2) * 0.06));
         WaveFile(file, 44100).Add(tone);
         stage.app.input.Drop(file);
         stage.RunUntil([&] { return stage.Has<Button>("what to do/next"); }, 600);
         stage.Run(1);
     }},
};

}
