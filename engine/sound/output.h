#pragma once
#include "engine/sound/output_clock.h"
#include "engine/sound/sound.h"
#include "engine/sound/stream.h"
#include "engine/sound/wave_file.h"
#include <SDL.h>
#include <atomic>
#include <chrono>
#include <future>
#include <map>
#include <mutex>
#include <optional>

using ALCdevice = struct ALCdevice_struct;
using ALCcontext = struct ALCcontext_struct;

namespace engine {

// The mixer (OpenAL), and the speakers that play its output (SDL). The speakers request blocks of samples on a thread
// of their own. Without speakers, each call of Step mixes the sound up to the current time.
struct SoundDevice::Output {
    explicit Output(Options);
    ~Output();

    void Join(SoundSource&);
    void PlayOnce(SoundSource&, std::shared_ptr<Sound>, float volume);
    void Step(double seconds);
    void Pause(bool isPaused);

    struct Speakers {
        SDL_AudioDeviceID id;
        int block; // samples that they fetch at a time
    };
    Speakers FindSpeakers(); // can be called on any thread; the speakers are silent until TakeSpeakers is called
    void TakeSpeakers(Speakers);
    void OpenSpeakers();
    void ChangeSpeakers(); // switches to the speakers that are available now
    bool SearchLostSpeakers();
    void CloseSpeakers();
    void GrowBlocksAfterUnderruns();
    double Now() const; // seconds since the start, without pauses; if silent, frameTime

    // A sound that plays: a source's clip, or a short sound over it, which has a volume of its own and ends by itself.
    struct Channel {
        Ref<SoundSource> source;
        unsigned id = 0;
        std::shared_ptr<Sound> sound;   // what the mixer plays
        std::unique_ptr<Stream> stream; // passes its samples to the mixer
        bool isOnce = false;
        float volume = 1;
        int stops = 0; // the source's `stops` when the sound began; if they differ now, it was stopped
        bool isRunning = false;
        bool isAwaited = false; // it has begun, but its samples are still being decoded
        double begin = 0;       // seconds of output that had been mixed when it began
        double from = 0;        // position in the sound at which it began, in seconds
    };
    bool Load(Channel&, std::shared_ptr<Sound>);
    void ApplySettings(const Channel&);
    void Begin(Channel&, double place);
    void JoinIfReady(Channel&);
    void DropOver();
    static bool HasEnded(const Channel& shot);
    void Follow(Channel&);
    void UpdatePosition(const Channel&, double now);
    void Mix(std::int16_t* out, int count);
    void MixUntil(double time);
    static void Fetch(void* self, Uint8* out, int bytes);
    static int Watch(void* self, SDL_Event*);

    const Options options;
    ALCdevice* mixer = nullptr;
    ALCcontext* context = nullptr;
    std::vector<Channel> channels;
    std::map<std::string, float, std::less<>> volumes;

    SDL_AudioDeviceID speakers = 0;
    double delay = 0; // seconds from mixing to the ear
    int block;        // samples that the speakers fetch at a time
    std::atomic<bool> haveSpeakersChanged = false;
    std::future<Speakers> search; // for lost speakers
    double played = 0;            // seconds of the output that had been heard when the frame began

    // The speakers' thread uses these members, too, and the channels. `mixing` protects them.
    std::mutex mixing;
    OutputClock clock;
    std::uint64_t mixed = 0; // samples mixed so far
    std::unique_ptr<WaveFile> record;

    // For Now(), which stands still while everything is paused.
    using RealTime = std::chrono::steady_clock;
    const RealTime::time_point start = RealTime::now();
    RealTime::time_point nextSearch;
    RealTime::duration pausedFor{};
    std::optional<RealTime::time_point> pausedAt;
    double frameTime = 0; // sum of the lengths of all frames, in seconds
};

}
