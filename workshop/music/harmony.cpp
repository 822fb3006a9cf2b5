#include "workshop/music/harmony.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>

namespace music {

namespace {

constexpr int semitonesOfLetter[7] = {9, 11, 0, 2, 4, 5, 7}; // semitones of the letters a to g above C

int LetterIndex(char letter) {
    if (letter < 'a' || letter > 'g') throw std::invalid_argument("a tone is named from a to g");
    return letter - 'a';
}

// Reads a root such as "F#" or "Bb" and removes it from the text.
int TakeRoot(std::string_view& text) {
    if (text.empty() || text[0] < 'A' || text[0] > 'G') throw std::invalid_argument("a chord begins with A to G");
    int root = semitonesOfLetter[text[0] - 'A'];
    text.remove_prefix(1);
    if (text.starts_with('#') || text.starts_with('b')) {
        root += text[0] == '#' ? 1 : 11;
        text.remove_prefix(1);
    }
    return root % 12;
}

} // namespace

Key ReadKey(std::string_view text) {
    int root = TakeRoot(text);
    if (text != " major" && text != " minor") throw std::invalid_argument("a key reads like \"D minor\"");
    if (text == " minor") root = (root + 3) % 12;

    // Each fifth above C adds a sharp, each fifth below it a flat, always in the same order of letters.
    int fifths = root * 7 % 12;
    if (fifths > 6) fifths -= 12;
    constexpr std::string_view order = "fcgdaeb";
    Key key;
    for (int i = 0; i < fifths; ++i) key.signs[LetterIndex(order[i])] = 1;
    for (int i = 0; i > fifths; --i) key.signs[LetterIndex(order[6 + i])] = -1;
    return key;
}

Chord ReadChord(std::string_view text) {
    static const std::map<std::string_view, std::vector<int>> kinds = {
        {"", {0, 4, 7}},         {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}}, {"sus4", {0, 5, 7}},  {"dim", {0, 3, 6}},
    };
    const int root = TakeRoot(text);
    const size_t slash = std::min(text.find('/'), text.size());
    const auto kind = kinds.find(text.substr(0, slash));
    if (kind == kinds.end()) throw std::invalid_argument("unknown kind of chord");

    Chord chord{.bass = root};
    for (const int step : kind->second) chord.tones.push_back(root + step);
    if (slash < text.size()) {
        text.remove_prefix(slash + 1);
        chord.bass = TakeRoot(text);
        if (!text.empty()) throw std::invalid_argument("only a tone can stand after /");
    }
    return chord;
}

int ReadPitch(std::string_view text, const Key& key) {
    if (text.empty()) throw std::invalid_argument("a tone is missing");
    const int letter = LetterIndex(text[0]);
    int pitch = 60 + semitonesOfLetter[letter];
    text.remove_prefix(1);

    if (text.starts_with('#') || text.starts_with('b') || text.starts_with('=')) {
        pitch += text[0] == '#' ? 1 : text[0] == 'b' ? -1 : 0;
        text.remove_prefix(1);
    } else {
        pitch += key.signs[letter];
    }
    for (const char mark : text) {
        if (mark != '\'' && mark != ',') throw std::invalid_argument("a tone reads like f, f# or f'");
        pitch += mark == '\'' ? 12 : -12;
    }
    return pitch;
}

} // namespace music
