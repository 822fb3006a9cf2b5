#pragma once
#include "engine/scene/object.h"
#include "engine/sound/sound.h"

// Components that play sounds when a button is clicked, or an object is activated or deactivated.
namespace turnsong {
using namespace engine;

enum class ButtonSoundType { se_bt, se_bt_ok, se_bt_cancel }; // each has the name of its sound
NAMED_VALUES(ButtonSoundType, se_bt, se_bt_ok, se_bt_cancel)

// Plays a sound when a button is clicked. For buttons without a ButtonController.
class ButtonSound : public Component {
public:
    ButtonSoundType buttonType = ButtonSoundType::se_bt;

    void PlayClickSound();

protected:
    void Start() override;

    FIELDS(ButtonSound, Component, buttonType)
    OPERATIONS(PlayClickSound)
};

// Plays a sound whenever it is activated. If its object has particles, it also starts these and all below it.
class PlayOnEnable : public Component {
public:
    std::string soundFx; // empty for none

protected:
    void Enable() override;

    FIELDS(PlayOnEnable, Component, soundFx)
};

// Plays clips whenever it is activated. Clips longer than ten seconds are played as background music.
class PlaySoundOnEnable : public Component {
public:
    std::vector<std::shared_ptr<Sound>> listAudioClip;
    float timeDelay = 0; // seconds

protected:
    void Enable() override;

private:
    void PlayClips();

    FIELDS(PlaySoundOnEnable, Component, listAudioClip, timeDelay)
    OPERATIONS(PlayClips)
};

class PlaySoundOnDisable : public Component {
public:
    std::vector<std::shared_ptr<Sound>> listAudioClip;

protected:
    void Disable() override;

    FIELDS(PlaySoundOnDisable, Component, listAudioClip)
};

}
