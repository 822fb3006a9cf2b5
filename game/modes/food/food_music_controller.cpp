#include "game/modes/food/food_music_controller.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include "game/gameplay/music/excerpt.h"

namespace turnsong {

void FoodMusicController::OnMusicLoaded() {
    const Excerpt part = PickExcerpt(
        GameConfig::TIME_FOOD_SONG, float(musicPlayer->GetLength()),
        [this](float time) { return notes.GetNextNoteSwap(time, NoteSide::Player); },
        [this](float time) { return notes.GetNextNoteSwap(time, NoteSide::Any); });
    currentSong->startTime = part.start;
    currentSong->endTime = part.end;
    MusicController::OnMusicLoaded();
}

REGISTER(FoodMusicController)

}
