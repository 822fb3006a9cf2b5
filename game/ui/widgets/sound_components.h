#pragma once
#include "engine/scene/object.h"
#include "engine/sound/sound.h"

// Sounds that scenes make without code of their own.
namespace turnsong {
using namespace engine;

enum class ButtonSoundType { se_bt, se_bt_ok, se_bt_cancel }; // named like their clips
NAMED_VALUES(ButtonSoundType, se_bt, se_bt_ok, se_bt_cancel)

// For a button without a ButtonController.
class ButtonSound : public Component {
public:
    ButtonSoundType buttonType = ButtonSoundType::se_bt;

    void PlayClickSound();

protected:
    void Start() override;

    FIELDS(ButtonSound, Component, buttonType)
};

// Lets its object's particles fly, and a sound be heard, whenever it is switched on.
class PlayOnEnable : public Component {
public:
    std::string soundFx; // empty: none

protected:
    void Enable() override;

    FIELDS(PlayOnEnable, Component, soundFx)
};

// Plays clips whenever it is switched on. One that is longer than ten seconds becomes the music of the screen.
class PlaySoundOnEnable : public Component {
public:
    std::vector<std::shared_ptr<Sound>> listAudioClip;
    float timeDelay = 0; // seconds

protected:
    void Enable() override;

private:
    void PlayClips();

    FIELDS(PlaySoundOnEnable, Component, listAudioClip, timeDelay)
};

class PlaySoundOnDisable : public Component {
public:
    std::vector<std::shared_ptr<Sound>> listAudioClip;

protected:
    void Disable() override;

    FIELDS(PlaySoundOnDisable, Component, listAudioClip)
};

}
