#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/reward_data.h"
#include "game/ui/widgets/check_box_animation.h"

namespace turnsong {

class AdAccumulateRewardController;

// The card with the next gift, and a box for each break on the way to it. When all are ticked it hands the gift over.
class AdAccumulateRewardPopup : public Component {
public:
    // set in the template
    Ref<Object> container; // all that is seen
    Ref<Label> titleTxt, rewardDescriptionTxt, numRewardRemainTxt;
    Ref<Image> progressImg, rewardIconImg;
    std::vector<Ref<CheckBoxAnimation>> checkBoxAnimations;

    void Show(const AdAccumulateRewardController&, std::function<void()> onHidden);
    void Hide(); // nothing happens while a gift is handed over

private:
    void UpdateView(int ticked);
    Routine ReceiveReward();

    Ref<AdAccumulateRewardController> controller;
    std::function<void()> onHidden;
    bool canHide = true;

    FIELDS(AdAccumulateRewardPopup, Component, container, titleTxt, rewardDescriptionTxt, numRewardRemainTxt,
           progressImg, rewardIconImg, checkBoxAnimations)
    OPERATIONS(Hide)
};

}
