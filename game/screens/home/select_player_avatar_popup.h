#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// An avatar in the list of SelectPlayerAvatarPopup.
class PlayerAvatarItem : public Component {
public:
    // set in the template
    Ref<Image> avatarImg, borderImg;
    Ref<Button> selectButton; // hidden on the current avatar

    std::string id;

    void SetInfo(const std::string& id, std::shared_ptr<Picture>);
    void UpdateState(bool isSelected);

    FIELDS(PlayerAvatarItem, Component, avatarImg, borderImg, selectButton)
};

// Lets the player choose an avatar from the pictures of all singers.
class SelectPlayerAvatarPopup : public Component {
public:
    // set in the scene
    TemplateWith<"PlayerAvatarItem"> item;
    Ref<Object> listAvatarsContainer;
    Ref<Image> imgAvatar; // shows the choice elsewhere on the screen; may be missing

protected:
    void Enable() override;
    void Start() override;

private:
    void SelectAvatar(const PlayerAvatarItem&);

    FIELDS(SelectPlayerAvatarPopup, Component, item, listAvatarsContainer, imgAvatar)
};

// Lets the player choose an avatar in a dropdown.
class NormalPlayerUI : public Component {
public:
    Ref<Dropdown> dropdownAvatar;

protected:
    void Enable() override;
    void Start() override;

    FIELDS(NormalPlayerUI, Component, dropdownAvatar)
};

}
