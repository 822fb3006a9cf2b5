#include "game/progression/achievements/unlockable_mode.h"
#include "game/catalogue/level_controller.h"
#include "game/services/remote/remote_config.h"

namespace turnsong {

static bool IsOffered(GameMode mode) { return RemoteConfig::GetRemoteInt(std::string(ModeOf(mode).flag), 0) >= 1; }

std::vector<GameMode> UnlockableMode::WithNews() {
    std::vector<GameMode> modes = AllModes();
    std::erase_if(modes, [](GameMode mode) {
        return !ModeOf(mode).newsId || !IsOffered(mode) || Of(mode).UnlockWeek() < 0; // open from the start: no news
    });
    std::ranges::sort(modes, {}, [](GameMode mode) { return ModeOf(mode).placeInNews; });
    return modes;
}

UnlockableMode UnlockableMode::Of(GameMode mode) {
    if (!ModeOf(mode).weekToClear) throw std::invalid_argument("the mode " + NameOf(mode) + " is always open");
    return {mode};
}

// The last one that can be cleared: songs of some weeks are only for free play.
static int LastWeekOfStory() {
    int last = 0;
    for (const SongPtr& song : TheLevel().listSong)
        if (!song->isFreePlayOnly) last = std::max(last, song->week);
    return std::min(last, TheLevel().GetMaxWeekLocal());
}

int UnlockableMode::UnlockWeek() const { return std::min(*ModeOf(mode).weekToClear, LastWeekOfStory()); }

// Behind the last week there is none that could open with it.
bool UnlockableMode::IsLocked() const {
    const int week = UnlockWeek();
    if (TheLevel().GetMaxWeekUnlocked(GameMode::StoryMode) > week) return false;
    return week >= 0 && !TheLevel().IsWeekCompleted(GameMode::StoryMode, week);
}

}
