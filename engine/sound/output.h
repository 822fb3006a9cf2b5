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

// The mixer and the speakers behind it. The speakers fetch blocks of sound on a thread of their own; without them
// each frame fetches its own.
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
    Speakers FindSpeakers(); // on any thread; they are silent until they are taken
    void TakeSpeakers(Speakers);
    void OpenSpeakers();
    void ChangeSpeakers(); // to those that are there now
    bool SearchLostSpeakers();
    void CloseSpeakers();
    void GiveMoreIfDry();
    double Now() const; // seconds in which sound could be heard

    // A source's own sound. One that is played once over it has a volume of its own and ends by itself.
    struct Channel {
        Ref<SoundSource> source;
        unsigned id = 0;
        std::shared_ptr<Sound> sound;   // that the mixer was given
        std::unique_ptr<Stream> stream; // gives it
        bool isOnce = false;
        float volume = 1;
        int stops = 0; // of the source when it began
        bool isRunning = false;
        bool isAwaited = false; // it runs, but is still decoded
        double begin = 0;       // seconds of the output when it began to run
        double from = 0;        // seconds of the sound
    };
    bool Load(Channel&, std::shared_ptr<Sound>);
    void ApplyFields(const Channel&);
    void Begin(Channel&, double place);
    void JoinIfReady(Channel&);
    void DropOver();
    static bool HasEnded(const Channel& shot);
    void Follow(Channel&);
    void ReadPlace(const Channel&, double now);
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
    std::future<Speakers> search; // for lost ones
    double played = 0;            // seconds of sound, when the frame began

    // Shared with the thread of the speakers, as the channels are
    std::mutex mixing;
    OutputClock clock;
    std::uint64_t mixed = 0; // samples
    std::unique_ptr<WaveFile> record;

    // The time of the output stands still while all is paused.
    using RealTime = std::chrono::steady_clock;
    const RealTime::time_point start = RealTime::now();
    RealTime::time_point nextSearch;
    RealTime::duration pausedFor{};
    std::optional<RealTime::time_point> pausedAt;
    double frameTime = 0; // of a silent output
};

}
