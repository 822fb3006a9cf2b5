#pragma once
#include "engine/ui/controls.h"

namespace engine {
class Sound;
}

namespace turnsong {
using namespace engine;

// Shows one thing that the player has received; the next one follows when he closes it.
class RewardReceivedPopup : public Component {
public:
    // set in the template
    Ref<Object> container; // around the picture
    Ref<Image> rewardIcon;
    Ref<Label> rewardText, numText, guideText;
    Ref<Object> btnUse; // of something to wear
    std::shared_ptr<Sound> sound;

    void ShowRewardPopup(const std::string& message);
    void ShowRewardPopup(std::shared_ptr<Picture> icon, const std::string& amount, const std::string& description);
    void Use(); // puts it on, and closes
    void Hide();

private:
    void Show(const std::string& message, const std::string& amount, const std::string& description);

    FIELDS(RewardReceivedPopup, Component, container, rewardIcon, rewardText, numText, guideText, btnUse, sound)
    OPERATIONS(Use, Hide)
};

}
