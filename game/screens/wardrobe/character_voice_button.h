#pragma once
#include "game/cosmetics/character_resource.h"

namespace turnsong {

// Lets a singer sing with a voice of his own, or not.
class CharacterVoiceButton : public Component {
public:
    Ref<Object> gEnable, gDisable; // set in the scene: seen while it is on, and off

    void Show(ResourcePtr);
    void OnTogged();

private:
    void Refresh();

    ResourcePtr resource;

    FIELDS(CharacterVoiceButton, Component, gEnable, gDisable)
    OPERATIONS(OnTogged)
};

}
