#include "game/screens/login/login_bonus_popup.h"
#include "engine/base/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/flow/mode_select_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/reward_system.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/shade.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(LoginBonusItem)
REGISTER(LoginBonusPopup)
REGISTER(LoginBonusController)

// ---- a day

// An amount is shown only for coins and tickets.
static std::string AmountOf(const RewardData& reward) {
    const bool isCounted = reward.rewardType == RewardType::GET_COIN || reward.rewardType == RewardType::GET_ITEM;
    return isCounted ? "x" + std::to_string(reward.num) : "";
}

void LoginBonusItem::Show(const LoginBonusMaster& bonus, const LoginBonusDayMaster& day) {
    txtDay->text = day.dayText.empty() ? Format(Translate("DAY {0}"), day.day) : day.dayText;
    UiObjectUtils::ShowPicture(*iconReward, day.iconReward ? day.iconReward : iconReward->picture);
    if (txtAmount && !day.rewards.empty()) txtAmount->text = AmountOf(*day.rewards.front());
    if (iconAlso) {
        // Hides the icon of the second reward if claiming it would give the player nothing new.
        const bool isMore =
            day.rewards.size() > 1 && (bonus.IsClaimed(day) || RewardSystem::ins->CanGive(*day.rewards[1]));
        iconAlso->object->SetActive(isMore);
        if (isMore) UiObjectUtils::ShowPicture(*iconAlso, day.rewards[1]->icon);
    }
    iconRewardClaimed->SetActive(bonus.IsClaimed(day));
    iconDay->color = bonus.IsClaimed(day) ? claimedColor : bonus.CanClaim(day) ? claimableColor : notYetColor;
}

// ---- all days

void LoginBonusPopup::Show(std::shared_ptr<LoginBonusMaster> bonus) {
    loginBonus = std::move(bonus);
    while (!container->children.empty()) container->children.back()->DestroyNow();
    for (std::size_t i = 0; i < loginBonus->days.size(); ++i) Instantiate(*itemTemplate->object, container.Get());
    loginDayTxt->text = Format(Translate("Login Day: {0}"), loginBonus->LoginDays());
    ShowDays();
    if (decoration) decoration->SetActive(loginBonus->days.size() < 8);
    object->SetActive(true);
    ScrollToNextDay();
}

void LoginBonusPopup::ScrollToNextDay() {
    const auto& days = loginBonus->days;
    const auto next = std::ranges::find_if(days, [&](const auto& day) { return !loginBonus->IsClaimed(day); });
    auto* view = container->parent->Get<ScrollView>();
    if (!view || next == days.end()) return;
    container->Need<Layout>().Arrange();
    const Object& item = *container->children[std::size_t(next - days.begin())];
    view->SetOffset({0, -item.position.y - item.Need<RectArea>().Size().y / 2});
}

void LoginBonusPopup::ShowDays() {
    for (std::size_t i = 0; i < loginBonus->days.size(); ++i) {
        auto& item = container->children[i]->Need<LoginBonusItem>();
        item.Show(*loginBonus, loginBonus->days[i]);
        item.onClaim = {this, [this, i] { ClaimDay(loginBonus->days[i]); }};
    }
    btnClaim->SetActive(loginBonus->HasRewardToClaim());
}

void LoginBonusPopup::Claim() {
    for (const LoginBonusDayMaster& day : loginBonus->days)
        if (loginBonus->CanClaim(day)) return ClaimDay(day);
}

void LoginBonusPopup::ClaimDay(const LoginBonusDayMaster& day) {
    if (!loginBonus->CanClaim(day)) return;
    loginBonus->Claim(day);
    ShowDays();
    if (!loginBonus->HasRewardToClaim()) Hide();
}

void LoginBonusPopup::Step() { panel->SetActive(!RewardSystem::ins->IsShowing()); }
void LoginBonusPopup::Hide() { object->SetActive(false); }

// ---- the controller

// True if any bonus, even one that is over, has counted at least two days on which the player opened the game.
static bool HasComeBack(const LoginBonusCollection& all) {
    return std::ranges::any_of(all.listLoginBonusMasters,
                               [](const auto& bonus) { return bonus && bonus->LoginDays() > 1; });
}

// True if the last song since the start of the game was one of the story. The tutorial doesn't count.
static bool HasSungInStory() {
    const auto& last = DataTransaction::Instance().matchRecorder;
    return last && ModeOf(last->GetGameMode()).isStory && last->songId != Song::TutorialId;
}

static bool IsMenuSeen() {
    const auto& hub = ModeSelectController::ins;
    return !hub || hub->menu->IsActive();
}

void LoginBonusController::Start() {
    activeLoginBonus = GameConfig::IS_LOGIN_BONUS_ENABLED >= 1 ? loginBonusCollection->FindActive() : nullptr;
    today = GameClock::Today();
    const bool isNewDay = GameClock::BeginDay(PlayerDataStore::GetLastLoginDate);
    if (isNewDay && activeLoginBonus) activeLoginBonus->CountLogin();
    if (activeLoginBonus && activeLoginBonus->IsOver()) activeLoginBonus = nullptr; // there is nothing left to claim
    const bool isBack = HasComeBack(*loginBonusCollection);
    if (isNewDay && isBack) PlayerDataStore::IsLoginBonusPopupShown = false;

    if (button) button->SetActive(activeLoginBonus != nullptr);
    const bool isDue =
        activeLoginBonus && activeLoginBonus->HasRewardToClaim() && !PlayerDataStore::IsLoginBonusPopupShown;
    if (isDue && (isBack || HasSungInStory())) StartRoutine(ShowByItself(isBack));
}

// `isBack`: the player has opened the game on an earlier day. Then the popup also opens over a page of the hub.
Routine LoginBonusController::ShowByItself(bool isBack) {
    co_yield NextFrame(); // by then the hub has opened its page
    co_yield Until{[isBack] { return !Shade::IsUp() && (isBack || IsMenuSeen()); }};
    const bool isDue = activeLoginBonus && activeLoginBonus->HasRewardToClaim(); // may have been claimed by now
    if (isDue && !std::exchange(PlayerDataStore::IsLoginBonusPopupShown, true)) ShowLoginBonusPopup();
}

void LoginBonusController::Step() {
    if (GameClock::Today() != today) Start(); // phones keep a game open for days
    Switch(mark, activeLoginBonus && activeLoginBonus->HasRewardToClaim());
}

void LoginBonusController::ShowLoginBonusPopup() {
    if (!activeLoginBonus) return;
    if (!popup) popup = Instantiate(*loginBonusPopup->object, object)->Get<LoginBonusPopup>();
    popup->Show(activeLoginBonus);
    StartRoutine(RewardSystem::ins->CheckAndDownloadResources());
}

}
