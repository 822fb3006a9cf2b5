#include "game/progression/achievements/mode_locker.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/progression/achievements/song_filters.h"
#include "game/ui/widgets/something_went_wrong.h"

namespace turnsong {

REGISTER(ModeLocker)
REGISTER(ChallengeModeLocker)
REGISTER(CharacterTestModeLocker)
REGISTER(NodeUpModeLocker)
REGISTER(ShottingGameModeLocker)
REGISTER(PlinkaroModeLocker)
REGISTER(TwoZorbelModeLocker)

constexpr Color grey{0.5f, 0.5f, 0.5f, 1};

void ModeLocker::Start() {
    const bool isLocked = UnlockableMode::Of(Mode()).IsLocked();
    Switch(lockIcon, isLocked);
    if (!isLocked) return;
    if (auto* picture = object->Get<Drawable>()) picture->color = grey;
    Button& button = *object->Get<Button>();
    CommonExtensions::ClearButtonListeners(button);
    button.onClick.Add(this, [this] { ShowLockedWarning(); });
}

// The first singer of a week stands for it.
static std::string NameOfWeek(int week) {
    const auto songs = TheLevel().GetWeekSong(week);
    return songs.empty() ? Format(Translated("Week {0}"), WeekToOrdinal(week)) : Translated(songs.front()->singer);
}

void ModeLocker::ShowLockedWarning() {
    const int week = UnlockableMode::Of(Mode()).UnlockWeek();
    modeWarning->ShowWarning(Format(Translated("Clear {0} in STORY MODE to unlock."), NameOfWeek(week)) +
                             "\n----------------\n" + Colored("#1AA200", Translated(ModeOf(Mode()).invitation)));
}

}
