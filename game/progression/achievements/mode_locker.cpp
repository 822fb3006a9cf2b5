#include "game/progression/achievements/mode_locker.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/flow/mode_select_controller.h"
#include "game/progression/achievements/song_filters.h"
#include "game/ui/widgets/button_controller.h"
#include "game/ui/widgets/something_went_wrong.h"

namespace turnsong {

REGISTER(ModeSign)
REGISTER(ModeLocker)
REGISTER(ChallengeModeLocker)
REGISTER(CharacterTestModeLocker)
REGISTER(CharacterTestV2ModeLocker)
REGISTER(NodeUpModeLocker)
REGISTER(ShottingGameModeLocker)
REGISTER(PlinkaroModeLocker)
REGISTER(TwoZorbelModeLocker)

constexpr Color grey{0.5f, 0.5f, 0.5f, 1};

void ModeSign::Start() {
    ObjectEnableController::Start();
    object->Need<Button>().onClick.Add(this, [this] { ModeSelectController::ins->Choose(mode); });
}

void ModeLocker::Start() {
    if (!ModeOf(Mode()).weekToClear) return; // always open
    const bool isLocked = UnlockableMode::Of(Mode()).IsLocked();
    Switch(lockIcon, isLocked);
    Button& button = object->Need<Button>();
    if (!isLocked) return MarkAsNew(button);
    if (auto* picture = object->Get<Drawable>()) picture->color = grey;
    CommonExtensions::ClearButtonListeners(button);
    button.onClick.Add(this, [this] { ShowLockedWarning(); });
}

void ModeLocker::MarkAsNew(Button& button) {
    if (!newMark) return;
    newMark->key = "seen-" + object->name;
    newMark->object->SetActive(true);
    button.onClick.Add(this, [this] { newMark->Click(); });
}

// A week without a title is named after its first singer.
static std::string NameOfWeek(int week) {
    const auto songs = TheLevel().GetWeekSong(week);
    if (songs.empty()) return Format(Translated("Week {0}"), WeekToOrdinal(week));
    const std::string title = TheLevel().GetWeekTitle(week);
    return Translated(title.empty() ? songs.front()->singer : title);
}

// Returns a warning panel that isn't on a closed page, or null.
static Ref<SomethingWentWrong> WarningInSight() {
    for (auto* one : The<Game>().FindAll<SomethingWentWrong>(true))
        if (one->object->parent->IsActiveInTree()) return one;
    return nullptr;
}

void ModeLocker::ShowLockedWarning() {
    const int week = UnlockableMode::Of(Mode()).UnlockWeek();
    const Ref<SomethingWentWrong> warning = modeWarning ? modeWarning : WarningInSight();
    warning->ShowWarning(Format(Translated("Clear {0} in STORY MODE to unlock."), NameOfWeek(week)) +
                         "\n----------------\n" + Colored("#1AA200", Translated(ModeOf(Mode()).invitation)));
}

}
