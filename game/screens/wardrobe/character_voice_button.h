#pragma once
#include "game/cosmetics/character_resource.h"

namespace turnsong {

// Switches a singer's own voice on and off.
class CharacterVoiceButton : public Component {
public:
    Ref<Object> gEnable, gDisable; // set in the template: shown while the voice is on, and while it is off

    void Show(ResourcePtr);
    void OnTogged();

private:
    void Refresh();

    ResourcePtr resource;

    FIELDS(CharacterVoiceButton, Component, gEnable, gDisable)
    OPERATIONS(OnTogged)
};

}
