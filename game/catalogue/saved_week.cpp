#include "game/catalogue/saved_week.h"
#include "engine/base/service.h"
#include "engine/store/settings.h"
#include "game/catalogue/level_controller.h"
#include "game/core/stored.h"

namespace turnsong {

// Each week has its own progress on each difficulty.
constexpr Stored<std::string, GameMode, std::string, DifficultMode> NextSongId{"begun-week-song-{}-{}-{}"};
constexpr Stored<int, GameMode, std::string, DifficultMode> Score{"begun-week-score-{}-{}-{}"};
constexpr Stored<int, GameMode> LastDifficulty{"begun-week-difficulty-{}"}; // of the progress that was saved last

constexpr GameMode stories[] = {GameMode::StoryModeNoteUp, GameMode::StoryMode};

void SavedWeek::Save() {
    const LevelController& level = TheLevel();
    if (!level.IsStoryMode() || !level.DoesResultCount() || level.isTryWeek) return;
    if (level.IsClearWeek()) return Forget();
    const SongPtr next = level.GetNextSong();
    if (!next) return;
    NextSongId.Set(level.gameMode, next->weekId, level.gameDifficultMode, next->id);
    Score.Set(level.gameMode, next->weekId, level.gameDifficultMode, level.weekScore);
    LastDifficulty.Set(level.gameMode, int(level.gameDifficultMode));
}

void SavedWeek::Forget() {
    const LevelController& level = TheLevel();
    NextSongId.Delete(level.gameMode, level.GetWeekIdByWeek(level.currentWeek), level.gameDifficultMode);
}

// Searches the stored keys, because the list of weeks lacks those that belong to an event at the moment.
void SavedWeek::ForgetAll() {
    Settings& settings = The<Settings>();
    for (const std::string& key : settings.Keys())
        if (NextSongId.Fits(key, TypeCode::String)) settings.Delete(key);
}

void SavedWeek::SelectItsDifficulty() {
    LevelController& level = TheLevel();
    for (const GameMode mode : stories) { // if both stories have a saved week, the second one counts
        const auto last = DifficultMode(LastDifficulty(mode));
        const auto isSaved = [&](const WeekInfo& week) { return NextSongId.Has(mode, week.weekId, last); };
        if (std::ranges::any_of(level.weeksInfo, isSaved)) level.gameDifficultMode = last;
    }
}

std::optional<SavedWeek> SavedWeek::Find() {
    const LevelController& level = TheLevel();
    const auto songs = level.GetWeekSong(level.currentWeek);
    if (songs.empty()) return {};
    const std::string& weekId = songs.front()->weekId;
    const std::string id = NextSongId(level.gameMode, weekId, level.gameDifficultMode);
    const auto next = std::ranges::find(songs, id, &Song::id);
    if (next == songs.end() || next == songs.begin()) return {};
    return SavedWeek{*next, Score(level.gameMode, weekId, level.gameDifficultMode)};
}

void SavedWeek::RestoreScore() const {
    LevelController& level = TheLevel();
    level.currentScore = level.weekScore = score;
    level.weekScoreWeek = next->week;
    level.isWeekPaid = false;
}

}
