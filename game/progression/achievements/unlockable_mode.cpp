#include "game/progression/achievements/unlockable_mode.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/services/remote/remote_config.h"

namespace turnsong {

static bool IsOffered(GameMode mode) { return RemoteConfig::GetRemoteInt(std::string(ModeOf(mode).remoteKey), 0) >= 1; }

std::vector<GameMode> UnlockableMode::AnnouncedModes() {
    std::vector<GameMode> modes = AllModes();
    std::erase_if(modes, [](GameMode mode) {
        return !ModeOf(mode).unlockNoticeId || !IsOffered(mode) || Of(mode).UnlockWeek() < 0; // -1: never locked
    });
    std::ranges::sort(modes, {}, [](GameMode mode) { return ModeOf(mode).unlockNoticeOrder; });
    return modes;
}

UnlockableMode UnlockableMode::Of(GameMode mode) {
    if (!ModeOf(mode).weekToClear) throw std::invalid_argument("the mode " + NameOf(mode) + " is always open");
    return {mode};
}

// Returns the last week that can be cleared, whatever the current song list is.
static int LastWeekOfStory() {
    const std::vector<SongPtr> songs = *TheLevel().SongsOf(GameMode::StoryMode);
    return songs.empty() ? 0 : std::min(songs.back()->week, GameConfig::MAX_WEEK_SHOW_IN_GAME);
}

int UnlockableMode::UnlockWeek() const { return std::min(*ModeOf(mode).weekToClear, LastWeekOfStory()); }

// If the next week is unlocked, this one was cleared. The last week has no next one, so its own state counts, too.
bool UnlockableMode::IsLocked() const {
    const int week = UnlockWeek();
    if (TheLevel().GetMaxWeekUnlocked(GameMode::StoryMode) > week) return false;
    return week >= 0 && !TheLevel().IsWeekCompleted(GameMode::StoryMode, week);
}

}
