#include "game/modes/singing/singing_clocks.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/music/excerpt.h"

namespace turnsong {

constexpr float ending = 1;    // seconds after the last note
constexpr float breath = 0.1f; // seconds before the first note of an excerpt

void CharacterSimulatorMusicController::LoadMusic(const StageMusic&) {
    const Notes& sung = levelData->boxes;
    if (sung.empty()) return onFailed.Invoke("There is nothing to sing in " + currentSong->id);
    simulatedLength = sung.back()->end_time() + ending;
    currentSong->startTime = 0;
    currentSong->endTime = simulatedLength;
    canStartGame = canGenerateNextNote = true;
    DebugLog::Log("SongAudioLoadFinished");
    beats = {};
    onReady.Invoke();
}

void CharacterSimulatorMusicController::Step() {
    MusicController::Step();
    if (isSimulating) simulatedTime += object->game->clock.delta;
}

// Chooses an excerpt that begins with a note of the opponent, and ends just before a note of either singer. If there is
// no suitable note, it begins or ends at any time. The log calls this FoodMusicController, which is what testers search
// for.
void CharacterTestSimulatorMusicControllerV2::OnMusicLoaded() {
    const auto noteOf = [this](NoteSide side, const char* what) {
        return [=, this](float time) {
            DebugLog::Log("FoodMusicController : {} {}", what, time);
            return notes.GetNoteByTime(time, side);
        };
    };
    const auto length = float(musicPlayer->GetLength());
    const Excerpt part = PickExcerpt(float(GameConfig::TIME_CHARACTER_TEST_SONG), length,
                                     noteOf(NoteSide::Opponent, "startTime"), noteOf(NoteSide::Any, "endTime"));
    DebugLog::Log("FoodMusicController : correct startTime {} endTime {}", part.start, part.end);
    currentSong->startTime = std::max(0.0f, part.start - breath);
    currentSong->endTime = part.end;
    MusicController::OnMusicLoaded();
}

REGISTER(CharacterSimulatorMusicController)
REGISTER(CharacterTestSimulatorMusicControllerV2)

}
