#include "game/flow/spending.h"
#include "game/core/player_data_store.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

void AskBeforeSpending(int coins, const std::string& name, Callback<> then) {
    if (coins <= smallSum || PlayerDataStore::GetCoins() < coins) return then();
    CommonPopup::ins->Ask("", Format(Translate("{0} for {1} coins?"), name, coins), std::move(then));
}

}
