#include "game/tools/beatmap_convert/hit_sound_mixer.h"
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include <algorithm>
#include <stdexcept>

namespace turnsong {
using namespace engine;

namespace {

namespace fs = std::filesystem;

// A file on the way to the track.
struct Scratch {
    fs::path path;

    Scratch(const fs::path& output, const char* ending) : path(output.string() + ending) {}
    Scratch(const Scratch&) = delete;
    ~Scratch() {
        std::error_code none;
        fs::remove(path, none);
    }
};

std::string Normaliser(int peakPercent) {
    return Format("dynaudnorm=p={}:m=100:s=12:g=15", ShowNumber(peakPercent / 100.0, "0.00"));
}

}

void HitSoundMixer::MixHitSounds(const fs::path& baseAudio, const std::vector<HitSound>& hitSounds,
                                 const fs::path& output, const fs::path& sampleFolder, int peakPercent) {
    std::vector<std::string> samples, arguments = {"-i", fs::absolute(baseAudio)};
    std::string filters = "[0]volume=0:precision=fixed[s0];", streams = "[s0]";
    for (std::size_t i = 0; i < hitSounds.size(); ++i) {
        const auto& [time, sample] = hitSounds[i];
        const auto known = std::ranges::find(samples, sample);
        const std::size_t input = known - samples.begin() + 1;
        if (known == samples.end()) {
            samples.push_back(sample);
            arguments.insert(arguments.end(), {"-i", fs::absolute(sampleFolder) / sample});
        }
        filters += Format("[{0}]adelay={1}|{1}[s{2}];", input, std::max<std::int64_t>(time, 0), i + 1);
        streams += Format("[s{}]", i + 1);
    }
    const Scratch script(output, "_mix.txt"), quiet(output, "_low.ogg"), track(output, "_new.ogg");
    const std::string text =
        Format("{}{}amix={}:duration=first,{}", filters, streams, hitSounds.size() + 1, Normaliser(peakPercent));
    if (!Files(script.path.parent_path()).Write(script.path.filename().string(), text))
        throw std::runtime_error(Format("{} can't be written", script.path.string()));

    // Mixing makes each sound the quieter the more there are, so loudness is evened out twice.
    arguments.insert(arguments.end(), {"-filter_complex_script", script.path, "-vn"});
    RunFfmpeg(arguments, quiet.path);
    RunFfmpeg({"-i", quiet.path, "-af", Normaliser(peakPercent)}, track.path);
    fs::rename(track.path, output);
}

}
