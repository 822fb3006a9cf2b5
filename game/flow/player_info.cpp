#include "game/flow/player_info.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "game/ads/ads_manager.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

void PlayerInfo::Start() {
    PlayerInfoController::Instance().Register(*this);
    object->SetActive(GameConfig::IS_COIN_SYSTEM_ENABLED >= 1);
    if (!object->IsActive()) return;
    UpdateCoinInfo();
}

void PlayerInfo::Step() {
    if (GameClock::Today() != today) UpdateCoinInfo(); // phones keep a game open for days
}

void PlayerInfo::UpdateCoinInfo() {
    today = GameClock::Today();
    if (GameClock::BeginDay(PlayerDataStore::GetMoreCoinResetDate)) PlayerDataStore::SetMoreCoinByAdsToday(0);
    const bool isOffered = GameConfig::GET_MORE_COIN_BY_ADS_ENABLE >= 1 &&
                           PlayerDataStore::GetMoreCoinByAdsToday() < GameConfig::NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY;
    getMoreCoinButton->SetActive(isOffered);
    coinText->text = std::to_string(PlayerDataStore::GetCoins());
}

void PlayerInfo::OnAddMoreCoin() {
    const TextTranslator& texts = TextTranslator::Instance();
    const std::string offer =
        texts.GetCurrentLanguageText("text_3010", "Get free {0} coins more by watch ads. \n Thank you for support us.");
    CommonPopup::ins->Show(
        texts.GetCurrentLanguageText("text_3011", "Get More Coins"), Format(offer, GameConfig::NUM_COIN_GET_MORE_BY_ADS),
        {{texts.GetCurrentLanguageText("text_3012", "Yes"), {ForEver(), WatchAd}},
         {texts.GetCurrentLanguageText("text_3013", "No"), {ForEver(), [] { CommonPopup::ins->Hide(); }}}},
        true);
}

// Leaves the dialog open, so that the player can try again if there is no advert or if they skip it.
void PlayerInfo::WatchAd() {
    AdsManager::ShowRewardedAd({ForEver(), TakeReward},
                               {ForEver(),
                                [] {
                                    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText(
                                        "text_3001", "No ads or network is not available, please try again later"));
                                }},
                               nullptr);
}

void PlayerInfo::TakeReward() {
    PlayerDataStore::AddCoins(GameConfig::NUM_COIN_GET_MORE_BY_ADS);
    PlayerDataStore::SetMoreCoinByAdsToday(PlayerDataStore::GetMoreCoinByAdsToday() + 1);
    PlayerInfoController::Instance().UpdatePlayerCoin();
    CommonPopup::ins->Hide();
    The<Analytics>().Note("Coin:GetMore:WatchAds");
}

void PlayerInfoController::Register(PlayerInfo& display) {
    std::erase_if(displays, [&](const auto& other) { return !other || other == &display; });
    displays.push_back(&display);
}

void PlayerInfoController::UpdatePlayerCoin() {
    for (const auto& display : displays)
        if (display) display->UpdateCoinInfo();
}

REGISTER(PlayerInfo)
REGISTER(PlayerInfoController)

}
