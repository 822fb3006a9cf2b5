#include "engine/sound/output.h"
#include "engine/base/background.h"
#include "engine/base/log.h"
#include <algorithm>
#include <cmath>
#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace engine {

constexpr int RATE = 48000;    // samples a second
constexpr int MIN_BLOCK = 512; // samples that the speakers fetch at a time
constexpr int MAX_BLOCK = 2048;
constexpr int STOPS = 2;          // underruns after which the speakers get larger blocks
constexpr int MAX_SOUNDS = 1024;  // played at the same time
constexpr int LARGEST_MIX = 4096; // samples that are mixed at once
constexpr ALint RESAMPLER = 3;    // a short sinc filter, without audible aliasing
constexpr ALint NEAREST = 0;      // the fastest resampler, for runs that nobody hears
constexpr float LOWEST_SPEED = 0.01f;
constexpr std::chrono::seconds SEARCH_INTERVAL(2); // for lost speakers

static bool IsDriver(std::string_view name) {
    const char* driver = SDL_GetCurrentAudioDriver();
    return driver && driver == name;
}

static float SpeedOf(const SoundSource& source) { return std::max(source.pitch, LOWEST_SPEED); }

SoundDevice::Output::Output(Options options) : options(std::move(options)), block(MIN_BLOCK) {
    const ALCint wanted[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             RATE,
                             ALC_MONO_SOURCES,
                             MAX_SOUNDS,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             ALC_OUTPUT_LIMITER_SOFT,
                             this->options.IsHeard(),
                             0};
    mixer = alcLoopbackOpenDeviceSOFT(nullptr);
    context = mixer ? alcCreateContext(mixer, wanted) : nullptr;
    if (!context || !alcMakeContextCurrent(context)) throw std::runtime_error("the sound mixer can't be set up");
    if (!this->options.recordTo.empty()) record = std::make_unique<WaveFile>(this->options.recordTo, RATE);
    if (this->options.isSilent) return;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) LogWarning("There is no sound system: {}", SDL_GetError());
    SDL_AddEventWatch(&Watch, this);
    OpenSpeakers();
}

SoundDevice::Output::~Output() {
    if (!options.isSilent) {
        SDL_DelEventWatch(&Watch, this);
        if (search.valid()) TakeSpeakers(search.get());
        CloseSpeakers();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    for (const Channel& channel : channels) alDeleteSources(1, &channel.id);
    channels.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(mixer);
}

// ---- the speakers

SoundDevice::Output::Speakers SoundDevice::Output::FindSpeakers() {
    SDL_AudioSpec wanted{}, got{};
    wanted.freq = RATE;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = Uint16(block);
    wanted.callback = &Fetch;
    wanted.userdata = this;
    const SDL_AudioDeviceID id = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, 0);
    return {id, got.samples};
}

void SoundDevice::Output::TakeSpeakers(Speakers found) {
    speakers = found.id;
    if (!speakers) return;
    // While one block is heard, the next one waits. PulseAudio is asked to hold only a single block.
    delay = double(IsDriver("pulseaudio") ? 1 : 2) * found.block / RATE;
    {
        const std::lock_guard lock(mixing);
        clock.ChangeOutput();
    }
    SDL_PauseAudioDevice(speakers, pausedAt.has_value());
}

void SoundDevice::Output::OpenSpeakers() {
    TakeSpeakers(FindSpeakers());
    if (!speakers) LogWarning("There are no speakers, so the game goes on in silence: {}", SDL_GetError());
}

// A sound server doesn't report that it was restarted, so lost speakers are searched for. ALSA does report new
// speakers, and would print an error for each search that finds none.
bool SoundDevice::Output::SearchLostSpeakers() {
    if (speakers || options.isSilent || IsDriver("alsa")) return false;
    if (search.valid()) {
        if (engine::HasEnded(search)) TakeSpeakers(search.get());
        return speakers;
    }
    if (RealTime::now() < nextSearch) return false;
    nextSearch = RealTime::now() + SEARCH_INTERVAL;
    search = RunInBackground([this] { return FindSpeakers(); });
    return false;
}

// If there were no speakers so far, a sound server may have been started after the game. SDL only finds it after a
// restart of SDL's own sound system. But while PulseAudio is gone, a restart would make SDL choose another system for
// good. So if SDL uses PulseAudio, SearchLostSpeakers waits until PulseAudio is back.
void SoundDevice::Output::ChangeSpeakers() {
    if (!speakers && !IsDriver("pulseaudio")) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_InitSubSystem(SDL_INIT_AUDIO);
        haveSpeakersChanged = false; // the restart has reported all devices as new
    }
    CloseSpeakers();
    OpenSpeakers();
}

void SoundDevice::Output::CloseSpeakers() {
    if (speakers) SDL_CloseAudioDevice(speakers);
    speakers = 0;
    delay = 0;
}

// Doubles the size of blocks when the speakers run out of sound, because a busy computer can't deliver small ones in
// time. The sound is a little later from then on.
void SoundDevice::Output::GrowBlocksAfterUnderruns() {
    if (!speakers || block >= MAX_BLOCK) return;
    {
        const std::lock_guard lock(mixing);
        if (clock.Underruns() < STOPS) return;
    }
    block *= 2;
    LogInfo("The sound has stopped twice: the speakers get {} samples at a time", block);
    CloseSpeakers();
    OpenSpeakers();
}

int SoundDevice::Output::Watch(void* self, SDL_Event* event) {
    const bool isChange = event->type == SDL_AUDIODEVICEADDED || event->type == SDL_AUDIODEVICEREMOVED;
    if (isChange && !event->adevice.iscapture) static_cast<Output*>(self)->haveSpeakersChanged = true;
    return 0;
}

void SoundDevice::Output::Fetch(void* self, Uint8* out, int bytes) {
    Output& output = *static_cast<Output*>(self);
    const int count = bytes / int(2 * sizeof(std::int16_t));
    const std::lock_guard lock(output.mixing);
    const double from = double(output.mixed) / RATE;
    output.clock.Ask(output.Now(), from, from + double(count) / RATE);
    output.Mix(reinterpret_cast<std::int16_t*>(out), count);
}

double SoundDevice::Output::Now() const {
    if (options.isSilent) return frameTime;
    return std::chrono::duration<double>(pausedAt.value_or(RealTime::now()) - start - pausedFor).count();
}

void SoundDevice::Output::Pause(bool isPaused) {
    if (isPaused == pausedAt.has_value()) return;
    {
        const std::lock_guard lock(mixing);
        if (!isPaused) pausedFor += RealTime::now() - *pausedAt;
        pausedAt = isPaused ? std::optional(RealTime::now()) : std::nullopt;
    }
    if (speakers) SDL_PauseAudioDevice(speakers, isPaused);
}

// ---- mixing

void SoundDevice::Output::Mix(std::int16_t* out, int count) {
    for (Channel& channel : channels)
        if (channel.isRunning && !channel.isAwaited) channel.stream->Feed(double(count) / RATE);
    alcRenderSamplesSOFT(mixer, out, count);
    mixed += std::uint64_t(count);
    if (record) record->Add({out, std::size_t(count) * 2});
}

// Without speakers: mixes what they would have requested by that time.
void SoundDevice::Output::MixUntil(double time) {
    std::vector<std::int16_t> block(LARGEST_MIX * 2);
    for (double at = double(mixed) / RATE; at < time; at = double(mixed) / RATE) {
        const double end = options.positionStep > 0 ? at + options.positionStep : time;
        auto count = std::int64_t(std::llround(end * RATE)) - std::int64_t(mixed);
        if (count <= 0) break;
        clock.Ask(at, at, end);
        for (; count > 0; count -= LARGEST_MIX) Mix(block.data(), int(std::min<std::int64_t>(count, LARGEST_MIX)));
    }
}

// ---- the sources

void SoundDevice::Output::Join(SoundSource& source) {
    const auto isIts = [&](const Channel& channel) { return !channel.isOnce && channel.source == &source; };
    const std::lock_guard lock(mixing);
    if (std::ranges::none_of(channels, isIts)) channels.push_back({.source = &source});
}

void SoundDevice::Output::PlayOnce(SoundSource& source, std::shared_ptr<Sound> sound, float volume) {
    Channel channel{.source = &source, .isOnce = true, .volume = volume, .stops = source.stops};
    if (!Load(channel, std::move(sound))) return;
    ApplySettings(channel);
    const std::lock_guard lock(mixing);
    Begin(channel, 0);
    channels.push_back(std::move(channel));
    ++source.shots;
}

bool SoundDevice::Output::Load(Channel& channel, std::shared_ptr<Sound> sound) {
    if (!channel.id) {
        alGenSources(1, &channel.id);
        if (alGetError() != AL_NO_ERROR) {
            LogWarning("Too many sounds at once: {} isn't heard", sound->name);
            return false;
        }
        alSourcei(channel.id, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        alSourcei(channel.id, AL_SOURCE_RESAMPLER_SOFT, options.IsHeard() ? RESAMPLER : NEAREST);
    }
    alSourceStop(channel.id);
    alSourcei(channel.id, AL_BUFFER, 0);
    channel.stream = sound ? std::make_unique<Stream>(channel.id, sound) : nullptr;
    channel.sound = std::move(sound);
    channel.isRunning = false;
    return true;
}

void SoundDevice::Output::ApplySettings(const Channel& channel) {
    const SoundSource& source = *channel.source;
    const auto group = volumes.find(source.group);
    const float loudness = channel.volume * source.volume * (group == volumes.end() ? 1 : group->second);
    alSourcef(channel.id, AL_GAIN, source.isMuted ? 0 : std::max(loudness, 0.0f));
    alSourcef(channel.id, AL_PITCH, SpeedOf(source));
    channel.stream->isLooping = channel.isOnce ? channel.sound->loopEnd > 0 : source.isLooping;
}

void SoundDevice::Output::Begin(Channel& channel, double place) {
    channel.isRunning = channel.isAwaited = true;
    channel.begin = double(mixed) / RATE;
    channel.from = place;
    JoinIfReady(channel);
}

// Starts the sound once it is decoded, at the position that it would have reached by now.
void SoundDevice::Output::JoinIfReady(Channel& channel) {
    if (!channel.isAwaited || !channel.sound->IsReady()) return;
    channel.isAwaited = false;
    channel.stream->Begin(channel.from + (double(mixed) / RATE - channel.begin) * SpeedOf(*channel.source));
}

// ---- a frame

void SoundDevice::Output::Step(double seconds) {
    if (pausedAt) return;
    {
        const std::lock_guard lock(mixing); // so that all sounds of this frame begin on the same sample
        DropOver();
        for (Channel& channel : channels)
            if (!channel.isOnce && channel.sound != channel.source->clip) Load(channel, channel.source->clip);
        for (Channel& channel : channels) Follow(channel);
    }
    frameTime += seconds;
    if (!speakers) MixUntil(Now());
    const std::lock_guard lock(mixing);
    const double now = std::max(played, clock.At(Now()) - delay); // seconds of output that have been heard
    for (Channel& channel : channels) UpdatePosition(channel, now);
    played = now;
}

void SoundDevice::Output::DropOver() {
    std::erase_if(channels, [](const Channel& channel) {
        const bool isThere = channel.source && channel.source->IsOn();
        if (isThere && !(channel.isOnce && HasEnded(channel))) return false;
        if (isThere && channel.stops == channel.source->stops) --channel.source->shots;
        if (channel.id) alDeleteSources(1, &channel.id);
        return true;
    });
}

bool SoundDevice::Output::HasEnded(const Channel& shot) {
    ALint state = 0;
    alGetSourcei(shot.id, AL_SOURCE_STATE, &state);
    return (state != AL_PLAYING && !shot.isAwaited) || shot.stops != shot.source->stops;
}

// Applies everything that was changed in a source since the last frame to the mixer.
void SoundDevice::Output::Follow(Channel& channel) {
    SoundSource& source = *channel.source;
    if (channel.isOnce) {
        ApplySettings(channel);
        return JoinIfReady(channel);
    }
    if (!channel.stream) return; // no clip, or too many sounds play now; then Step tries again
    if (source.IsClipPlaying() && source.IsOver()) source.isPlaying = source.isLooping;
    if (!source.IsClipPlaying()) {
        if (std::exchange(channel.isRunning, false)) alSourceStop(channel.id);
        return;
    }
    ApplySettings(channel);
    if (std::exchange(source.isMoved, false)) Begin(channel, source.position);
    else JoinIfReady(channel);
}

// Updates the source's position to what is heard now. The mixer is some blocks ahead of that.
void SoundDevice::Output::UpdatePosition(const Channel& channel, double now) {
    if (!channel.isRunning || channel.isOnce || now <= channel.begin) return;
    SoundSource& source = *channel.source;
    const double speed = SpeedOf(source);
    if (channel.isAwaited) {
        source.position = channel.from + speed * (now - channel.begin);
        return;
    }
    const double length = source.clip->Length();
    ALint state = 0;
    alGetSourcei(channel.id, AL_SOURCE_STATE, &state);
    // When the mixer has finished a sound, its last block is still being played, so the position advances with time.
    double place = source.position + speed * (now - played);
    if (state == AL_PLAYING) {
        place = channel.stream->Time() - speed * (double(mixed) / RATE - now);
        if (place < 0 && source.isLooping) place += length;
    }
    source.position = std::clamp(place, 0.0, length);
    if (place >= length && !source.isLooping) source.isPlaying = false;
}

}
