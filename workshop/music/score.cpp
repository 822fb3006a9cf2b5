#include "workshop/music/score.h"

#include "workshop/music/harmony.h"
#include "workshop/music/instrument.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace music {

namespace {

constexpr double softStroke = 0.45, plainStroke = 0.8, strongStroke = 1;

// What stands between two blanks of a bar, with the time it takes in the line.
struct Word {
    double start = 0; // beats
    double length = 0;
    std::string text;
    std::string syllable;
};

struct Line {
    std::string name;
    std::vector<Word> words;
    int bars = 0;
    bool isTakenOver = false; // from the section that this one is like
};

struct Section {
    std::string name;
    std::vector<Line> lines;
};

struct Stroke {
    double start = 0;
    std::string drum;
    double strength = 0;
};

std::vector<std::string> SplitWords(std::string_view text) {
    std::string spaced;
    for (const char c : text) {
        if (c == '|' || c == '[' || c == ']') {
            spaced += {' ', c, ' '};
        } else {
            spaced += c;
        }
    }
    std::istringstream in(spaced);
    std::vector<std::string> words;
    for (std::string word; in >> word;) words.push_back(word);
    return words;
}

class ScoreReader {
public:
    std::vector<Piece> pieces;

    void ReadLine(const std::string& text) {
        std::istringstream in(text);
        std::string name, rest;
        if (!(in >> name) || name[0] == '#') return;
        std::getline(in >> std::ws, rest);
        while (!rest.empty() && std::isspace(static_cast<unsigned char>(rest.back()))) rest.pop_back();

        if (name == "song" || name == "loop" || name == "effect") {
            EndPiece();
            Begin(name, rest);
        } else if (pieces.empty()) {
            throw std::runtime_error("a score begins with song, loop or effect");
        } else if (name == "section") {
            BeginSection(rest);
        } else if (name == "groove") {
            groove = rest;
        } else if (name == "words") {
            SetWords(SplitWords(rest));
        } else if (rest.starts_with('|')) {
            ReadRow(name, rest);
        } else if (!groove.empty()) {
            ReadStrokes(name, rest);
        } else {
            ReadHeader(name, rest);
        }
    }

    void EndPiece() {
        if (pieces.empty()) return;
        if (order.empty()) {
            for (const Section& section : sections) order.push_back(section.name);
        }
        for (const std::string& name : order) Play(FindSection(name));
        for (Part& part : pieces.back().parts) {
            std::ranges::stable_sort(part.notes, {}, &Note::start);
        }
    }

private:
    Key key;
    std::string groove;                                 // the one that is being read
    std::map<std::string, std::vector<Stroke>> grooves; // a bar each
    std::vector<Section> sections;
    std::vector<std::string> order;
    size_t rowStart = 0; // first word of the row read last, for the syllables below it

    // ---- reading

    void Begin(const std::string& kind, const std::string& id) {
        const bool isPlain = std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
        if (id.empty() || !isPlain) throw std::runtime_error("an id has letters, digits and _ only");
        pieces.push_back({.id = id});
        pieces.back().kind = kind == "song" ? PieceKind::Song : kind == "loop" ? PieceKind::Loop : PieceKind::Effect;
        key = {};
        groove.clear();
        grooves.clear();
        sections.clear();
        order.clear();
    }

    void ReadHeader(const std::string& name, const std::string& rest) {
        Piece& piece = pieces.back();
        std::istringstream in(rest);
        if (name == "title") {
            piece.title = rest;
        } else if (name == "opponent") {
            piece.opponent = rest;
        } else if (name == "player") {
            piece.player = rest;
        } else if (name == "key") {
            key = ReadKey(rest);
        } else if (name == "order") {
            order = SplitWords(rest);
        } else if (name == "place") {
            in >> piece.place;
        } else if (name == "tempo") {
            in >> piece.tempo;
        } else if (name == "meter") {
            in >> piece.beatsInBar;
        } else if (name == "swing") {
            in >> piece.swing;
        } else if (name == "scroll") {
            in >> piece.scroll;
        } else if (name == "gaps") {
            in >> piece.gaps[0] >> piece.gaps[1] >> piece.gaps[2];
        } else if (name == "room") {
            in >> piece.room;
        } else if (name == "level") {
            in >> piece.level;
        } else {
            throw std::runtime_error("nobody knows what \"" + name + "\" is");
        }
        if (!in) throw std::runtime_error("a number is missing after " + name);
        if (piece.tempo < 30 || piece.tempo > 600 || piece.beatsInBar < 1 || piece.beatsInBar > 16) {
            throw std::runtime_error("nobody can play that");
        }
    }

    void ReadStrokes(const std::string& drum, const std::string& text) {
        std::string marks = text;
        std::erase(marks, ' ');
        const double step = double(pieces.back().beatsInBar) / double(marks.size());
        for (size_t i = 0; i < marks.size(); ++i) {
            if (marks[i] == '.') continue;
            const double strength = marks[i] == 'X'   ? strongStroke
                                    : marks[i] == 'x' ? plainStroke
                                    : marks[i] == 'o' ? softStroke
                                                      : 0;
            if (strength == 0) throw std::runtime_error("a stroke is X, x or o, and a rest a dot");
            grooves[groove].push_back({double(i) * step, drum, strength});
        }
    }

    // "verse" or "verse2 like verse"
    void BeginSection(const std::string& text) {
        groove.clear();
        const std::vector<std::string> words = SplitWords(text);
        if (words.size() != 1 && !(words.size() == 3 && words[1] == "like")) {
            throw std::runtime_error("a section reads like \"section verse\" or \"section end like verse\"");
        }
        Section section{.name = words[0]};
        if (words.size() == 3) {
            section.lines = FindSection(words[2]).lines;
            for (Line& line : section.lines) line.isTakenOver = true;
        }
        sections.push_back(section);
    }

    const Section& FindSection(const std::string& name) const {
        const auto section = std::ranges::find(sections, name, &Section::name);
        if (section == sections.end()) throw std::runtime_error("there is no section called " + name);
        return *section;
    }

    void ReadRow(const std::string& name, const std::string& text) {
        if (!IsSung(name) && name != "chords" && name != "drums") FindInstrument(name);
        if (sections.empty()) sections.emplace_back();
        std::vector<Line>& lines = sections.back().lines;

        // The line that is being written stands last; the syllables below it are looked for there.
        auto old = std::ranges::find(lines, name, &Line::name);
        Line line = old != lines.end() && !old->isTakenOver ? *old : Line{.name = name};
        if (old != lines.end()) lines.erase(old);
        rowStart = line.words.size();

        std::vector<std::string> bar;
        for (const std::string& word : SplitWords(text)) {
            if (word != "|") {
                bar.push_back(word);
            } else if (!bar.empty()) {
                AddBar(line, bar);
                bar.clear();
            }
        }
        if (!bar.empty()) AddBar(line, bar);
        if (line.bars == 0) throw std::runtime_error("there is nothing between the bar lines");
        lines.push_back(line);
    }

    void AddBar(Line& line, const std::vector<std::string>& bar) {
        const double beats = pieces.back().beatsInBar;
        const double start = line.bars * beats;
        if (bar.size() == 1 && bar[0] == "%") {
            if (line.bars == 0) throw std::runtime_error("% repeats the bar before, and there is none");
            const std::vector<Word> before = line.words;
            for (Word word : before) {
                if (word.start < start - beats) continue;
                word.start += beats;
                line.words.push_back(word);
            }
        } else {
            size_t next = 0;
            Divide(line, bar, next, start, beats);
        }
        ++line.bars;
    }

    // Shares the time evenly among the words up to the closing bracket. What stands in brackets shares one part.
    void Divide(Line& line, const std::vector<std::string>& bar, size_t& next, double start, double length) {
        int count = 0, depth = 0;
        for (size_t i = next; i < bar.size() && depth >= 0; ++i) {
            if (bar[i] == "]") {
                --depth;
            } else if (depth == 0) {
                ++count;
            }
            if (bar[i] == "[") ++depth;
        }
        if (count == 0) throw std::runtime_error("there is nothing between the brackets");

        const double part = length / count;
        for (int i = 0; i < count; ++i, ++next) {
            const std::string& text = bar[next];
            if (text == "[") {
                Divide(line, bar, ++next, start + i * part, part);
                if (next == bar.size()) throw std::runtime_error("a bracket isn't closed in its bar");
            } else if (text == "-" && !line.words.empty()) {
                line.words.back().length += part;
            } else {
                line.words.push_back({.start = start + i * part, .length = part, .text = text});
            }
        }
    }

    void SetWords(const std::vector<std::string>& syllables) {
        if (sections.empty() || sections.back().lines.empty() || !IsSung(sections.back().lines.back().name)) {
            throw std::runtime_error("words stand below the tones that they are sung to");
        }
        std::vector<Word>& words = sections.back().lines.back().words;
        size_t next = 0;
        for (size_t i = rowStart; i < words.size() && !syllables.empty(); ++i) {
            if (words[i].text != ".") words[i].syllable = syllables[next++ % syllables.size()];
        }
    }

    // ---- playing a section after what has been played so far

    void Play(const Section& section) {
        Piece& piece = pieces.back();
        int bars = 0;
        for (const Line& line : section.lines) bars = std::max(bars, line.bars);

        const double offset = piece.bars * piece.beatsInBar, length = bars * piece.beatsInBar;
        const auto chords = std::ranges::find(section.lines, "chords", &Line::name);
        for (const Line& line : section.lines) {
            if (line.name == "chords") continue;
            std::vector<Note>& notes = FindPart(line.name).notes;
            const double repeat = line.bars * piece.beatsInBar;
            for (double start = 0; start < length; start += repeat) {
                for (const Word& word : line.words) {
                    if (word.text == "." || start + word.start >= length) continue;
                    const size_t before = notes.size();
                    if (line.name == "drums") {
                        Strike(word, start, notes);
                    } else {
                        const Line* harmony = chords == section.lines.end() ? nullptr : &*chords;
                        Sound(line.name, word, start, harmony, notes);
                    }
                    for (size_t i = before; i < notes.size(); ++i) notes[i].start += offset;
                }
                if (IsSung(line.name)) break; // a song isn't a loop; only what accompanies it starts again
            }
        }
        piece.bars += bars;
    }

    Part& FindPart(const std::string& name) {
        std::vector<Part>& parts = pieces.back().parts;
        const auto part = std::ranges::find(parts, name, &Part::name);
        return part != parts.end() ? *part : parts.emplace_back(name);
    }

    void Strike(const Word& word, double start, std::vector<Note>& notes) {
        const auto found = grooves.find(word.text);
        if (found == grooves.end()) throw std::runtime_error("there is no groove called " + word.text);
        for (const Stroke& stroke : found->second) {
            if (stroke.start >= word.length) continue;
            notes.push_back(
                {.start = start + word.start + stroke.start, .strength = float(stroke.strength), .word = stroke.drum});
        }
    }

    // Several tones joined by + sound together.
    void Sound(const std::string& part, const Word& word, double start, const Line* chords, std::vector<Note>& notes) {
        Note note{.start = start + word.start, .length = word.length, .strength = plainStroke};
        note.word = word.syllable;
        std::istringstream tones(word.text);
        for (std::string tone; std::getline(tones, tone, '+');) {
            if (tone == "x" || std::isdigit(static_cast<unsigned char>(tone[0]))) {
                for (const int pitch : ChordTones(part, tone, ChordAt(chords, note.start))) {
                    note.pitch = note.endPitch = pitch;
                    notes.push_back(note);
                }
            } else {
                const size_t slide = tone.find('>');
                note.pitch = note.endPitch = ReadPitch(tone.substr(0, slide), key);
                if (slide != std::string::npos) note.endPitch = ReadPitch(tone.substr(slide + 1), key);
                notes.push_back(note);
            }
        }
    }

    Chord ChordAt(const Line* chords, double beat) const {
        if (!chords) throw std::runtime_error("tones by number need a line of chords in their section");
        const double inLine = std::fmod(beat, chords->bars * pieces.back().beatsInBar);
        const Word* sounding = nullptr;
        for (const Word& word : chords->words) {
            if (word.start <= inLine + 1e-6) sounding = &word;
        }
        return ReadChord(sounding->text);
    }

    // x is the whole chord, 1 3 5 7 are its tones above the root, and 8 is the root above them.
    static std::vector<int> ChordTones(const std::string& part, const std::string& tone, const Chord& chord) {
        const int low = FindInstrument(part).low;
        const auto lift = [low](int pitch) { return low + ((pitch - low) % 12 + 12) % 12; };
        if (tone == "x") {
            std::vector<int> pitches;
            for (const int step : chord.tones) pitches.push_back(lift(step));
            return pitches;
        }
        if (tone == "1") return {lift(chord.bass)};
        const int root = lift(chord.tones[0]);
        if (tone == "8") return {root + 12};
        const size_t index = size_t(tone[0] - '1') / 2;
        if (tone.size() != 1 || tone[0] % 2 == 0 || index > 3) {
            throw std::runtime_error("a chord has the tones 1 3 5 7 8");
        }
        return {index < chord.tones.size() ? root + chord.tones[index] - chord.tones[0] : root + 12};
    }
};

} // namespace

bool IsSung(std::string_view part) { return part == "opponent" || part == "player" || part == "descant"; }

double Piece::Seconds(double beat) const {
    const double whole = std::floor(beat), half = (beat - whole) * 2;
    const double swung = half < 1 ? half * swing : swing + (half - 1) * (1 - swing);
    return (whole + swung) * 60 / tempo;
}

const Part* Piece::Find(std::string_view part) const {
    const auto found = std::ranges::find(parts, part, &Part::name);
    return found == parts.end() ? nullptr : &*found;
}

std::vector<Piece> ReadScore(std::string_view text, const std::string& fileName) {
    ScoreReader reader;
    int number = 0;
    try {
        std::istringstream in{std::string(text)};
        for (std::string line; std::getline(in, line);) {
            ++number;
            reader.ReadLine(line);
        }
        reader.EndPiece();
    } catch (const std::exception& error) {
        throw std::runtime_error(fileName + ":" + std::to_string(number) + ": " + error.what());
    }
    return reader.pieces;
}

} // namespace music
