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

struct Decoded {
    int rate = 0, channels = 0;
    std::vector<std::int16_t> samples;
};

// Brings frames of any form into the sound's own. A null frame asks for what is still on its way.
class Converter {
public:
    explicit Converter(Decoded& sound) : sound(sound) {}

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
    Decoded& sound;
    std::unique_ptr<SwrContext, FreeResampler> resampler{swr_alloc()};
    std::unique_ptr<AVFrame, FreeFrame> out{av_frame_alloc()};
};

Decoded Decode(const std::string& file) {
    MediaFile media(file, MediaFile::SoundPart);
    const AVFrame* frame = media.Next();
    if (!frame) throw std::runtime_error("there is no sound in it");
    Decoded sound;
    sound.rate = std::clamp(frame->sample_rate, 1, HIGHEST_RATE);
    sound.channels = std::min(frame->ch_layout.nb_channels, 2);
    const std::size_t aSecond = std::size_t(sound.rate * sound.channels);
    sound.samples.reserve(std::size_t(std::min(media.Length() + 1, 600.0) * double(aSecond)));
    Converter converter(sound);
    for (; frame; frame = media.Next()) {
        converter.Add(frame);
        if (sound.samples.size() > LONGEST_SOUND * aSecond) throw std::runtime_error("it is too long");
    }
    converter.Add(nullptr);
    decodedBytes += sound.samples.size() * sizeof(sound.samples[0]);
    return sound;
}

std::shared_ptr<Sound> Make(Decoded decoded) {
    auto sound = std::make_shared<Sound>();
    sound->rate = decoded.rate;
    sound->channels = decoded.channels;
    sound->samples = std::move(decoded.samples);
    return sound;
}

AssetMaker ReadSoundAsset(const AssetFile& file) {
    const auto decoded = std::make_shared<Decoded>(Decode(file.OnDisk()->string()));
    return [decoded](const std::string&) { return Make(std::move(*decoded)); };
}

AssetPtr Silence() {
    static const auto silence = std::make_shared<Sound>();
    silence->samples.resize(std::size_t(SILENCE * silence->channels));
    return silence;
}

}

std::shared_ptr<Sound> ReadSound(const std::string& file) {
    try {
        auto sound = Make(Decode(file));
        sound->name = file;
        return sound;
    } catch (const std::runtime_error& error) {
        throw std::runtime_error("The sound " + file + " can't be read: " + error.what());
    }
}

REGISTER(Sound)
READER(Sound, ReadSoundAsset, ".ogg", ".mp3", ".wav", ".flac")
STAND_IN(Sound, Silence)

}
