#include "engine/base/register.h"
#include "engine/sound/media_file.h"
#include "engine/sound/sound.h"
#include "engine/store/resources.h"
#include <algorithm>
extern "C" {
#include <libavutil/channel_layout.h>
#include <libavutil/frame.h>
#include <libswresample/swresample.h>
}

namespace engine {

constexpr int HIGHEST_RATE = 48000;    // samples a second; more is not heard
constexpr int LONGEST_SOUND = 30 * 60; // seconds
constexpr int SILENCE = 4410;          // samples of what is played instead of a missing sound

namespace {

struct FreeResampler {
    void operator()(SwrContext* resampler) const { swr_free(&resampler); }
};
struct FreeFrame {
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
};

// Brings frames of any form into the sound's own. A null frame asks for what is still on its way.
class Converter {
public:
    explicit Converter(Sound& sound) : sound(sound) {}

    void Add(const AVFrame* frame) {
        av_frame_unref(out.get());
        out->format = AV_SAMPLE_FMT_S16;
        out->sample_rate = sound.rate;
        av_channel_layout_default(&out->ch_layout, sound.channels);
        int result = swr_convert_frame(resampler.get(), out.get(), frame);
        if (result == AVERROR_INPUT_CHANGED) { // the file changes its form: what follows is taken anew
            swr_close(resampler.get());
            result = swr_convert_frame(resampler.get(), out.get(), frame);
        }
        if (result < 0) throw std::runtime_error(MediaError(result));
        const auto samples = reinterpret_cast<const std::int16_t*>(out->data[0]);
        sound.samples.insert(sound.samples.end(), samples, samples + std::ptrdiff_t(out->nb_samples) * sound.channels);
    }

private:
    Sound& sound;
    std::unique_ptr<SwrContext, FreeResampler> resampler{swr_alloc()};
    std::unique_ptr<AVFrame, FreeFrame> out{av_frame_alloc()};
};

AssetPtr ReadSoundAsset(const std::filesystem::path& file, const std::string& path) {
    auto sound = ReadSound(file.string());
    sound->name = path;
    return sound;
}

AssetPtr Silence() {
    static const auto silence = std::make_shared<Sound>();
    silence->samples.resize(std::size_t(SILENCE * silence->channels));
    return silence;
}

}

std::shared_ptr<Sound> ReadSound(const std::string& file) {
    try {
        MediaFile media(file, MediaFile::SoundPart);
        auto sound = std::make_shared<Sound>();
        sound->name = file;
        const AVFrame* frame = media.Next();
        if (!frame) throw std::runtime_error("there is no sound in it");
        sound->rate = std::clamp(frame->sample_rate, 1, HIGHEST_RATE);
        sound->channels = std::min(frame->ch_layout.nb_channels, 2);
        sound->samples.reserve(std::size_t(std::min(media.Length() + 1, 600.0) * sound->rate * sound->channels));
        Converter converter(*sound);
        for (; frame; frame = media.Next()) {
            converter.Add(frame);
            if (sound->Length() > LONGEST_SOUND) throw std::runtime_error("it is too long");
        }
        converter.Add(nullptr);
        return sound;
    } catch (const std::runtime_error& error) {
        throw std::runtime_error("The sound " + file + " can't be read: " + error.what());
    }
}

REGISTER(Sound)
READER(Sound, ReadSoundAsset, ".ogg", ".mp3", ".wav", ".flac")
STAND_IN(Sound, Silence)

}
