#pragma once
#include "game/flow/player_name_popup.h"

namespace turnsong {

// Shows the player's name and avatar, and opens the panels where they can be changed.
class PlayerNameButtonController : public Component {
public:
    // set in the scene
    Ref<PlayerNamePopup> playerNamePopup;
    Ref<Label> playerName;
    Ref<Object> selectPlayerAvatarPopup;
    Ref<Image> playerAvatarImg;

    void OnPlayerNameEdittingButtonClicked() { playerNamePopup->object->SetActive(true); }
    void OpenSelectPlayerAvatarPopup() { selectPlayerAvatarPopup->SetActive(true); }

protected:
    void Enable() override;
    void Start() override;

private:
    FIELDS(PlayerNameButtonController, Component, playerNamePopup, playerName, selectPlayerAvatarPopup, playerAvatarImg)
    OPERATIONS(OnPlayerNameEdittingButtonClicked, OpenSelectPlayerAvatarPopup)
};

}
