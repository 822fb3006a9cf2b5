#include "game/catalogue/saved_week.h"
#include "game/catalogue/level_controller.h"
#include "game/core/stored.h"

namespace turnsong {

constexpr Stored<std::string, GameMode> NextSongId{"begun-week-song-{}"};
constexpr Stored<int, GameMode> Score{"begun-week-score-{}"};
constexpr Stored<int, GameMode> Difficulty{"begun-week-difficulty-{}"};

constexpr GameMode stories[] = {GameMode::StoryModeNoteUp, GameMode::StoryMode};

void SavedWeek::Save() {
    const LevelController& level = TheLevel();
    if (!level.IsStoryMode() || !level.DoesResultCount() || level.isTryWeek) return;
    if (level.IsClearWeek()) return Forget();
    const SongPtr next = level.GetNextSong();
    if (!next) return;
    NextSongId.Set(level.gameMode, next->id);
    Score.Set(level.gameMode, level.weekScore);
    Difficulty.Set(level.gameMode, int(level.gameDifficultMode));
}

void SavedWeek::Forget() {
    const LevelController& level = TheLevel();
    const SongPtr next = level.GetSong(NextSongId(level.gameMode));
    if (!next || next->week == level.currentWeek) NextSongId.Delete(level.gameMode);
}

void SavedWeek::ForgetAll() {
    for (const GameMode mode : stories) NextSongId.Delete(mode);
}

void SavedWeek::SelectItsDifficulty() {
    for (const GameMode mode : stories) // if both stories have a saved week, the second one counts
        if (!NextSongId(mode).empty()) TheLevel().gameDifficultMode = DifficultMode(Difficulty(mode));
}

std::optional<SavedWeek> SavedWeek::Find() {
    const LevelController& level = TheLevel();
    if (Difficulty(level.gameMode) != int(level.gameDifficultMode)) return {};
    const auto songs = level.GetWeekSong(level.currentWeek);
    const auto next = std::ranges::find(songs, NextSongId(level.gameMode), &Song::id);
    if (next == songs.end() || next == songs.begin()) return {};
    return SavedWeek{*next, Score(level.gameMode)};
}

void SavedWeek::RestoreScore() const {
    LevelController& level = TheLevel();
    level.currentScore = level.weekScore = score;
    level.weekScoreWeek = next->week;
    level.isWeekPaid = false;
}

}
