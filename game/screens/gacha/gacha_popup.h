#pragma once
#include "engine/ui/controls.h"
#include "game/progression/rewards/gacha.h"

namespace engine {
class Sound;
}

namespace turnsong {

// One prize of the wheel.
class GachaRewardItemUI : public Component {
public:
    // set in the template
    Ref<Image> icon, backgroundImg, selected; // the last one lights up
    Ref<Label> numText;

    void Show(const GachaRewardMaster&);
    void Light(float alpha) { selected->color.a = alpha; }

private:
    FIELDS(GachaRewardItemUI, Component, icon, backgroundImg, selected, numText)
};

// A wheel: a light runs around its prizes and stops at one. Its price is paid when it starts to turn, and the prize is
// the player's from then on, whatever happens to the game meanwhile.
class GachaPopup : public Component {
public:
    // set in the template
    std::vector<Ref<GachaRewardItemUI>> listRewardUI; // as the light runs; at least five
    Ref<Label> descriptionText, numItemPerRoundText, numPlayerItemText;
    Ref<Image> iconItemInButton, iconItemInfo;
    Ref<Object> buttonDrawEffect; // while the player has enough tickets
    Ref<Image> buttonDrawImg;
    Ref<Object> panel; // all of it: away while a prize is shown
    std::shared_ptr<Sound> drawSoundEff;

    GachaPtr gachaMaster;

    void Open(GachaPtr);
    void DrawGacha();
    void Close(); // a prize that is on its way comes at once

protected:
    void Wake() override;
    void Step() override;

private:
    struct Spin {
        bool isOn = false;
        int at = 0, target = 0; // cells
        int laps = 0;
        double wait = 0; // seconds since the last step
    };

    void UpdateInfo();
    void ShowPrizes();
    void StepSpin();
    Routine HandOverAfterSpin(std::shared_ptr<RewardData>);
    GachaRewardItemUI& CellBehind(int steps) const;
    int Tickets() const;

    std::vector<GachaRewardMaster> prizes; // that it has for the player now
    Spin spin;

    FIELDS(GachaPopup, Component, listRewardUI, descriptionText, numItemPerRoundText, numPlayerItemText,
           iconItemInButton, iconItemInfo, buttonDrawEffect, buttonDrawImg, panel, drawSoundEff)
    OPERATIONS(DrawGacha, Close)
};

}
