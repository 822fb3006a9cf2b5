#include "workshop/music/sound_font.h"

#include <algorithm>
#include <cstdio>

namespace music {

namespace {

// MIDI keys that are rendered. For keys between them, the game plays the nearest one a little faster or slower.
constexpr int lowest = 48, highest = 93, apart = 3;

constexpr double onset = 0.006;  // how much of a consonant is kept, so that a tone starts without delay (s)
constexpr double fadeIn = 0.002; // s
constexpr double steady = 0.55;  // time until the vibrato reaches its full depth (s)
constexpr double shortestHold = 0.4, longestHold = 1.1; // length of the part that loops (s)
constexpr double blending = 0.02;                       // crossfade from the end of the loop to its beginning (s)

size_t Samples(double seconds) { return size_t(std::llround(seconds * sampleRate)); }

// The part of a syllable that can be held, without its last consonant: "bo" of "bom", "he" of "hey".
std::string Held(const std::string& syllable) {
    constexpr const char* vowels = "aeiou";
    return syllable.substr(0, syllable.find_first_not_of(vowels, syllable.find_first_of(vowels)));
}

// The correlation of two pieces of sound, from -1 to 1.
double Likeness(const float* one, const float* other, size_t count) {
    double both = 0, first = 1e-9, second = 1e-9;
    for (size_t i = 0; i < count; ++i) {
        both += double(one[i]) * double(other[i]);
        first += double(one[i]) * double(one[i]);
        second += double(other[i]) * double(other[i]);
    }
    return both / std::sqrt(first * second);
}

// Returns the end of a loop that begins at `from`. It is about a whole number of vibrato cycles later, where the sound
// is most similar to that at `from`.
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

SoundFont RenderSoundFont(const Singer& usual) {
    Singer singer = usual;
    singer.pan = 0; // the singer can stand on either side of the stage
    const std::vector<std::string> syllables = SyllablesOf(singer);

    SoundFont font{.text = "["};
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
