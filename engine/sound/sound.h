#pragma once
#include "engine/base/asset.h"
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include <cstdint>
#include <memory>
#include <span>

// A Recording holds plain samples, and a Sound is the asset that is made from one. A SoundSource plays Sounds as a
// component of a scene, and the SoundDevice mixes what all sources play and sends it to the speakers.
namespace engine {

// 16-bit samples of one or two channels. Can be used on any thread.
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
    std::vector<std::int16_t>& Samples(); // like Length(), waits until they are decoded
    const std::vector<std::int16_t>& Samples() const;
    float Length() const; // seconds
    bool IsReady() const;
    // The function returns the samples. It runs on a worker thread.
    void DecodeInBackground(std::function<std::vector<std::int16_t>()>);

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

// These read any common format, including the sound of a film. They throw if that fails. OpenSound returns before a
// long file is decoded, and logs later errors.
std::shared_ptr<Sound> ReadSound(const std::string& file);
std::shared_ptr<Sound> OpenSound(const std::string& file);
Recording ReadRecording(const std::string& file); // can be called on any thread

// Plays its `clip`, and any number of short sounds over it (PlayOneShot). Time() is the clock of a song: it is smooth
// from frame to frame, and exact while paused and right after SetTime. Sound ignores the time scale. Sounds that start
// in the same frame start on the same sample.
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
    void Stop(); // stops the short sounds, too; the next Play begins at 0
    bool IsPlaying() const { return IsClipPlaying() || shots > 0; }

    double Time() const; // seconds into the clip; 0 without a clip, its length after the end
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
    void TakeClip(); // if `clip` was changed: stops, and goes to the beginning of the new one

    std::shared_ptr<Sound> taken; // the clip that the members below belong to
    double position = 0;
    bool isPlaying = false;
    bool isMoved = false;     // the device hasn't started playing at `position` yet
    int shots = 0, stops = 0; // how many short sounds are playing, and how often Stop was called
};

// Plays several sources in sync, for example a song's instruments and its voices. They start at the position of the
// first.
void PlayTogether(std::span<SoundSource* const> sources);

// Mixes all sources and plays the result. In a headless run it is silent, and advances with the frames.
class SoundDevice {
public:
    struct Options {
        bool isSilent = false;   // uses no speakers: each frame mixes as much sound as the frame is long
        double positionStep = 0; // if silent: seconds in a mixed block, to imitate real speakers; 0: one block a frame
        std::string recordTo;    // if set, writes all sound to this WAV file, for films and tests

        bool IsHeard() const { return !isSilent || !recordTo.empty(); }
    };
    explicit SoundDevice(Options);
    ~SoundDevice();

    void Step(double seconds);                            // call it at the start of each frame; updates all positions
    void SetVolume(std::string_view group, float volume); // of a SoundSource::group, for example "music"
    float Volume(std::string_view group) const;
    // Pauses or resumes all sound, for example while the game is minimised or an advert is shown.
    void PauseAll(bool isPaused);

    double OutputDelay() const; // seconds from the mixer to the ear, as far as known
    Signal<> onDeviceChanged;   // the sound now comes from another device, for example headphones

private:
    friend class SoundSource;
    struct Output;
    std::unique_ptr<Output> output;
};

}
