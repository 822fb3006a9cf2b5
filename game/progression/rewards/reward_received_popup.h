#pragma once
#include "engine/ui/controls.h"

namespace engine {
class Sound;
}

namespace turnsong {
using namespace engine;

// Shows one item that the player has received. The next one follows when the player closes the popup.
class RewardReceivedPopup : public Component {
public:
    // set in the template
    Ref<Object> container; // frame around the picture
    Ref<Image> rewardIcon;
    Ref<Label> rewardText, numText, guideText;
    Ref<Object> btnUse; // visible if the item can be equipped now
    std::shared_ptr<Sound> sound;

    void ShowRewardPopup(const std::string& message);
    void ShowRewardPopup(std::shared_ptr<Picture> icon, const std::string& amount, const std::string& description);
    void Use(); // equips the item, and closes the popup
    void Hide();

private:
    void Show(const std::string& message, const std::string& amount, const std::string& description);

    FIELDS(RewardReceivedPopup, Component, container, rewardIcon, rewardText, numText, guideText, btnUse, sound)
    OPERATIONS(Use, Hide)
};

}
