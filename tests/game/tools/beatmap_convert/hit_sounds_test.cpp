#include "engine/base/text.h"
#include "fixtures.h"
#include "game/tools/beatmap_convert/hit_sound_mixer.h"
#include "game/tools/beatmap_convert/hit_sound_sample_library.h"
#include <cstdio>
#include <gmock/gmock.h>

namespace turnsong {
using namespace engine;
namespace {

using testing::HasSubstr;

// The peak volume of a track in each tenth of a second, from 0 to 1.
std::vector<float> Loudness(const std::filesystem::path& track) {
    const std::string command = Format("ffmpeg -v error -i \"{}\" -f f32le -ac 1 -ar {} -", track.string(), RATE);
    std::FILE* pipe = popen(command.c_str(), "r");
    std::vector<float> tenths;
    for (float part[RATE / 10]; std::fread(part, sizeof part, 1, pipe) == 1;) {
        tenths.push_back(0);
        for (float sample : part) tenths.back() = std::max(tenths.back(), std::abs(sample));
    }
    pclose(pipe);
    return tenths;
}

TEST(HitSoundSampleLibrary, KnowsSamplesByTheirNames) {
    NewFolder folder;
    for (const char* name : {"normal-hitclap2.wav", "soft-hitwhistle.ogg", "drum-hitfinish010.mp3",
                             "default-hitnormal.wav", "my soft-hitclap.mov.wav", "normal-hitclap.wav",
                             "normal-hitclap1.ogg", "soft-slidertick.wav", "soft-sliderslide.wav", "Normal-hitclap.wav",
                             "drum-hitclap99999999999.wav", "normal_hitfinish.wav", "normal-hitfinish.WAV", "song.mp3"})
        folder.Write(name, "");
    const HitSoundSampleLibrary library = HitSoundSampleLibrary::LoadFolder(folder.path);

    struct Case {
        int set, sound, index;
        const char* file;
    };
    const Case cases[] = {{1, 8, 2, "normal-hitclap2.wav"},
                          {2, 2, 1, "soft-hitwhistle.ogg"},
                          {3, 4, 10, "drum-hitfinish010.mp3"},
                          {0, 0, 1, "default-hitnormal.wav"},
                          {-1, 6, 1, "default-hitnormal.wav"},
                          {4, 0, 1, ""},
                          {2, 8, 1, "my soft-hitclap.mov.wav"},
                          {1, 8, 1, "normal-hitclap.wav"},
                          {1, 4, 1, ""},
                          {1, 8, 3, ""}};
    for (const Case& c : cases) EXPECT_EQ(library.FindSample(c.set, c.sound, c.index), c.file);

    std::vector<std::string> warnings;
    for (const Log::Line& line : folder.log.lines) warnings.push_back(line.text);
    EXPECT_THAT(warnings, testing::UnorderedElementsAre("Error loading sample: Normal-hitclap.wav",
                                                        "Error loading sample: soft-slidertick.wav",
                                                        "Error loading sample: drum-hitclap99999999999.wav",
                                                        "Error loading sample: normal-hitclap1.ogg"));
}

TEST(HitSoundMixer, PlaysEachSampleAtItsTimes) {
    NewFolder folder;
    const auto music = folder.Write("the music.wav", Tone(3, 1));
    folder.Write("a 'b'.wav", Tone(0.1f, 0.5f));
    folder.Write("-y.wav", Tone(0.1f, 0.5f));
    const auto track = folder.Write("Song_Voices.ogg", "an older one");
    HitSoundMixer::MixHitSounds(music, {{500, "a 'b'.wav"}, {1500, "-y.wav"}, {2500, "a 'b'.wav"}, {9000, "-y.wav"}},
                                track, folder.path, 95);
    EXPECT_EQ(folder.List().size(), 4u);

    const std::vector<float> loudness = Loudness(track);
    ASSERT_GE(loudness.size(), 29u);
    EXPECT_LE(loudness.size(), 31u) << "what comes after the music doesn't make the track longer";
    for (std::size_t i : {5, 15, 25}) EXPECT_GT(loudness[i], 0.005f) << i;
    for (std::size_t i : {0, 2, 8, 12, 18, 22, 28}) EXPECT_LT(loudness[i], 0.0005f) << i;
}

TEST(HitSoundMixer, MixesManySoundsAtOnceWhateverTheFoldersAreCalled) {
    NewFolder folder;
    const auto music = folder.Write("music.wav", Tone(60, 1));
    folder.Write("a.wav", Tone(0.01f, 0.5f));
    std::vector<HitSound> sounds;
    for (int i = 0; i < 1500; ++i) sounds.push_back({40 * i, "a.wav"});
    int last = 0;
    const auto here = std::filesystem::current_path();
    std::filesystem::current_path(folder.path);
    for (const char* track : {"-out/Voices.ogg", "Re:Zero/Voices.ogg"}) {
        HitSoundMixer::MixHitSounds(music, sounds, track, folder.path, 95, [&](int percent) {
            EXPECT_GE(percent, last);
            last = percent % 100;
        });
        EXPECT_NEAR(double(Loudness(folder.path / track).size()), 600, 2) << track;
    }
    std::filesystem::current_path(here);
}

TEST(HitSoundMixer, AFailureThrowsAndLeavesNoFile) {
    const std::pair<const char*, const char*> programs[] = {
        {"", "ffmpeg can't be started: No such file"},
        {"#!/bin/sh\nexit 3\n", "ffmpeg couldn't make "},
        {"#!/bin/sh\nexit 0\n", "ffmpeg couldn't make "},
        {"#!/bin/sh\nfor last; do :; done\necho half > \"$last\"\nkill -9 $$\n", "ffmpeg couldn't make "},
    };
    const std::string path = getenv("PATH");
    for (const auto& [program, message] : programs) {
        NewFolder folder;
        if (*program) permissions(folder.Write("bin/ffmpeg", program), std::filesystem::perms::owner_all);
        setenv("PATH", (folder.path / "bin").c_str(), 1);
        const auto mix = [&] {
            HitSoundMixer::MixHitSounds("music.ogg", {{5, "a.wav"}}, folder.path / "out/Voices.ogg", ".", 95);
        };
        EXPECT_THAT(ErrorOf(mix), HasSubstr(message));
        EXPECT_TRUE(folder.List("out").empty());
        setenv("PATH", path.c_str(), 1);
    }
}

}
}
