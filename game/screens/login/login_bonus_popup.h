#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/screens/login/login_bonus.h"

namespace turnsong {

// A day in the list of LoginBonusPopup.
class LoginBonusItem : public Component {
public:
    // set in the template
    Ref<Object> iconRewardClaimed;
    Ref<Label> txtDay, txtAmount;
    Ref<Image> iconReward;
    Ref<Image> iconAlso; // the day's second reward; may be missing
    Ref<Image> iconDay;  // coloured by the state of the day
    Color claimedColor{0.5f, 0.5f, 0.5f, 1}, claimableColor{1, 0.92f, 0.016f, 1}, notYetColor{1, 0.07f, 0.86f, 1};

    Callback<> onClaim; // set by the popup

    void Show(const LoginBonusMaster&, const LoginBonusDayMaster&);
    void ClaimReward() { onClaim(); } // for a button on the day; does nothing if the day can't be claimed

private:
    FIELDS(LoginBonusItem, Component, iconRewardClaimed, txtDay, txtAmount, iconReward, iconAlso, iconDay, claimedColor,
           claimableColor, notYetColor)
    OPERATIONS(ClaimReward)
};

// Lists the days of a login bonus, and lets the player claim their rewards.
class LoginBonusPopup : public Component {
public:
    // set in the template
    Ref<Object> container; // parent of the days, in a ScrollView
    TemplateWith<"LoginBonusItem"> itemTemplate;
    Ref<Label> loginDayTxt;
    Ref<Object> btnClaim;   // shown while there is something to claim
    Ref<Object> panel;      // contains everything; hidden while a claimed reward is shown
    Ref<Object> decoration; // stands in the place of the eighth day; hidden if there is one. May be null

    void Show(std::shared_ptr<LoginBonusMaster>);
    void Claim(); // claims the first day that is due, and closes the popup if no other day is
    void Hide();

protected:
    void Step() override;

private:
    void ShowDays();
    void ScrollToNextDay(); // the first one that wasn't claimed
    void ClaimDay(const LoginBonusDayMaster&);

    CheckedPtr<LoginBonusMaster> loginBonus;

    FIELDS(LoginBonusPopup, Component, container, itemTemplate, loginDayTxt, btnClaim, panel, decoration)
    OPERATIONS(Claim, Hide)
};

// Counts the days on which the player opens the game. In the hub it also opens the popup by itself: once after each
// start of the game, and on each new day while it runs. On the player's first day, the popup only opens after they have
// played a song of the story.
class LoginBonusController : public Component {
public:
    // set in the scene
    CheckedPtr<LoginBonusCollection> loginBonusCollection;
    TemplateWith<"LoginBonusPopup"> loginBonusPopup;
    Ref<Object> button; // opens the popup; hidden while there is no bonus
    Ref<Object> mark;   // shown if there is something to claim

    void ShowLoginBonusPopup();

protected:
    void Start() override;
    void Step() override;

private:
    Routine ShowByItself(bool isBack); // waits until no other popup is open, and on the first day no page either

    Date today; // the day on which Start last ran; it runs again on the next day
    std::shared_ptr<LoginBonusMaster> activeLoginBonus;
    Ref<LoginBonusPopup> popup;

    FIELDS(LoginBonusController, Component, loginBonusCollection, loginBonusPopup, button, mark)
    OPERATIONS(ShowLoginBonusPopup)
};

}
