#include "game/gameplay/hud/replay_game.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/alpha_loading.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

constexpr int secondsToDecide = 3;
constexpr float fadeTime = 0.5f; // seconds for the overlay of the ad to fade out

static bool HasFailedEarly() {
    return GameController::THIS->musicController->GetCurrentTimePlay() <= GameConfig::TIME_PLAY_SONG_FREE_REVIVAL;
}

bool ReplayGame::IsFreeNow() {
    const bool isNewPlayer = PlayerDataStore::GetPlayGameCount() <= GameConfig::TIME_PLAY_GAME_FREE_REVIVAL;
    return (isNewPlayer && !PlayerDataStore::IsFreeRevivalUsed) || HasFailedEarly();
}

void ReplayGame::Enable() {
    isAdRequested = false;
    if (txtCountDown)
        txtCountDown->StartRun(secondsToDecide, {this, [this](bool) { ShowAdsRewardToRevival(); }}, nullptr);
    if (!btnRevival || !btnFreeRevival) return;
    const bool isFree = IsFreeNow() && LevelController::ins->gameMode != GameMode::Food;
    btnFreeRevival->SetActive(isFree);
    btnRevival->SetActive(!isFree);
}

void ReplayGame::FreeRevival() { Revive(HasFailedEarly()); }

void ReplayGame::Revive(bool halfHealth) {
    object->SetActive(false);
    GameController::THIS->Revival(halfHealth);
    AlphaLoading::EndLoading(fadeTime);
    AudioManager2::Instance().StopBGM();
}

// In practice mode, the song always continues, after an ad if there is one.
void ReplayGame::ShowAdsRewardToRevival() {
    if (!object->IsActive() || std::exchange(isAdRequested, true)) return;
    if (txtCountDown) txtCountDown->Stop();
    const Callback<> revive(this, [this] { Revive(false); });
    if (LevelController::ins->IsPracticeMode()) return AdsManager::ShowAdsThen(true, revive);
    AdsManager::ShowRewardedInterstitialAd(revive, {this, [this] { OnNoAd(); }}, {this, [this] { GiveUp(); }});
}

void ReplayGame::OnNoAd() {
    isAdRequested = false;
    AlphaLoading::EndLoading(fadeTime);
    if (!CommonPopup::ins) return;
    const TextTranslator& texts = TextTranslator::Instance();
    CommonPopup::ins->Show(
        texts.GetCurrentLanguageText("text_3009", "Error"),
        texts.GetCurrentLanguageText("text_3001", "No ads or network is not available, please try again later"),
        {{texts.GetCurrentLanguageText("text_3014", "OK"), {ForEver(), [] { CommonPopup::ins->Hide(); }}}}, true);
}

// Ignored once an ad has been requested, because the player would still see the ad, but get nothing for it.
void ReplayGame::Skip() {
    if (!isAdRequested && object->IsActive()) GiveUp();
}

void ReplayGame::GiveUp() {
    if (txtCountDown) txtCountDown->Stop();
    object->SetActive(false);
    AlphaLoading::EndLoading(fadeTime);
    GameController::THIS->gameOver();
}

REGISTER(ReplayGame)

}
