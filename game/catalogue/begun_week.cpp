#include "game/catalogue/begun_week.h"
#include "game/catalogue/level_controller.h"
#include "game/core/stored.h"

namespace turnsong {

constexpr Stored<std::string, GameMode> NextSongId{"begun-week-song-{}"};
constexpr Stored<int, GameMode> Score{"begun-week-score-{}"};
constexpr Stored<int, GameMode> Difficulty{"begun-week-difficulty-{}"};

constexpr GameMode stories[] = {GameMode::StoryModeNoteUp, GameMode::StoryMode};

void BegunWeek::Keep() {
    const LevelController& level = TheLevel();
    if (!level.IsStoryMode() || !level.IsPlayedInEarnest() || level.isTryWeek) return;
    if (level.IsClearWeek()) return Forget();
    const SongPtr next = level.GetNextSong();
    if (!next) return;
    NextSongId.Set(level.gameMode, next->id);
    Score.Set(level.gameMode, level.weekScore);
    Difficulty.Set(level.gameMode, int(level.gameDifficultMode));
}

void BegunWeek::Forget() { NextSongId.Delete(TheLevel().gameMode); }

void BegunWeek::ForgetAll() {
    for (const GameMode mode : stories) NextSongId.Delete(mode);
}

void BegunWeek::ChooseItsDifficulty() {
    for (const GameMode mode : stories) // if both stories have a saved week, the second one counts
        if (!NextSongId(mode).empty()) TheLevel().gameDifficultMode = DifficultMode(Difficulty(mode));
}

std::optional<BegunWeek> BegunWeek::Find() {
    const LevelController& level = TheLevel();
    if (Difficulty(level.gameMode) != int(level.gameDifficultMode)) return {};
    const auto songs = level.GetWeekSong(level.currentWeek);
    const auto next = std::ranges::find(songs, NextSongId(level.gameMode), &Song::id);
    if (next == songs.end() || next == songs.begin()) return {};
    return BegunWeek{*next, Score(level.gameMode)};
}

void BegunWeek::TakeUp() const {
    LevelController& level = TheLevel();
    level.currentScore = level.weekScore = score;
    level.weekScoreWeek = next->week;
    level.isWeekPaid = false;
}

}
