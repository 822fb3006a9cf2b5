#pragma once
#include "engine/base/asset.h"
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include <cstdint>
#include <memory>
#include <span>

namespace engine {

// 16-bit samples of one or two channels: plain values, for any thread.
struct Recording {
    int rate = 44100, channels = 2;
    std::vector<std::int16_t> samples;
};

// A recording that can be played. The samples of a long file are decoded in the background.
class Sound : public Asset {
public:
    explicit Sound(Recording = {});
    ~Sound() override;

    int rate, channels;
    std::vector<std::int16_t>& Samples(); // this and Length() wait until they are decoded
    const std::vector<std::int16_t>& Samples() const;
    float Length() const; // seconds
    bool IsReady() const;
    void DecodeBeside(std::function<std::vector<std::int16_t>()>);

    // The part of a looping sound that is repeated, in samples per channel; all of it if loopEnd is 0. If there is such
    // a part, PlayOneShot repeats it as well, until the source is stopped.
    int loopStart = 0, loopEnd = 0;

    FIELDS(Sound, Asset)

private:
    struct Coming;
    void Take() const;

    mutable std::vector<std::int16_t> samples;
    mutable std::unique_ptr<Coming> coming; // null once the samples are decoded
};

// These read any common format, also the sound of a film. They throw if that fails.
std::shared_ptr<Sound> ReadSound(const std::string& file);
std::shared_ptr<Sound> OpenSound(const std::string& file); // the samples of a long one come later
Recording ReadRecording(const std::string& file);          // on any thread

// Plays one clip at a time, and any number of short sounds over it. Time() is the clock of a song: it is smooth from
// frame to frame, and exact while paused and right after SetTime. Sound ignores the time scale. Sounds that start in
// the same frame start on the same sample.
class SoundSource : public Component {
public:
    std::shared_ptr<Sound> clip;
    float volume = 1;
    float pitch = 1; // playing speed
    bool isLooping = false;
    bool playsAtOnce = false;
    bool isMuted = false;
    std::string group = "effects"; // volume group, see SoundDevice::SetVolume

    void Play(); // continues after a pause; does nothing while it is playing
    void Pause();
    void Stop(); // also short ones; the next Play begins at 0
    bool IsPlaying() const { return IsClipPlaying() || shots > 0; }

    double Time() const; // seconds into the clip; 0 without one, the length after the end
    void SetTime(double seconds);

    void PlayOneShot(std::shared_ptr<Sound>, float volume = 1); // null is logged and ignored

    FIELDS(SoundSource, Component, clip, volume, pitch, isLooping, playsAtOnce, isMuted, group)
    OPERATIONS(Play, Pause, Stop)

protected:
    void Enable() override;
    void Disable() override;

private:
    friend class SoundDevice;
    friend void PlayTogether(std::span<SoundSource* const>);
    bool IsClipPlaying() const { return isPlaying && clip == taken; }
    bool IsOff() const;
    bool IsOver() const;
    void TakeClip(); // a new clip starts from the beginning

    std::shared_ptr<Sound> taken; // the clip to which the following belong
    double position = 0;
    bool isPlaying = false;
    bool isMoved = false;     // the device has yet to begin at the position
    int shots = 0, stops = 0; // number of short sounds that are playing, and of calls of Stop
};

// Plays several sources in step from where the first one is: a song's instruments and its voices.
void PlayTogether(std::span<SoundSource* const> sources);

// Mixes all sources and plays the result. In a headless run it is silent, and advances with the frames.
class SoundDevice {
public:
    struct Options {
        bool isSilent = false;   // mixes exactly the samples of each frame
        double positionStep = 0; // if silent: length of the blocks in which it mixes, as speakers would, in seconds
        std::string recordTo;    // a WAV file with all that was heard, for films and tests
    };
    explicit SoundDevice(Options);
    ~SoundDevice();

    void Step(double seconds);                            // once a frame, first of all: reads all positions
    void SetVolume(std::string_view group, float volume); // "music", "voices", "effects"
    float Volume(std::string_view group) const;
    void PauseAll(bool isPaused); // the player turned to something else

    double OutputDelay() const; // seconds from the mixer to the ear, as far as known
    Signal<> onDeviceChanged;   // for example headphones: playing continues on the new device

private:
    friend class SoundSource;
    struct Output;
    std::unique_ptr<Output> output;
};

}
