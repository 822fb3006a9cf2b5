#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace turnsong {

// The hit sounds in a beatmap's folder, identified by their names: "soft-hitclap2.wav" is the clap of the soft set with
// index 2, and a name without a number has index 1.
class HitSoundSampleLibrary {
public:
    static HitSoundSampleLibrary LoadFolder(const std::filesystem::path& folder);

    // Returns the file name of the sound that a beatmap identifies by these numbers. Empty if there is no such file.
    std::string FindSample(int sampleSet, int hitSound, int sampleIndex) const;

private:
    void Add(const std::string& fileName);

    struct Key {
        std::string set, sound;
        int index;

        auto operator<=>(const Key&) const = default;
    };
    std::map<Key, std::string> samples;
};

}
