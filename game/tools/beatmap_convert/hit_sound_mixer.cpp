#include "game/tools/beatmap_convert/hit_sound_mixer.h"
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include <algorithm>
#include <cstring>
#include <map>
#include <stdexcept>

namespace turnsong {
using namespace engine;

namespace {

namespace fs = std::filesystem;

// A temporary file, deleted at the end of its scope.
struct Scratch {
    fs::path path;

    Scratch(const fs::path& output, const char* ending) : path(output.string() + ending) {}
    Scratch(const Scratch&) = delete;
    ~Scratch() {
        std::error_code none;
        fs::remove(path, none);
    }
};

// The format in which sounds are mixed: samples without a header.
constexpr int rate = 44100, channels = 2;
const std::vector<std::string> RAW = {"-f", "f32le", "-ac", std::to_string(channels), "-ar", std::to_string(rate)};
using Samples = std::vector<float>;

Samples Decode(const fs::path& sound, const fs::path& scratch) {
    std::vector<std::string> arguments = {"-i", sound, "-vn"};
    arguments.insert(arguments.end(), RAW.begin(), RAW.end());
    RunFfmpeg(arguments, scratch);
    const std::string bytes = ReadFile(scratch);
    Samples samples(bytes.size() / sizeof(float));
    std::memcpy(samples.data(), bytes.data(), samples.size() * sizeof(float));
    return samples;
}

// Adds a sound to the track. The part that would come after the end of the track is cut off.
void Add(const Samples& sound, std::int64_t time, Samples& track) {
    const auto begin = std::size_t(std::max<std::int64_t>(time, 0)) * rate / 1000 * channels;
    for (std::size_t i = 0; i < sound.size() && begin + i < track.size(); ++i) track[begin + i] += sound[i];
}

std::string Normaliser(int peakPercent) {
    return Format("dynaudnorm=p={}:m=100:s=12:g=15", ShowNumber(peakPercent / 100.0, "0.00"));
}

}

void HitSoundMixer::MixHitSounds(const fs::path& baseAudio, const std::vector<HitSound>& hitSounds,
                                 const fs::path& output, const fs::path& sampleFolder, int peakPercent,
                                 const std::function<void(int)>& onProgress) {
    const Scratch scratch(output, "_mix.raw"), track(output, "_new.ogg");
    Files(output.parent_path()).Write(scratch.path.filename().string(), ""); // creates the folder
    Samples mix = Decode(fs::absolute(baseAudio), scratch.path);
    std::ranges::fill(mix, 0.0f); // of the base audio, only the length is used

    std::map<std::string, Samples> samples;
    for (std::size_t i = 0; i < hitSounds.size(); ++i) {
        const auto& [time, name] = hitSounds[i];
        const auto [sample, isNew] = samples.try_emplace(name);
        if (isNew) sample->second = Decode(fs::absolute(sampleFolder) / name, scratch.path);
        Add(sample->second, time, mix);
        if (onProgress) onProgress(int(100 * (i + 1) / (hitSounds.size() + 1)));
    }

    const std::string_view bytes(reinterpret_cast<const char*>(mix.data()), mix.size() * sizeof(float));
    if (!Files(output.parent_path()).Write(scratch.path.filename().string(), bytes))
        throw std::runtime_error(Format("{} can't be written", scratch.path.string()));
    std::vector<std::string> arguments = RAW;
    arguments.insert(arguments.end(), {"-i", fs::absolute(scratch.path), "-af", Normaliser(peakPercent)});
    RunFfmpeg(arguments, track.path);
    fs::rename(track.path, output);
    if (onProgress) onProgress(100);
}

}
