#include "workshop/music/singer.h"

#include "engine/base/json.h"
#include "workshop/music/loudness.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <map>
#include <sstream>
#include <stdexcept>

namespace music {

REGISTER(Singer)
REGISTER(Choir)

namespace {

constexpr int controlStep = 16;
constexpr double glideTime = 0.035;   // time in which the mouth moves between a consonant and a vowel (s)
constexpr double vibratoDelay = 0.22; // s
constexpr float shadow = 0.5f; // loudness of the second of two voices; equally loud ones would beat against each other
constexpr float toneLoudness = 0.12f; // the same for every tone, whatever its vowel and pitch

// Formants: the frequencies at which the mouth resonates (hertz).
using Mouth = std::array<float, 4>;

constexpr Mouth widths = {85, 110, 170, 260};
constexpr Mouth throat = {4400, 5400, 6500, 7700}; // the same for every vowel; it keeps the voice clear
constexpr Mouth throatWidths = {400, 500, 700, 900};

const std::map<char, Mouth> vowels = {
    {'a', {730, 1120, 2450, 3400}}, {'e', {500, 1800, 2500, 3500}}, {'i', {290, 2250, 3000, 3600}},
    {'o', {470, 830, 2400, 3300}},  {'u', {320, 780, 2250, 3200}},
};

struct Consonant {
    Mouth mouth;
    double lead = 0;        // how long before the vowel it begins (s)
    float hum = 0;          // loudness of the voice during the consonant
    float hiss = 0;         // loudness of the breath before the vowel
    float hissPitch = 3000; // hertz
};

const std::map<std::string, Consonant, std::less<>> consonants = {
    {"m", {{250, 950, 2200, 3100}, 0.07, 0.4f}},
    {"n", {{250, 1500, 2500, 3300}, 0.06, 0.4f}},
    {"l", {{350, 1150, 2700, 3300}, 0.05, 0.6f}},
    {"w", {{300, 620, 2200, 3200}, 0.06, 0.6f}},
    {"y", {{280, 2200, 3000, 3600}, 0.05, 0.6f}},
    {"r", {{330, 1100, 1600, 3100}, 0.05, 0.6f}},
    {"b", {{220, 700, 2200, 3200}, 0.012, 0.3f, 0.3f, 700}},
    {"d", {{250, 1700, 2700, 3400}, 0.012, 0.3f, 0.5f, 3800}},
    {"g", {{250, 1900, 2250, 3300}, 0.014, 0.3f, 0.5f, 2000}},
    {"p", {{300, 750, 2200, 3200}, 0.025, 0, 0.6f, 900}},
    {"t", {{300, 1750, 2700, 3400}, 0.025, 0, 0.8f, 5000}},
    {"k", {{300, 1900, 2250, 3300}, 0.028, 0, 0.8f, 2200}},
    {"h", {{500, 1500, 2500, 3500}, 0.06, 0, 0.7f, 1600}},
    {"s", {{300, 1700, 2600, 3500}, 0.08, 0, 0.7f, 7000}},
    {"sh", {{300, 1800, 2500, 3400}, 0.08, 0, 0.8f, 3200}},
    {"f", {{300, 900, 2300, 3300}, 0.06, 0, 0.4f, 5000}},
};

// A syllable such as "dom": one consonant or none, one or two vowels, and perhaps one more consonant.
struct Syllable {
    const Consonant* onset = nullptr;
    Mouth vowel{}, ending{};
    const Consonant* coda = nullptr;
};

Syllable ReadSyllable(std::string_view text) {
    constexpr std::string_view vowelLetters = "aeiou";
    const auto consonant = [text](std::string_view letters) -> const Consonant* {
        if (letters.empty()) return nullptr;
        const auto found = consonants.find(letters);
        if (found == consonants.end()) {
            throw std::invalid_argument("nobody here can sing \"" + std::string(text) +
                                        "\"; a syllable is like \"dom\" or \"wee\"");
        }
        return &found->second;
    };
    const size_t first = text.find_first_of(vowelLetters);
    if (first == std::string_view::npos)
        throw std::invalid_argument("a syllable needs one of " + std::string(vowelLetters));

    Syllable syllable{.onset = consonant(text.substr(0, first))};
    size_t next = text.find_first_not_of(vowelLetters, first);
    next = std::min(next, text.size());
    std::string sound(text.substr(first, next - first));
    std::string_view rest = text.substr(next);
    if (sound == "oo") sound = "u";
    if (sound == "ee") sound = "i";
    if (rest == "y" || rest == "h" || rest == "w") { // "hey", "wah", "bow"
        if (rest != "h") sound += rest == "y" ? 'i' : 'u';
        rest = {};
    }
    syllable.vowel = vowels.at(sound.front());
    syllable.ending = vowels.at(sound.back());
    syllable.coda = consonant(rest);
    return syllable;
}

// One resonance of the mouth.
class Resonator {
public:
    void Tune(float hertz, float width) {
        const float radius = std::exp(-std::numbers::pi_v<float> * width / sampleRate);
        back = -radius * radius;
        turn = 2 * radius * Sine(0.25f + std::min(hertz / sampleRate, 0.45f));
        input = 1 - turn - back;
    }

    float Feed(float sample) {
        const float out = input * sample + turn * last + back * lastButOne;
        lastButOne = last;
        last = out;
        return out;
    }

private:
    float input = 1, turn = 0, back = 0, last = 0, lastButOne = 0;
};

Mouth Between(const Mouth& from, const Mouth& to, double way) {
    const auto part = float(std::clamp(way, 0.0, 1.0));
    Mouth mouth;
    for (size_t i = 0; i < mouth.size(); ++i) mouth[i] = from[i] + (to[i] - from[i]) * part;
    return mouth;
}

// The singer's voice and mouth at one moment of a tone.
struct Throat {
    float step = 0; // frequency of the vocal cords, in turns per sample
    float hum = 0;  // loudness that the voice approaches
    Mouth mouth{};
};

// `time` counts from the vowel's beginning (s).
Throat ThroatAt(double time, const Singer& singer, const Tone& tone, const Syllable& syllable, double cents) {
    Throat throat;
    const double swell = std::clamp((time - vibratoDelay) * 4, 0.0, 1.0);
    const double bend = -singer.scoop * std::exp(-std::max(time + 0.02, 0.0) / 0.04) +
                        singer.vibrato * swell * Sine(float(time * singer.vibratoRate));
    const double way = std::clamp(time / tone.length, 0.0, 1.0);
    const double pitch = tone.pitch + (tone.endPitch - tone.pitch) * way + (bend + cents) / 100;
    throat.step = float(PitchToHertz(pitch) / sampleRate);

    const Consonant* onset = syllable.onset;
    const Consonant* coda = syllable.coda;
    const double closing = coda ? std::min(0.09, tone.length * 0.35) : 0;
    throat.mouth = Between(syllable.vowel, syllable.ending, way * 2 - 0.8);
    if (onset) throat.mouth = Between(onset->mouth, throat.mouth, (time + 0.01) / glideTime);
    if (coda) throat.mouth = Between(throat.mouth, coda->mouth, (time - tone.length + closing) / glideTime);

    throat.hum = time < 0 ? (onset ? onset->hum : 0) : 1;
    if (coda && time > tone.length - closing) throat.hum = coda->hum;
    if (time > tone.length) throat.hum = 0;
    return throat;
}

// Renders one tone. The vowel begins `lead` seconds after the first sample.
std::vector<float> Utter(const Singer& singer, const Tone& tone, const Syllable& syllable, double lead, double cents,
                         uint32_t seed) {
    const Consonant* onset = syllable.onset;
    std::vector<float> out(size_t((lead + tone.length + singer.release * 2.5) * sampleRate));

    Oscillator cords, pinch;
    Resonator resonances[8];
    for (size_t k = 0; k < throat.size(); ++k) resonances[k + 4].Tune(throat[k] / singer.size, throatWidths[k]);
    Filter edge, hiss, horn;
    Noise noise(seed);
    edge.Tune(singer.edge, 0.6);
    hiss.Tune(onset ? onset->hissPitch : 3000, 2);
    horn.Tune(std::max(singer.thin, 20.0f), 1.2);

    Throat throat;
    float loudness = 0, lastAir = 0;
    const float follow = 1 - std::exp(-1 / (singer.attack * sampleRate)),
                fade = 1 - std::exp(-1 / (singer.release * 0.5f * sampleRate));
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = double(i) / sampleRate - lead;
        if (i % controlStep == 0) {
            throat = ThroatAt(time, singer, tone, syllable, cents);
            for (size_t k = 0; k < widths.size(); ++k) resonances[k].Tune(throat.mouth[k] / singer.size, widths[k]);
        }
        loudness += (throat.hum - loudness) * (throat.hum > loudness ? follow : fade);

        float source = cords.Saw(throat.step) * (1 - singer.reed * 0.5f);
        if (singer.reed > 0) source += singer.reed * pinch.Pulse(throat.step, 0.12f);
        const float air = noise.Next();
        edge.Feed((source + singer.breath * (air - lastAir) * 3) * loudness); // the difference leaves out low tones
        lastAir = air;
        float sample = edge.low;
        for (Resonator& resonance : resonances) sample = resonance.Feed(sample);

        if (onset && onset->hiss > 0 && time < 0.015) {
            const double way = (time + lead) / (lead + 0.015);
            hiss.Feed(air);
            sample += hiss.band * onset->hiss * 0.5f * float(std::min(1.0, way * 8) * std::min(1.0, (1 - way) * 4));
        }
        if (singer.thin > 0) {
            horn.Feed(std::tanh(sample * 1.5f));
            sample = horn.high;
        }
        out[i] = sample;
    }
    return out;
}

std::string FaultOf(const Singer& singer) {
    const std::vector<std::string> syllables = SyllablesOf(singer);
    if (singer.name.empty() || syllables.empty()) return "a singer needs a name and syllables";
    try {
        std::ranges::for_each(syllables, CheckSyllable);
    } catch (const std::invalid_argument& error) {
        return error.what();
    }
    return "";
}

} // namespace

Choir ReadChoir(std::string_view text, const std::string& fileName) {
    Choir choir;
    engine::JsonContext context;
    context.fault = [](const engine::Type& type, void* record) {
        return &type == &engine::TypeOf<Singer>() ? FaultOf(*static_cast<const Singer*>(record)) : "";
    };
    const std::vector<std::string> faults = engine::ReadJson(text, engine::TypeOf<Choir>(), &choir, context, true);
    if (!faults.empty()) throw std::runtime_error(fileName + ": " + faults[0]);
    return choir;
}

const Singer& Choir::Find(std::string_view name) const {
    const auto found = std::ranges::find(singers, name, &Singer::name);
    if (found == singers.end()) throw std::invalid_argument("there is no singer called " + std::string(name));
    return *found;
}

std::vector<std::string> SyllablesOf(const Singer& singer) {
    std::istringstream own(singer.syllables);
    return {std::istream_iterator<std::string>(own), {}};
}

void CheckSyllable(std::string_view text) { ReadSyllable(text); }

void SingTone(const Singer& singer, const Tone& tone, const std::string& text, Track& out) {
    const Syllable syllable = ReadSyllable(text);
    const double lead = std::min(syllable.onset ? syllable.onset->lead : 0, tone.start);
    const auto first = size_t((tone.start - lead) * sampleRate);

    const int voices = singer.doubling > 0 ? 2 : 1;
    for (int voice = 0; voice < voices; ++voice) {
        const float aside = voices == 1 ? 0.0f : voice == 0 ? -1.0f : 1.0f;
        const std::vector<float> sung =
            Utter(singer, tone, syllable, lead, aside * singer.doubling / 2, uint32_t(first + voice));
        const auto from = std::min(sung.size(), size_t(lead * sampleRate));
        const auto length = std::min(sung.size() - from, size_t(tone.length * sampleRate));
        const auto heard = float(std::sqrt(HeardPower({sung.data() + from, length})));
        const float gain = toneLoudness / std::max(heard, 1e-6f) * tone.strength * FromDecibels(singer.gain) *
                           (voice == 0 ? 1 : shadow);
        const float place = std::clamp((singer.pan + aside * 0.3f + 1) / 8, 0.0f, 0.25f);
        const float left = gain * Sine(0.25f + place), right = gain * Sine(place);
        for (size_t i = 0; i < sung.size() && first + i < out.Length(); ++i) {
            out.left[first + i] += sung[i] * left;
            out.right[first + i] += sung[i] * right;
        }
    }
}

} // namespace music
