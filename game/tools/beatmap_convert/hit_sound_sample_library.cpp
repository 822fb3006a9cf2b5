#include "game/tools/beatmap_convert/hit_sound_sample_library.h"
#include "engine/base/log.h"
#include "engine/store/files.h"
#include <algorithm>
#include <climits>
#include <regex>

namespace turnsong {
using namespace engine;

namespace {

constexpr std::string_view SETS[] = {"default", "normal", "soft", "drum"};
constexpr std::string_view SOUNDS[] = {"hitnormal", "hitwhistle", "hitfinish", "hitclap"};

}

HitSoundSampleLibrary HitSoundSampleLibrary::LoadFolder(const std::filesystem::path& folder) {
    HitSoundSampleLibrary library;
    const std::vector<std::string> names = Files(folder).List("");
    for (const char* ending : {".wav", ".mp3", ".ogg"}) // if a sound has several files, the first of these types counts
        for (const std::string& name : names)
            if (name.ends_with(ending)) library.Add(name);
    return library;
}

void HitSoundSampleLibrary::Add(const std::string& fileName) {
    static const std::regex withIndex("([A-Za-z]+)-([A-Za-z]+)([0-9]+)\\.[mp3|wavog]");
    static const std::regex withoutIndex("([A-Za-z]+)-([A-Za-z]+)()\\.[mp3|wavog]");
    std::smatch parts;
    if (!std::regex_search(fileName, parts, withIndex) && !std::regex_search(fileName, parts, withoutIndex)) return;
    const std::string set = parts[1], sound = parts[2], digits = parts[3];
    if (sound == "sliderslide") return;

    const auto index = digits.empty() ? 1 : ReadInteger(digits);
    const bool isKnown =
        std::ranges::count(SETS, set) && std::ranges::count(SOUNDS, sound) && index && *index <= INT_MAX;
    if (!isKnown || !samples.try_emplace({set, sound, int(*index)}, fileName).second)
        LogWarning("Error loading sample: {}", fileName);
}

std::string HitSoundSampleLibrary::FindSample(int sampleSet, int hitSound, int sampleIndex) const {
    if (sampleSet >= int(std::size(SETS))) return "";
    const std::string_view set = SETS[std::max(sampleSet, 0)];
    const std::string_view sound = SOUNDS[hitSound == 2 ? 1 : hitSound == 4 ? 2 : hitSound == 8 ? 3 : 0];
    const auto found = samples.find({std::string(set), std::string(sound), sampleIndex});
    return found == samples.end() ? "" : found->second;
}

}
