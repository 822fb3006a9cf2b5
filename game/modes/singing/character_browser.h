#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/modes/singing/character_config.h"

namespace turnsong {

// The card of a singer in the Solo mode. An advert unlocks the singer; after that the card opens the list of their
// songs.
class CharacterItemUI : public Component {
public:
    // set in the template
    Ref<Image> icon;
    Ref<Label> nameTxt;
    Ref<Object> iconLock, btnDetail; // the first is shown while the singer is locked, the second afterwards

    void SetInfo(int id, const CharacterData&);
    void ShowCharacterDetail();
    void UnlockCharacter();

private:
    void ShowLock();

    int id = 0;
    const CharacterData* data = nullptr;

    FIELDS(CharacterItemUI, Component, icon, nameTxt, iconLock, btnDetail)
    OPERATIONS(ShowCharacterDetail, UnlockCharacter)
};

// The cards of all singers. Some singers are unlocked from the beginning.
class ListCharacterController : public Component {
public:
    // set in the template
    CheckedPtr<CharacterConfig> characterConfig;
    TemplateWith<"CharacterItemUI"> itemTemplate;
    Ref<Object> container;

protected:
    void Start() override;

private:
    void UnlockCharacterDefault() const;

    FIELDS(ListCharacterController, Component, characterConfig, itemTemplate, container)
};

// The list of the songs that one singer can sing.
class CharacterDetailUI : public TheOne<CharacterDetailUI> {
public:
    // set in the template
    Ref<Image> icon;
    Ref<Label> nameTxt;
    Ref<Object> container; // the whole list, which is hidden until Show
    Ref<Object> listSongContainer;
    TemplateWith<"CharacterTestSongUI"> songCellTemplate;

    void Show(int charIndex, const CharacterData&);
    void Hide() { container->SetActive(false); }

private:
    int charId = -1; // the singer whose songs are listed; -1 for none

    FIELDS(CharacterDetailUI, Component, icon, nameTxt, container, listSongContainer, songCellTemplate)
    OPERATIONS(Hide)
};

// The scene in which the player chooses a singer for the Solo mode. Only used if the hub has no page for this.
class SelectCharacterController : public SceneController {
public:
    void OnBackButtonClick();

protected:
    void Start() override;

private:
    FIELDS(SelectCharacterController, SceneController)
    OPERATIONS(OnBackButtonClick)
};

}
