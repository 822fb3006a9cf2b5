#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/screens/login/login_bonus.h"

namespace turnsong {

// One day of a bonus.
class LoginBonusItem : public Component {
public:
    // set in the template
    Ref<Object> iconRewardClaimed;
    Ref<Label> txtDay, txtAmount;
    Ref<Image> iconReward;
    Ref<Image> iconAlso; // a second thing that the day gives; may be missing
    Ref<Image> iconDay;  // takes the colour of its state
    Color claimedColor{0.5f, 0.5f, 0.5f, 1}, claimableColor{1, 0.92f, 0.016f, 1}, notYetColor{1, 0.07f, 0.86f, 1};

    void Show(const LoginBonusMaster&, const LoginBonusDayMaster&);

private:
    FIELDS(LoginBonusItem, Component, iconRewardClaimed, txtDay, txtAmount, iconReward, iconAlso, iconDay, claimedColor,
           claimableColor, notYetColor)
};

// The days of a bonus, and what the player may claim of them.
class LoginBonusPopup : public Component {
public:
    // set in the template
    Ref<Object> container; // of the days
    TemplateWith<"LoginBonusItem"> itemTemplate;
    Ref<Label> loginDayTxt;
    Ref<Object> btnClaim; // while there is something to claim
    Ref<Object> panel;    // all of it: away while what he has claimed is shown

    void Show(std::shared_ptr<LoginBonusMaster>);
    void Claim(); // the first day that can be claimed; it closes after the last of them
    void Hide();

protected:
    void Step() override;

private:
    void ShowDays();

    std::shared_ptr<LoginBonusMaster> loginBonus;

    FIELDS(LoginBonusPopup, Component, container, itemTemplate, loginDayTxt, btnClaim, panel)
    OPERATIONS(Claim, Hide)
};

// Counts the days on which the player comes back, and opens the bonus by itself once in a run of the game and on each new
// day of it: in the hub, and on his first day after a song of the story.
class LoginBonusController : public Component {
public:
    // set in the scene
    std::shared_ptr<LoginBonusCollection> loginBonusCollection;
    TemplateWith<"LoginBonusPopup"> loginBonusPopup;
    Ref<Object> button; // opens it again; hidden while there is no bonus
    Ref<Object> mark;   // there is something to claim

    void ShowLoginBonusPopup();

protected:
    void Start() override;
    void Step() override;

private:
    Routine ShowByItself(bool isBack); // once nothing else is open, and on the first day no page either

    Date today; // as far as it was counted
    std::shared_ptr<LoginBonusMaster> activeLoginBonus;
    Ref<LoginBonusPopup> popup;

    FIELDS(LoginBonusController, Component, loginBonusCollection, loginBonusPopup, button, mark)
    OPERATIONS(ShowLoginBonusPopup)
};

}
