#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/sound/media_file.h"
#include "engine/sound/sound.h"
#include "engine/store/decoded_bytes.h"
#include "engine/store/resources.h"
#include <algorithm>
extern "C" {
#include <libavutil/channel_layout.h>
#include <libavutil/frame.h>
#include <libswresample/swresample.h>
}

namespace engine {

constexpr int HIGHEST_RATE = 48000;    // samples a second; a higher rate sounds the same
constexpr int LONGEST_SOUND = 30 * 60; // seconds
constexpr double LONGEST_AT_ONCE = 10; // seconds; longer sounds are decoded in the background
constexpr int SILENCE = 4410;          // samples; the length of the silence that replaces a missing sound

namespace {

struct FreeResampler {
    void operator()(SwrContext* resampler) const { swr_free(&resampler); }
};
struct FreeFrame {
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
};

// The sound of a file, converted to the game's own format.
class SoundFile {
public:
    explicit SoundFile(std::shared_ptr<const std::filesystem::path> place)
        : file(std::move(place)), media(file->string(), MediaFile::SoundPart), frame(media.Next()) {
        if (!frame) throw std::runtime_error("there is no sound in it");
        sound.rate = std::clamp(frame->sample_rate, 1, HIGHEST_RATE);
        sound.channels = std::min(frame->ch_layout.nb_channels, 2);
    }

    bool IsLong() const { return media.Length() <= 0 || media.Length() > LONGEST_AT_ONCE; }

    void Decode() {
        const auto aSecond = std::size_t(sound.rate * sound.channels);
        sound.samples.reserve(std::size_t(std::min(media.Length() + 1, 600.0) * double(aSecond)));
        for (; frame; frame = media.Next()) {
            Add(frame);
            if (sound.samples.size() > LONGEST_SOUND * aSecond) throw std::runtime_error("it is too long");
        }
        Add(nullptr);
        decodedBytes += sound.samples.size() * sizeof(sound.samples[0]);
    }

    Recording sound; // has no samples until Decode was called

private:
    // Converts a frame of any format, and adds it. Null adds what the resampler still holds.
    void Add(const AVFrame* one) {
        av_frame_unref(out.get());
        out->format = AV_SAMPLE_FMT_S16;
        out->sample_rate = sound.rate;
        av_channel_layout_default(&out->ch_layout, sound.channels);
        int result = swr_convert_frame(resampler.get(), out.get(), one);
        if (result == AVERROR_INPUT_CHANGED) { // the format has changed within the file, so the resampler restarts
            swr_close(resampler.get());
            result = swr_convert_frame(resampler.get(), out.get(), one);
        }
        if (result < 0) throw std::runtime_error(MediaError(result));
        const auto samples = reinterpret_cast<const std::int16_t*>(out->data[0]);
        sound.samples.insert(sound.samples.end(), samples, samples + std::ptrdiff_t(out->nb_samples) * sound.channels);
    }

    std::shared_ptr<const std::filesystem::path> file; // keeps a temporary file from being deleted
    MediaFile media;
    const AVFrame* frame; // the next frame; null at the end
    std::unique_ptr<SwrContext, FreeResampler> resampler{swr_alloc()};
    std::unique_ptr<AVFrame, FreeFrame> out{av_frame_alloc()};
};

std::shared_ptr<Sound> Make(std::shared_ptr<SoundFile> file) {
    if (!file->sound.samples.empty()) return std::make_shared<Sound>(std::move(file->sound));
    auto sound = std::make_shared<Sound>(file->sound);
    sound->DecodeInBackground([file] {
        file->Decode();
        return std::move(file->sound.samples);
    });
    return sound;
}

AssetMaker ReadSoundAsset(const AssetFile& asset) {
    const auto file = std::make_shared<SoundFile>(asset.OnDisk());
    if (isWorkerThread || !file->IsLong()) file->Decode();
    return [file](const std::string&) { return Make(file); };
}

AssetPtr Silence() {
    static const auto silence = std::make_shared<Sound>();
    silence->Samples().resize(std::size_t(SILENCE * silence->channels));
    return silence;
}

}

static std::shared_ptr<SoundFile> Open(const std::string& path, bool isAtOnce) {
    try {
        auto file = std::make_shared<SoundFile>(std::make_shared<std::filesystem::path>(path));
        if (isAtOnce || !file->IsLong()) file->Decode();
        return file;
    } catch (const std::exception& error) {
        throw std::runtime_error("The sound " + path + " can't be read: " + error.what());
    }
}

static std::shared_ptr<Sound> Named(std::shared_ptr<Sound> sound, const std::string& name) {
    sound->name = name;
    return sound;
}

Recording ReadRecording(const std::string& file) { return std::move(Open(file, true)->sound); }
std::shared_ptr<Sound> ReadSound(const std::string& file) { return Named(Make(Open(file, true)), file); }
std::shared_ptr<Sound> OpenSound(const std::string& file) { return Named(Make(Open(file, false)), file); }

// ---- decoding in the background

struct Sound::Coming {
    std::future<std::vector<std::int16_t>> samples;
    int task;

    ~Coming() { CancelTask(task); }
};

Sound::Sound(Recording recording)
    : rate(recording.rate), channels(recording.channels), samples(std::move(recording.samples)) {}
Sound::~Sound() = default;

void Sound::DecodeInBackground(std::function<std::vector<std::int16_t>()> decode) {
    const auto task = std::make_shared<std::packaged_task<std::vector<std::int16_t>()>>(std::move(decode));
    coming.reset(new Coming{task->get_future(), AddBackgroundTask([task] { (*task)(); })});
}

bool Sound::IsReady() const {
    if (!coming) return true;
    MoveTaskToFront(coming->task);
    if (HasEnded(coming->samples)) Take();
    return !coming;
}

void Sound::Take() const {
    MoveTaskToFront(coming->task);
    try {
        samples = coming->samples.get();
    } catch (const std::exception& error) {
        LogError("{}: {}", name, error.what());
        samples.resize(std::size_t(SILENCE * channels));
    }
    coming = nullptr;
}

const std::vector<std::int16_t>& Sound::Samples() const {
    if (coming) Take();
    return samples;
}

std::vector<std::int16_t>& Sound::Samples() {
    if (coming) Take();
    return samples;
}

float Sound::Length() const { return float(Samples().size()) / float(channels * rate); }

REGISTER(Sound)
READER(Sound, ReadSoundAsset, ".ogg", ".mp3", ".wav", ".flac")
STAND_IN(Sound, Silence)

}
