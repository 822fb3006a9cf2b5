#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/reward_data.h"
#include "game/ui/widgets/check_box_animation.h"

namespace turnsong {

class AdAccumulateRewardController;

// Shows the next gift, and a check box for each ad that it takes. When all boxes are ticked, the player gets the gift.
class AdAccumulateRewardPopup : public Component {
public:
    // set in the template
    Ref<Object> container; // everything that is visible
    Ref<Label> titleTxt, rewardDescriptionTxt, numRewardRemainTxt;
    Ref<Image> progressImg, rewardIconImg;
    std::vector<Ref<CheckBoxAnimation>> checkBoxAnimations;

    void Show(const AdAccumulateRewardController&, std::function<void()> onHidden);
    void Hide(); // does nothing while a gift is handed over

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
