#include "game/screens/wardrobe/character_voice_button.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(CharacterVoiceButton)

void CharacterVoiceButton::Show(ResourcePtr singer) {
    resource = std::move(singer);
    Refresh();
}

void CharacterVoiceButton::OnTogged() {
    if (!resource) return;
    CharacterResource::IsVoiceEnabled.Set(resource->id, !CharacterResource::IsVoiceEnabled(resource->id));
    Refresh();
}

void CharacterVoiceButton::Refresh() {
    const bool isOn = CharacterResource::IsVoiceEnabled(resource->id);
    gEnable->SetActive(isOn);
    gDisable->SetActive(!isOn);
}

}
