#include "game/screens/login/login_bonus_popup.h"
#include "engine/base/register.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/progression/rewards/reward_system.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/shade.h"

namespace turnsong {

REGISTER(LoginBonusItem)
REGISTER(LoginBonusPopup)
REGISTER(LoginBonusController)

// ---- a day

void LoginBonusItem::Show(const LoginBonusMaster& bonus, const LoginBonusDayMaster& day) {
    txtDay->text = day.dayText.empty() ? Format(Translate("DAY {0}"), day.day) : day.dayText;
    if (day.iconReward) iconReward->picture = day.iconReward;
    if (txtAmount && !day.rewards.empty()) txtAmount->text = "x" + std::to_string(day.rewards.front()->num);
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
    object->SetActive(true);
}

void LoginBonusPopup::ShowDays() {
    for (std::size_t i = 0; i < loginBonus->days.size(); ++i)
        container->children[i]->Get<LoginBonusItem>()->Show(*loginBonus, loginBonus->days[i]);
    btnClaim->SetActive(loginBonus->HasRewardToClaim());
}

void LoginBonusPopup::Claim() {
    for (const LoginBonusDayMaster& day : loginBonus->days) {
        if (!loginBonus->CanClaim(day)) continue;
        loginBonus->Claim(day);
        break;
    }
    ShowDays();
}

void LoginBonusPopup::Hide() { object->SetActive(false); }

// ---- the screen that has it

void LoginBonusController::Start() {
    const Date now = GameClock::Now();
    if (GameConfig::IS_LOGIN_BONUS_ENABLED >= 1) activeLoginBonus = loginBonusCollection->InForce();
    if (activeLoginBonus) activeLoginBonus->CountLogin(PlayerDataStore::GetLastLoginDate(), now);
    PlayerDataStore::SetLastLoginDate(now);

    if (button) button->SetActive(activeLoginBonus != nullptr);
    if (!activeLoginBonus || PlayerDataStore::IsLoginBonusPopupShown || !activeLoginBonus->HasRewardToClaim()) return;
    StartRoutine(ShowByItself());
}

Routine LoginBonusController::ShowByItself() {
    if (Shade::IsUp()) co_yield Until{[] { return !Shade::IsUp(); }};
    PlayerDataStore::IsLoginBonusPopupShown = true;
    ShowLoginBonusPopup();
}

void LoginBonusController::Step() { Switch(mark, activeLoginBonus && activeLoginBonus->HasRewardToClaim()); }

void LoginBonusController::ShowLoginBonusPopup() {
    if (!activeLoginBonus) return;
    if (!popup) popup = Instantiate(*loginBonusPopup->object, object)->Get<LoginBonusPopup>();
    popup->Show(activeLoginBonus);
    StartRoutine(RewardSystem::ins->CheckAndDownloadResources());
}

}
