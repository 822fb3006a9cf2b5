#include "game/progression/achievements/unlockable_mode.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"

namespace turnsong {

std::span<const UnlockableMode> UnlockableMode::All() {
    static const UnlockableMode modes[] = {
        // in the order in which their news are told
        {GameMode::TwoZorbel, GameConfig::TWO_ZORBEL_MODE_UNLOCK_WEEK, "TwoZorbelModeAchievement", "Two Zorbel",
         "2 Player vs offline in single screen."},
        {GameMode::FreePlayShottingGame, GameConfig::SHOTTING_GAME_MODE_UNLOCK_WEEK, "ShottingModeAchievement",
         "Shooting", "Hold and drag the Gun follow the rhythm (music)"},
        {GameMode::PlinkaroFreePlay, GameConfig::PLINKARO_MODE_UNLOCK_WEEK, "PlinkaroModeAchievement", "Plinkaro",
         "Hop the ball follow the music."},
        {GameMode::Challenge, GameConfig::CHALLENGE_UNLOCK_WEEK, "ChallengeAchievement", "Challenge",
         "Hard mode with multi target, dare you to play."},
        {GameMode::FreePlayNoteUp, GameConfig::NODE_UP_MODE_UNLOCK_WEEk, "NodeUpModeAchievement", "Note Up",
         "Music note will move from bottom to top."},
        {GameMode::CharacterTest, GameConfig::CHARACTER_TEST_MODE_UNLOCK_WEEK, nullptr, "", "Play test your character"},
    };
    return modes;
}

const UnlockableMode& UnlockableMode::Of(GameMode mode) {
    for (const UnlockableMode& each : All())
        if (each.mode == mode) return each;
    throw std::invalid_argument("the mode " + NameOf(mode) + " is always open");
}

int UnlockableMode::UnlockWeek() const { return std::min(configuredWeek, TheLevel().GetMaxWeek()); }

// Behind the last week there is none that could open with it.
bool UnlockableMode::IsLocked() const {
    const int week = UnlockWeek();
    if (TheLevel().GetMaxWeekUnlocked(GameMode::StoryMode) > week) return false;
    return week >= 0 && !TheLevel().IsWeekCompleted(GameMode::StoryMode, week);
}

}
