#include "game/ui/widgets/sound_components.h"
#include "engine/base/register.h"
#include "engine/draw/particles.h"
#include "engine/ui/controls.h"
#include "game/core/delayed_call.h"
#include "game/core/game_mode.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr float longestEffect = 10; // seconds

void ButtonSound::Start() {
    if (auto button = object->Get<Button>()) button->onClick.Add(this, [this] { PlayClickSound(); });
}

void ButtonSound::PlayClickSound() { AudioManager2::Instance().PlaySFX(NameOf(buttonType)); }

void PlayOnEnable::Enable() {
    if (object->Get<Particles>())
        for (Particles* particles : object->GetAllBelow<Particles>()) particles->Play();
    if (!soundFx.empty()) AudioManager2::Instance().PlaySFX(soundFx);
}

void PlaySoundOnEnable::Enable() {
    if (timeDelay > 0) StartRoutine(DelayedCall::WaitThenInvoke(timeDelay, [this] { PlayClips(); }));
    else PlayClips();
}

void PlaySoundOnEnable::PlayClips() {
    for (const auto& clip : listAudioClip) {
        // Only long clips are decoded in the background, so a clip that isn't ready is long.
        const bool isMusic = clip && (!clip->IsReady() || clip->Length() > longestEffect);
        if (isMusic) AudioManager2::Instance().PlayBGMusic(clip);
        else AudioManager2::Instance().PlaySFX(clip);
    }
}

void PlaySoundOnDisable::Disable() {
    for (const auto& clip : listAudioClip) AudioManager2::Instance().PlaySFX(clip);
}

REGISTER(ButtonSound)
REGISTER(PlayOnEnable)
REGISTER(PlaySoundOnEnable)
REGISTER(PlaySoundOnDisable)

}
