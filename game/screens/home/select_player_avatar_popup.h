#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// One picture that a player can have.
class PlayerAvatarItem : public Component {
public:
    // set in the template
    Ref<Image> avatarImg, borderImg;
    Ref<Button> selectButton; // not there on the one that he has

    std::string id;

    void SetInfo(const std::string& id, std::shared_ptr<Picture>);
    void UpdateState(bool isSelected);

    FIELDS(PlayerAvatarItem, Component, avatarImg, borderImg, selectButton)
};

// All singers' pictures, to choose one's own from.
class SelectPlayerAvatarPopup : public Component {
public:
    // set in the scene
    TemplateWith<"PlayerAvatarItem"> item;
    Ref<Object> listAvatarsContainer;
    Ref<Image> imgAvatar; // elsewhere on the screen, and shows the choice at once

protected:
    void Enable() override;
    void Start() override;

private:
    void SelectAvatar(const PlayerAvatarItem&);

    FIELDS(SelectPlayerAvatarPopup, Component, item, listAvatarsContainer, imgAvatar)
};

// The choice of the player's face, as a short list that opens in its place.
class NormalPlayerUI : public Component {
public:
    Ref<Dropdown> dropdownAvatar;

protected:
    void Enable() override;
    void Start() override;

    FIELDS(NormalPlayerUI, Component, dropdownAvatar)
};

}
