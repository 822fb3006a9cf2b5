#include "workshop/music/font.h"

#include <algorithm>
#include <cstdio>

namespace music {

namespace {

// Between two tones the game changes the speed a little.
constexpr int lowest = 48, highest = 93, apart = 3;

constexpr double onset = 0.006;  // that is kept of a consonant before the vowel: a tone sounds at once (s)
constexpr double fadeIn = 0.002; // s
constexpr double steady = 0.55;  // from when on the vibrato is full (s)
constexpr double shortestHold = 0.4, longestHold = 1.1; // that is repeated (s)
constexpr double blending = 0.02;                       // from the end of that to its beginning (s)

size_t Samples(double seconds) { return size_t(std::llround(seconds * sampleRate)); }

// What a syllable is held on: "bom" without its end, "hey" before the mouth closes.
std::string Held(const std::string& syllable) {
    constexpr const char* vowels = "aeiou";
    return syllable.substr(0, syllable.find_first_not_of(vowels, syllable.find_first_of(vowels)));
}

// How much two stretches of sound are alike, from -1 to 1.
double Likeness(const float* one, const float* other, size_t count) {
    double both = 0, first = 1e-9, second = 1e-9;
    for (size_t i = 0; i < count; ++i) {
        both += double(one[i]) * double(other[i]);
        first += double(one[i]) * double(one[i]);
        second += double(other[i]) * double(other[i]);
    }
    return both / std::sqrt(first * second);
}

// Where the sound is as it was at `from`, after some turns of the vibrato.
size_t FindLoopEnd(const std::vector<float>& tone, size_t from, const Singer& singer, int pitch) {
    const size_t window = Samples(blending), around = Samples(0.6 / PitchToHertz(pitch));
    size_t best = 0;
    double likeness = -2;
    for (int turns = int(std::ceil(shortestHold * singer.vibratoRate)); turns / singer.vibratoRate < longestHold;
         ++turns) {
        const size_t middle = from + Samples(turns / singer.vibratoRate);
        for (size_t end = middle - around; end <= middle + around; ++end) {
            const double found = Likeness(&tone[from - window], &tone[end - window], window);
            if (found <= likeness) continue;
            likeness = found;
            best = end;
        }
    }
    return best;
}

} // namespace

Font SingFont(const Singer& usual) {
    Singer singer = usual;
    singer.pan = 0; // whoever sings stands on either side
    const std::vector<std::string> syllables = SyllablesOf(singer);

    Font font{.text = "["};
    size_t next = 0;
    for (int pitch = lowest; pitch <= highest; pitch += apart) {
        constexpr double start = 0.1;
        const Tone tone{
            .start = start, .length = steady + longestHold + 0.1, .pitch = double(pitch), .endPitch = double(pitch)};
        Track sung(Samples(start + tone.length));
        SingTone(singer, tone, Held(syllables[next++ % syllables.size()]), sung);
        std::vector<float> samples(sung.Length() - Samples(start - onset));
        for (size_t i = 0; i < samples.size(); ++i) {
            const size_t from = i + Samples(start - onset);
            samples[i] = (sung.left[from] + sung.right[from]) / 2;
        }
        for (size_t i = 0; i < Samples(fadeIn); ++i) samples[i] *= float(i) / float(Samples(fadeIn));

        const size_t from = Samples(onset + steady), end = FindLoopEnd(samples, from, singer, pitch),
                     blend = Samples(blending);
        for (size_t i = 0; i < blend; ++i) {
            const float way = float(i + 1) / float(blend);
            float& sample = samples[end - blend + i];
            sample += (samples[from - blend + i] - sample) * way;
        }
        samples.resize(end);

        const size_t offset = font.samples.size();
        char region[200];
        std::snprintf(
            region, sizeof region,
            R"(%s{"key": %d, "lokey": %d, "hikey": %d, "offset": %zu, "end": %zu, "loop_start": %zu, "loop_end": %zu})",
            font.samples.empty() ? "\n" : ",\n", pitch, pitch - 1, pitch + 1, offset, offset + end, offset + from,
            offset + end);
        font.text += region;
        font.samples.insert(font.samples.end(), samples.begin(), samples.end());
    }
    font.text += "\n]\n";
    return font;
}

} // namespace music
