#include "game/modes/food/food_game_result.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/text_utils.h"
#include "game/flow/banners/banner_ads.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr float timeBetweenLines = 1; // seconds

void VeskGameResultFood::SetupButtons() {
    for (const auto& other : {btnNext, btnUnlockAndNext, btnUnlockAndReplay}) Switch(other, false);
    for (const auto& way : {btnHome, btnReplay}) Switch(way, true);
}

Routine VeskGameResultFood::ShowResultRoutine() {
    const auto line = [](const char* text, int now, const char* record) {
        const int best = std::max(now, PlayerDataStore::GetHighScore(GameMode::Food, record));
        return Format(Translate(text), TextUtils::FormatThousands(now), TextUtils::FormatThousands(best));
    };
    const std::string lines[] = {
        line("\nDisk:{0} - <color=#FBEF73>Best : {1}</color>", DataTransaction::Instance().totalDisk, "disk"),
        line("\nScore:{0} - <color=#FBEF73>High score: {1}</color>", TheLevel().currentScore, "mode-story")};
    txtResult->text.clear();
    for (const std::string& next : lines) {
        co_yield WaitSeconds(timeBetweenLines);
        AudioManager2::Instance().PlaySFX("confirmMenu");
        txtResult->text += next;
    }
    isResultShown = true;
}

REGISTER(FoodGameResultController)
REGISTER(VeskGameResultFood)

}
