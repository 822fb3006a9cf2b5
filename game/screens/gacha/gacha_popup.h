#pragma once
#include "engine/ui/controls.h"
#include "game/progression/rewards/gacha.h"
#include <optional>

namespace engine {
class Sound;
}

namespace turnsong {

// A cell of the wheel, which shows a prize.
class GachaRewardItemUI : public Component {
public:
    // set in the template
    Ref<Image> icon, backgroundImg, selected; // `selected` is the light that runs around
    Ref<Label> numText;

    void Show(const GachaRewardMaster&);
    void Light(float alpha) { selected->color.a = alpha; }

private:
    std::optional<std::shared_ptr<Picture>> usualBackground; // for prizes without one of their own; set by Show

    FIELDS(GachaRewardItemUI, Component, icon, backgroundImg, selected, numText)
};

// A gacha wheel: a light runs around the prizes and stops at one. The price is paid and the prize is saved when the
// spin starts, so that the player gets the prize even if the game is closed during the spin.
class GachaPopup : public Component {
public:
    // set in the template
    std::vector<Ref<GachaRewardItemUI>> listRewardUI; // in the order in which the light runs; at least five
    Ref<Label> descriptionText, numItemPerRoundText, numPlayerItemText;
    Ref<Image> iconItemInButton, iconItemInfo;
    Ref<Object> buttonDrawEffect; // shown while the player has enough tickets
    Ref<Image> buttonDrawImg;
    Ref<Object> panel; // contains everything; hidden while a prize is shown
    std::shared_ptr<Sound> drawSoundEff;

    GachaPtr gachaMaster;

    void Open(GachaPtr);
    void DrawGacha();
    void Close(); // hands over a prize whose spin hasn't ended

protected:
    void Wake() override;
    void Step() override;

private:
    struct Spin {
        bool isOn = false;
        int at = 0, target = 0; // indices of cells
        int laps = 0;
        double wait = 0; // seconds since the last step
    };

    void UpdateInfo();
    void ShowPrizes();
    void StepSpin();
    Routine HandOverAfterSpin(std::shared_ptr<RewardData>);
    void GiveWonPrize(); // does nothing if the last prize was already handed over
    GachaRewardItemUI& CellBehind(int steps) const;
    int Tickets() const;

    std::vector<GachaRewardMaster> prizes; // the prizes that the player can win now
    Spin spin;
    Routine handingOver;

    FIELDS(GachaPopup, Component, listRewardUI, descriptionText, numItemPerRoundText, numPlayerItemText,
           iconItemInButton, iconItemInfo, buttonDrawEffect, buttonDrawImg, panel, drawSoundEff)
    OPERATIONS(DrawGacha, Close)
};

}
