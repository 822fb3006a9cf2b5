#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/modes/singing/character_config.h"

namespace turnsong {

// One who can sing alone, as a card: opens with an advert, and then leads to his tunes.
class CharacterItemUI : public Component {
public:
    // set in the template
    Ref<Image> icon;
    Ref<Label> nameTxt;
    Ref<Object> iconLock, btnDetail; // what is seen while he is locked, and then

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

// All of them. Some are free from the beginning.
class ListCharacterController : public Component {
public:
    // set in the scene
    std::shared_ptr<CharacterConfig> characterConfig;
    TemplateWith<"CharacterItemUI"> itemTemplate;
    Ref<Object> container;

protected:
    void Start() override;

private:
    void UnlockCharacterDefault() const;

    FIELDS(ListCharacterController, Component, characterConfig, itemTemplate, container)
};

// The tunes that one of them can sing.
class CharacterDetailUI : public TheOne<CharacterDetailUI> {
public:
    // set in the scene
    Ref<Image> icon;
    Ref<Label> nameTxt;
    Ref<Object> container; // is shown and hidden
    Ref<Object> listSongContainer;
    TemplateWith<"CharacterTestSongUI"> songCellTemplate;

    void Show(int charIndex, const CharacterData&);
    void Hide() { container->SetActive(false); }

private:
    int charId = -1; // whose tunes are listed

    FIELDS(CharacterDetailUI, Component, icon, nameTxt, container, listSongContainer, songCellTemplate)
    OPERATIONS(Hide)
};

// The screen of its own, where the hub has no pages.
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
