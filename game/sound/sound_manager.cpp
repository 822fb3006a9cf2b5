#include "game/sound/sound_manager.h"
#include "engine/base/register.h"
#include "engine/store/settings.h"

namespace turnsong {

void SoundManager::Wake() {
    if (!KeepIfSoleInstance()) return;
    SFX = object->Add<SoundSource>();
    SFX->group = "music";
    Sounds(The<Settings>().GetInt("Sound", 1) == 1);
}

void SoundManager::Sounds(bool isOn) { The<SoundDevice>().SetVolume("music", isOn ? 1 : 0); }

void SoundManager::BitSound() {
    SFX->PlayOneShot(bitSoundIndex == 0 ? blip : blop);
    bitSoundIndex = (bitSoundIndex + 1) % 4;
}

void Setting::Wake() {
    isOn = The<Settings>().GetInt(settingName, 1) == 1;
    Show();
}

void Setting::ChangeSetting() {
    isOn = !isOn;
    Show();
    The<Settings>().SetInt(settingName, isOn);
    SoundManager::Instance().Sounds(isOn);
}

void Setting::Show() const {
    if (on) on->SetActive(isOn);
    if (off) off->SetActive(!isOn);
}

REGISTER(SoundManager)
REGISTER(Setting)

}
