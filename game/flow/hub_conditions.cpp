#include "game/flow/hub_conditions.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/flow/mode_select_controller.h"
#include <numeric>

namespace turnsong {

constexpr int few = 6; // with up to this many game mode buttons, the hub has no headings

bool PageCondition::IsEnabled() const {
    const auto& hub = ModeSelectController::ins;
    return page.empty() || (hub && hub->HasPage(page));
}

bool WeekClearedCondition::IsEnabled() const {
    return TheLevel().IsWeekCompleted(GameMode::StoryMode, week) != isNotYet;
}

bool StorySungCondition::IsEnabled() const {
    const auto isSung = [](const SongPtr& song) {
        return song->id == Song::TutorialId || TheLevel().IsWeekCompleted(GameMode::StoryMode, song->week);
    };
    return std::ranges::all_of(*TheLevel().SongsOf(GameMode::StoryMode), isSung) != isNotYet;
}

// Runs every frame, because remote flags can show or hide signs at any time.
void GroupsOfSigns::LateStep() {
    std::vector<std::ptrdiff_t> shown;
    for (const auto& group : signs)
        shown.push_back(std::ranges::count_if(group->children, [](const auto& sign) { return sign->IsActive(); }));
    const bool areMany = std::accumulate(shown.begin(), shown.end(), std::ptrdiff_t()) > few;
    for (std::size_t i = 0; i < signs.size(); ++i) {
        signs[i]->SetActive(shown[i] > 0);
        words[i]->SetActive(shown[i] > 0 && areMany);
    }
}

REGISTER(PageCondition)
REGISTER(WeekClearedCondition)
REGISTER(StorySungCondition)
REGISTER(GroupsOfSigns)

}
