#include "game/flow/select_mode.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

// Takes over the current difficulty, which may have been changed elsewhere.
void SelectMode::Enable() {
    currentDifficultMode = TheLevel().gameDifficultMode;
    UpdateTextDifficultMode();
    onValueChanged();
}

void SelectMode::Step() {
    if (currentDifficultMode != TheLevel().gameDifficultMode) Enable();
}

void SelectMode::UpdateTextDifficultMode() {
    for (int i = 0; i < int(listDifficultMode.size()); ++i)
        listDifficultMode[std::size_t(i)]->SetActive(i == int(Shown()));
    if (LevelController::ins) LevelController::ins->gameDifficultMode = currentDifficultMode;
}

void SelectMode::Move(int way) {
    const int count = int(listDifficultMode.size());
    if (count == 0) return;
    currentDifficultMode = DifficultMode((int(Shown()) + way + count) % count);
    UpdateTextDifficultMode();
    onValueChanged();
    AdsManager::ShowAdsAndLoading(false, [](bool) {}, [] {});
}

REGISTER(SelectMode)

}
