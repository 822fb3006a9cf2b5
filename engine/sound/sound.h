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

// A recording that can be played. The samples of a long file are decoded beside the game.
class Sound : public Asset {
public:
    explicit Sound(Recording = {});
    ~Sound() override;

    int rate, channels;
    std::vector<std::int16_t>& Samples(); // who asks for them or for the length too early waits
    const std::vector<std::int16_t>& Samples() const;
    float Length() const; // seconds
    bool IsReady() const;
    void DecodeBeside(std::function<std::vector<std::int16_t>()>);

    // For each channel: what is repeated of a looping sound. An end of 0: all of it. One that has such a part is also held
    // when it is played once, until its source is stopped.
    int loopStart = 0, loopEnd = 0;

    FIELDS(Sound, Asset)

private:
    struct Coming;
    void Take() const;

    mutable std::vector<std::int16_t> samples;
    mutable std::unique_ptr<Coming> coming; // what isn't there yet
};

// Any usual format, also a film's. They throw what is wrong with it.
std::shared_ptr<Sound> ReadSound(const std::string& file);
std::shared_ptr<Sound> OpenSound(const std::string& file); // the samples of a long one come later
Recording ReadRecording(const std::string& file);          // on any thread

// A voice of the game that plays one sound at a time, and any number of short ones over it. Its time is the clock of
// a song: smooth from frame to frame, exact while paused and straight after a seek. Sound ignores the time scale.
// What begins within one frame begins on the same sample.
class SoundSource : public Component {
public:
    std::shared_ptr<Sound> clip;
    float volume = 1;
    float pitch = 1; // playing speed
    bool isLooping = false;
    bool playsAtOnce = false;
    bool isMuted = false;
    std::string group = "effects"; // of the mixer

    void Play(); // a paused one goes on; a playing one isn't disturbed
    void Pause();
    void Stop(); // also short ones; the next Play begins at 0
    bool IsPlaying() const { return IsClipPlaying() || shots > 0; }

    double Time() const; // seconds into the clip; 0 without one, the length after the end
    void SetTime(double seconds);

    void PlayOneShot(std::shared_ptr<Sound>, float volume = 1); // a missing one is logged and silent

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
    void TakeClip(); // another one begins anew

    std::shared_ptr<Sound> taken; // what the following is about
    double position = 0;
    bool isPlaying = false;
    bool isMoved = false;     // the device has yet to begin at the position
    int shots = 0, stops = 0; // short ones that are heard; how often it was stopped
};

// Plays several sources in step from where the first one is: a song's instruments and its voices.
void PlayTogether(std::span<SoundSource* const> sources);

// Mixes all sources. It comes out at the computer's speakers, or nowhere, advancing with the frames of a headless run.
class SoundDevice {
public:
    struct Options {
        bool isSilent = false;   // mixes exactly the samples of each frame
        double positionStep = 0; // seconds: a silent one that mixes in blocks, as speakers do
        std::string recordTo;    // a WAV file with all that was heard, for films and tests
    };
    explicit SoundDevice(Options);
    ~SoundDevice();

    void Step(double seconds);                            // once a frame, first of all: reads all positions
    void SetVolume(std::string_view group, float volume); // "music", "voices", "effects"
    float Volume(std::string_view group) const;
    void PauseAll(bool isPaused); // the player turned to something else

    double OutputDelay() const; // seconds from the mixer to the ear, as far as known
    Signal<> onDeviceChanged;   // headphones came or went; playing goes on on the new one

private:
    friend class SoundSource;
    struct Output;
    std::unique_ptr<Output> output;
};

}
