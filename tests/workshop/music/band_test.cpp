#include "engine/store/files.h"
#include "workshop/music/band.h"
#include "workshop/music/loudness.h"
#include "workshop/music/render_cache.h"

#include <gmock/gmock.h>

#include <fstream>
#include <numeric>

namespace music {
namespace {

float Peak(const Track& track) {
    float peak = 0;
    for (size_t i = 0; i < track.Length(); ++i) {
        peak = std::max({peak, std::fabs(track.left[i]), std::fabs(track.right[i])});
    }
    return peak;
}

// Power at a frequency between two times (s).
double PowerAt(const Track& track, double hertz, double from, double to) {
    double sine = 0, cosine = 0;
    for (auto i = size_t(from * sampleRate); i < size_t(to * sampleRate); ++i) {
        const double angle = 2 * std::numbers::pi * hertz * double(i) / sampleRate;
        sine += track.left[i] * std::sin(angle);
        cosine += track.left[i] * std::cos(angle);
    }
    return sine * sine + cosine * cosine;
}

const char* const song = "song x\nopponent Marl\nplayer Pell\ntempo 120\ngroove g\nkick X...X...\nsnare ..x...x.\n"
                         "section a\nchords | Am |\ndrums | g |\naccordion | x - |\nopponent | a, . |\nplayer | . a |\n"
                         "words la\n";

const Choir choir{{{.name = "Marl", .syllables = "bom"}, {.name = "Pell", .syllables = "la"}}};

TEST(Band, PlaysTheSameSamplesEachTime) {
    const Piece piece = ReadScore(song, "test").at(0);
    const Recording first = Play(piece, choir), second = Play(piece, choir);
    EXPECT_EQ(first.music.left, second.music.left);
    EXPECT_EQ(first.player.right, second.player.right);
}

TEST(Band, TracksAreEquallyLongAndNeverClip) {
    Recording recording = Play(ReadScore(song, "test").at(0), choir);
    ASSERT_EQ(recording.music.Length(), recording.player.Length());
    ASSERT_EQ(recording.music.Length(), recording.opponent.Length());
    const float alone = std::max(Peak(recording.music), Peak(recording.player));
    recording.music.Add(recording.opponent);
    recording.music.Add(recording.player);
    EXPECT_LT(alone, 0.85f);
    EXPECT_LT(Peak(recording.music), 0.85f);
    EXPECT_NEAR(Loudness(recording.music), -14, 0.5);
}

TEST(Band, SingersHitTheirToneOnTheirBeat) {
    const Track voices = Play(ReadScore(song, "test").at(0), choir).player; // Pell sings an A (440 Hz) at 1 s
    const double inTune = PowerAt(voices, 440, 1.2, 1.8);
    EXPECT_GT(inTune, 20 * PowerAt(voices, 466, 1.2, 1.8));
    EXPECT_GT(inTune, 20 * PowerAt(voices, 415, 1.2, 1.8));
    EXPECT_GT(PowerAt(voices, 880, 1.0, 1.1), 20 * PowerAt(voices, 880, 0.85, 0.95));
}

TEST(Choir, RefusesSingersWithoutValidSyllables) {
    for (const char* singer : {R"([{"name": "Marl"}])", R"([{"name": "Marl", "syllables": "bom brm"}])"})
        EXPECT_THROW(ReadChoir(singer, "singers.json"), std::runtime_error) << singer;
}

TEST(Band, LoopsRepeatWithoutAClick) {
    const Track loop = Play(ReadScore("loop x\ntempo 120\nstrings | a - | - - |\n", "test").at(0), choir).music;
    ASSERT_EQ(loop.Length(), size_t(4 * sampleRate));
    float steepest = 0;
    for (size_t i = 1; i < loop.Length(); ++i) {
        steepest = std::max(steepest, std::fabs(loop.left[i] - loop.left[i - 1]));
    }
    EXPECT_LE(std::fabs(loop.left.front() - loop.left.back()), steepest);
    // The last notes die away over the beginning of the loop.
    EXPECT_GT(std::fabs(loop.left.front()) + std::fabs(loop.left[1000]), 0);
}

TEST(RenderCache, APieceIsRenderedAgainOnlyIfItWouldSoundDifferent) {
    const engine::TemporaryFolder folder;
    for (const char* name : {"shelf", "code", "one", "two"}) std::filesystem::create_directory(folder / name);
    std::ofstream(folder / "code" / "band.cpp") << "as it is";
    int played = 0;
    const auto provide = [&](const char* build, const std::string& score, const Choir& singers) {
        const RenderCache cache(folder / "shelf", folder / "code");
        const Piece piece = ReadScore(score, "test").at(0);
        cache.Provide({folder / build / "x.wav"}, cache.KeyOf(piece, singers),
                      [&](const RenderCache::Files& files) { std::ofstream(files.at(0)) << ++played; });
        return engine::ReadFile(folder / build / "x.wav");
    };
    const std::string remark = "# nobody hears this\n";
    EXPECT_EQ(provide("one", song, choir), "1");
    EXPECT_EQ(provide("two", remark + song, choir), "1");
    EXPECT_EQ(provide("one", song + std::string("tempo 90\n"), choir), "2");
    EXPECT_EQ(engine::ReadFile(folder / "two" / "x.wav"), "1");

    Choir hoarse = choir;
    hoarse.singers[0].breath = 0.5f;
    EXPECT_EQ(provide("one", song, hoarse), "3");
    std::ofstream(folder / "code" / "band.cpp") << "louder";
    EXPECT_EQ(provide("one", song, choir), "4");
}

// By ITU-R BS.1770, a tone of 1 kHz in both channels has as many LUFS as its level in dB.
TEST(Loudness, MatchesTheStandard) {
    for (const double level : {-20.0, -35.0}) {
        Track tone(5 * sampleRate);
        for (size_t i = 0; i < tone.Length() / 2; ++i) { // the second half is silent, which doesn't count
            tone.left[i] = tone.right[i] = FromDecibels(level) * Sine(float(i * 997 % sampleRate) / sampleRate);
        }
        EXPECT_NEAR(Loudness(tone), level, 0.3);
    }
    EXPECT_EQ(Loudness(Track(sampleRate)), -70);
}

} // namespace
} // namespace music
