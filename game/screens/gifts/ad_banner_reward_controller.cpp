#include "game/screens/gifts/ad_banner_reward_controller.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/game_controller.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

void AdBannerRewardController::Start() {
    AdsManager::onBannerTapped.Set(this, [] { SetTimeClickBanner(); });
    object->game->onResume.Add(this, [this] { CheckAndShowPopupAfterClickBanner(); });
    The<Scenes>().onUnloaded.Add(this, [this](const std::string&) { isGetReward = false; });
}

static GameController* RunWithReward() {
    const bool isAllowed = SceneController::IsSceneCanGetRewardFromBannerAd(The<Scenes>().ActiveName());
    return isAllowed ? GameController::THIS.Get() : nullptr;
}

void AdBannerRewardController::SetTimeClickBanner() {
    const GameController* run = RunWithReward();
    if (run && (run->isPlaying() || run->gameState == GameState::PREPARING))
        PlayerDataStore::GetLastTimeOutGame.Set(GameClock::Now());
    else PlayerDataStore::GetLastTimeOutGame.Delete();
}

// Continues the song after a countdown. If the song was playing and the player gets a reward, it first goes back a
// little.
static void GoOn(GameController& run, bool wasPlaying, bool isRewarded) {
    CommonPopup::ins->Hide();
    The<Clock>().scale = run.gameSpeed;
    if (isRewarded && wasPlaying) return run.ResumeGameAndGetReward();
    if (isRewarded) LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
    run.ResumeGame();
}

void AdBannerRewardController::CheckAndShowPopupAfterClickBanner() {
    GameController* run = RunWithReward();
    if (!run || !PlayerDataStore::GetLastTimeOutGame.Has() ||
        PlayerDataStore::GetPlayGameCount() < GameConfig::NUMBER_TIME_PLAY_GAME_TO_SHOW_BANNER_REWARD)
        return;
    const auto away =
        std::chrono::duration_cast<std::chrono::seconds>(GameClock::Now() - PlayerDataStore::GetLastTimeOutGame());
    PlayerDataStore::GetLastTimeOutGame.Delete();
    const bool wasPlaying = run->isPlaying();
    if (isGetReward || (!wasPlaying && run->gameState != GameState::PREPARING)) return;

    const int enough = GameConfig::TIME_OUT_GAME_AFTER_CLICK_BANNER;
    isGetReward = away.count() >= enough && LuckyItemManager::ins; // some modes have no lucky items
    run->PauseGame();
    The<Clock>().scale = 0;
    const char* text =
        isGetReward ? "\nYou are out game {0}\nYou are received a lucky star item!" : "\nYou are out game {0}\n";
    const std::string time = Format("<color=#ff7d52>{}/{}s</color>", away.count(), enough);
    CommonPopup::ins->Show(
        Translate("PAUSE TIME"), Format(Translate(text), time),
        {{Translate("OK"), {run, [run, wasPlaying, isRewarded = isGetReward] { GoOn(*run, wasPlaying, isRewarded); }}}},
        false);
}

REGISTER(AdBannerRewardController)

}
