#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/sound/output.h"
#include <algorithm>

namespace engine {

REGISTER(SoundSource)

void SoundSource::Enable() {
    if (IsProvided<SoundDevice>()) The<SoundDevice>().output->Join(*this);
    if (playsAtOnce && clip) Play();
}

void SoundSource::Disable() { Stop(); }

bool SoundSource::IsOff() const { return !object || !object->IsActiveInTree() || !IsEnabled(); }

void SoundSource::TakeClip() {
    if (taken == clip) return;
    taken = clip;
    isPlaying = false;
    position = 0;
}

void SoundSource::Play() {
    TakeClip();
    if (isPlaying) return;
    if (!clip || IsOff())
        return LogWarning("{} has no sound to play, or is switched off", object ? PathOf(*object) : "a source");
    if (IsOver()) position = 0;
    isPlaying = isMoved = true;
}

// Checks first whether the length is needed and known, because Length() could wait for the decoding.
bool SoundSource::IsOver() const { return position > 0 && clip->IsReady() && position >= clip->Length(); }

void SoundSource::Pause() {
    TakeClip();
    isPlaying = false;
}

void SoundSource::Stop() {
    isPlaying = false;
    position = 0;
    shots = 0;
    ++stops;
}

double SoundSource::Time() const { return clip && clip == taken ? position : 0; }

void SoundSource::SetTime(double seconds) {
    TakeClip();
    if (!clip) return;
    position = std::max(seconds, 0.0);
    if (IsOver()) position = clip->Length();
    isMoved = true;
}

void SoundSource::PlayOneShot(std::shared_ptr<Sound> sound, float loudness) {
    if (!sound || IsOff())
        return LogWarning("{} has no sound to play once, or is switched off", object ? PathOf(*object) : "a source");
    if (IsProvided<SoundDevice>()) The<SoundDevice>().output->PlayOnce(*this, std::move(sound), loudness);
}

void PlayTogether(std::span<SoundSource* const> sources) {
    if (sources.empty() || std::ranges::all_of(sources, &SoundSource::IsClipPlaying)) return;
    sources[0]->Play();
    const double time = sources[0]->Time();
    for (SoundSource* source : sources) {
        source->Play();
        source->SetTime(time);
    }
}

}
