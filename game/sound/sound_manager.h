#pragma once
#include "engine/sound/sound.h"
#include "game/core/singleton.h"

namespace turnsong {

// Plays the ticks of a metronome, four to a bar, and switches music and ticks on and off.
class SoundManager : public SingletonComponent<SoundManager> {
public:
    // set in the scene
    std::shared_ptr<Sound> blip, blop; // the first tick of four, and the others

    void Sounds(bool isOn); // switches music and ticks on or off
    void BitSound();        // plays the next tick

protected:
    void Wake() override;

private:
    Ref<SoundSource> SFX;
    int bitSoundIndex = 0;

    FIELDS(SoundManager, Component, blip, blop)
    OPERATIONS(Sounds, BitSound)
};

// A switch that turns music and ticks on or off, and stores its state as `settingName`.
class Setting : public Component {
public:
    // set in the scene
    std::string settingName;
    Ref<Object> on, off; // the first is shown while the setting is on, otherwise the second

    void ChangeSetting();

protected:
    void Wake() override;

private:
    void Show() const;

    bool isOn = true;

    FIELDS(Setting, Component, settingName, on, off)
    OPERATIONS(ChangeSetting)
};

}
