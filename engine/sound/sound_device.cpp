#include "engine/sound/output.h"
#include <algorithm>

namespace engine {

SoundDevice::SoundDevice(Options options) : output(std::make_unique<Output>(std::move(options))) {}
SoundDevice::~SoundDevice() = default;

void SoundDevice::Step(double seconds) {
    if (output->SearchLostSpeakers()) onDeviceChanged.Invoke();
    if (!output->search.valid() && output->haveSpeakersChanged.exchange(false)) {
        output->ChangeSpeakers();
        onDeviceChanged.Invoke();
    }
    output->GrowBlocksAfterUnderruns();
    output->Step(seconds);
}

void SoundDevice::SetVolume(std::string_view group, float volume) { output->volumes[std::string(group)] = volume; }

float SoundDevice::Volume(std::string_view group) const {
    const auto found = output->volumes.find(group);
    return found == output->volumes.end() ? 1 : found->second;
}

void SoundDevice::PauseAll(bool isPaused) { output->Pause(isPaused); }

double SoundDevice::OutputDelay() const { return output->delay; }

}
