#include "game/ui/flow/next_song.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"

namespace turnsong {

SongStart PrepareNextSong(const SongPtr& next, GameMode unlockedFor) {
    LevelController& level = *LevelController::ins;
    if (level.gameMode == GameMode::FreePlayNoteUp && !next->IsNoteUpUnlocked(GameMode::FreePlay)) {
        level.gameMode = GameMode::FreePlay;
    }
    if (level.CanUnlockSong()) PlayerDataStore::SetSongUnlocked(unlockedFor, next->id, 1);
    return {.song = next,
            .mode = level.gameMode,
            .difficulty = level.gameDifficultMode,
            .isTryWeek = level.IsStoryMode() && level.isTryWeek,
            .isContinueGame = level.IsStoryMode(),
            .isShowShortAds = true};
}

}
