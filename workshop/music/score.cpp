#include "workshop/music/score.h"

#include "workshop/music/drums.h"
#include "workshop/music/harmony.h"
#include "workshop/music/singer.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace music {

namespace {

constexpr double softStroke = 0.45, plainStroke = 0.8, strongStroke = 1;

// A token of a bar, with its time within the line.
struct Word {
    double start = 0; // beats
    double length = 0;
    std::string text;
    std::string syllable;
    int lineNumber = 0;
};

struct Line {
    std::string name;
    std::vector<Word> words;
    int bars = 0;
    // Copied from another section, as in "verse2 like verse". A new line with the same name replaces it.
    bool isTakenOver = false;
};

// The settings of a section. It starts with those of the piece, or of a section that it copies, and can change each.
struct SectionSettings {
    Key key;
    int tempo = 120, lastTempo = 120; // changes bar by bar, from the first value towards the second
    int beatsInBar = 4;
    double swing = 0.5;
    double level = 0;  // decibels
    int transpose = 0; // semitones by which everything sounds higher than written
};

struct Section {
    std::string name;
    SectionSettings settings;
    std::vector<Line> lines;
};

struct Stroke {
    double start = 0; // beats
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
    int lineNumber = 0; // the line that is being read or played, for error messages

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
            BeginGroove(rest);
        } else if (name == "words") {
            SetWords(SplitWords(rest));
        } else if (rest.starts_with('|')) {
            ReadRow(name, rest);
        } else if (!groove.empty()) {
            ReadStrokes(name, rest);
        } else if (!ReadManner(name, rest)) {
            ReadHeader(name, rest);
        }
        pieces.back().text += name + " " + rest + "\n";
    }

    void EndPiece() {
        if (pieces.empty()) return;
        if (order.empty()) {
            for (const Section& section : sections) order.push_back(section.name);
        }
        for (const int last = lineNumber; const std::string& name : order) {
            Play(FindSection(name));
            lineNumber = last;
        }
        if (pieces.back().bars.empty()) throw std::runtime_error("there is nothing to play in " + pieces.back().id);
        for (Part& part : pieces.back().parts) {
            std::ranges::stable_sort(part.notes, {}, &Note::start);
        }
    }

private:
    SectionSettings settings;                           // of the whole piece
    std::string groove;                                 // name of the groove that is being read; empty if none is
    int grooveBeats = 0;                                // beats in its bar
    std::map<std::string, std::vector<Stroke>> grooves; // strokes of one bar, by name
    std::vector<Section> sections;
    std::vector<std::string> order;
    // Index of the first word that the last row added to its line. SetWords gives syllables to the words from there on.
    size_t rowStart = 0;

    // ---- reading

    void Begin(const std::string& kind, const std::string& id) {
        const bool isPlain = std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
        if (id.empty() || !isPlain) throw std::runtime_error("an id has letters, digits and _ only");
        pieces.push_back({.id = id, .title = id});
        pieces.back().kind = kind == "song" ? PieceKind::Song : kind == "loop" ? PieceKind::Loop : PieceKind::Effect;
        settings = {};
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
        } else if (name == "guests") {
            piece.guests = SplitWords(rest);
        } else if (name == "order") {
            order = SplitWords(rest);
        } else if (name == "place") {
            in >> piece.place;
        } else if (name == "scroll") {
            in >> piece.scroll;
        } else if (name == "gaps") {
            in >> piece.gaps[0] >> piece.gaps[1] >> piece.gaps[2];
            if (in && !(in >> piece.gaps[3])) in.clear();
        } else if (name == "room") {
            in >> piece.room;
        } else {
            throw std::runtime_error("nobody knows what \"" + name + "\" is");
        }
        if (!in) throw std::runtime_error("a number is missing after " + name);
    }

    // Reads a setting that each section can have. Returns false if `name` is no such setting.
    bool ReadManner(const std::string& name, const std::string& rest) {
        SectionSettings& its = sections.empty() ? settings : sections.back().settings;
        std::istringstream in(rest);
        if (name == "key") {
            its.key = ReadKey(rest);
        } else if (name == "tempo") {
            in >> its.tempo;
            its.lastTempo = its.tempo;
            if (in && !(in >> its.lastTempo)) in.clear();
        } else if (name == "meter") {
            if (!sections.empty() && !sections.back().lines.empty()) {
                throw std::runtime_error("a metre stands above the lines of its section");
            }
            in >> its.beatsInBar;
        } else if (name == "swing") {
            in >> its.swing;
        } else if (name == "transpose") {
            in >> its.transpose;
        } else if (name == "level") {
            in >> (sections.empty() ? pieces.back().level : its.level);
        } else {
            return false;
        }
        if (!in) throw std::runtime_error("a number is missing after " + name);
        const auto isTempo = [](int tempo) { return tempo >= 30 && tempo <= 600; };
        if (!isTempo(its.tempo) || !isTempo(its.lastTempo) || its.beatsInBar < 1 || its.beatsInBar > 16 ||
            its.swing <= 0 || its.swing >= 1) {
            throw std::runtime_error("nobody can play that");
        }
        return true;
    }

    // `text` is the groove's name, and its number of beats if that differs from the metre: "sway" or "turn 3".
    void BeginGroove(const std::string& text) {
        std::istringstream in(text);
        in >> groove;
        if (!(in >> grooveBeats)) grooveBeats = settings.beatsInBar;
    }

    void ReadStrokes(const std::string& drum, const std::string& text) {
        if (!IsDrum(drum)) throw std::runtime_error("there is no drum called " + drum);
        std::string marks = text;
        std::erase(marks, ' ');
        const double step = double(grooveBeats) / double(marks.size());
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

    // `text` is a name such as "verse", or "verse2 like verse" for a section that copies another.
    void BeginSection(const std::string& text) {
        groove.clear();
        const std::vector<std::string> words = SplitWords(text);
        if (words.size() != 1 && !(words.size() == 3 && words[1] == "like")) {
            throw std::runtime_error("a section reads like \"section verse\" or \"section end like verse\"");
        }
        Section section{.name = words[0], .settings = settings};
        if (words.size() == 3) {
            section = FindSection(words[2]);
            section.name = words[0];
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
        if (sections.empty()) sections.push_back({.settings = settings});
        std::vector<Line>& lines = sections.back().lines;

        // Moves the line to the end, where SetWords expects it.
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
        for (const Word& word : line.words)
            if (name == "chords" && word.text != ".") ReadChord(word.text);
        lines.push_back(line);
    }

    void AddBar(Line& line, const std::vector<std::string>& bar) {
        const double beats = sections.back().settings.beatsInBar;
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
            if (next < bar.size()) throw std::runtime_error("a bracket is closed that wasn't opened in its bar");
        }
        ++line.bars;
    }

    // Divides the time evenly among the words up to the closing bracket. A nested pair of brackets counts as one word.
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
                line.words.push_back({.start = start + i * part, .length = part, .text = text, .lineNumber = lineNumber});
            }
        }
    }

    void SetWords(const std::vector<std::string>& syllables) {
        if (sections.empty() || sections.back().lines.empty() || !IsSung(sections.back().lines.back().name)) {
            throw std::runtime_error("words stand below the tones that they are sung to");
        }
        std::ranges::for_each(syllables, CheckSyllable);
        std::vector<Word>& words = sections.back().lines.back().words;
        size_t next = 0;
        for (size_t i = rowStart; i < words.size() && !syllables.empty(); ++i) {
            if (words[i].text != ".") words[i].syllable = syllables[next++ % syllables.size()];
        }
    }

    // ---- adding a section to the end of the piece

    void Play(const Section& section) {
        const double offset = AddBars(section), length = pieces.back().passages.back().end - offset;
        const auto chords = std::ranges::find(section.lines, "chords", &Line::name);
        for (const Line& line : section.lines) {
            if (line.name == "chords") continue;
            std::vector<Note>& notes = FindPart(line.name).notes;
            const double repeat = line.bars * section.settings.beatsInBar;
            for (double start = 0; start < length; start += repeat) {
                for (const Word& word : line.words) {
                    if (word.text == "." || start + word.start >= length) continue;
                    lineNumber = word.lineNumber;
                    const size_t before = notes.size();
                    if (line.name == "drums") {
                        Strike(word, start, notes);
                    } else {
                        const Line* harmony = chords == section.lines.end() ? nullptr : &*chords;
                        Sound(line.name, word, start, harmony, section.settings, notes);
                    }
                    for (size_t i = before; i < notes.size(); ++i) {
                        notes[i].start += offset;
                        notes[i].level = section.settings.level;
                        notes[i].pitch += section.settings.transpose;
                        notes[i].endPitch += section.settings.transpose;
                    }
                }
                if (IsSung(line.name)) break; // only the accompaniment repeats until the section ends
            }
        }
    }

    // Adds the bars of a section. Returns the beat on which they begin.
    double AddBars(const Section& section) {
        Piece& piece = pieces.back();
        const SectionSettings& settings = section.settings;
        int count = 0;
        for (const Line& line : section.lines) count = std::max(count, line.bars);

        const double start = piece.passages.empty() ? 0 : piece.passages.back().end;
        for (int i = 0; i < count; ++i) {
            const int tempo = settings.tempo + (settings.lastTempo - settings.tempo) * i / count;
            piece.bars.push_back(
                {start + i * settings.beatsInBar, settings.beatsInBar, tempo, settings.swing, piece.Length()});
        }
        piece.passages.push_back({section.name, start, start + count * settings.beatsInBar});
        return start;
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

    // Adds the notes of a word: a tone, or several joined by +, which sound together.
    void Sound(const std::string& part, const Word& word, double start, const Line* chords,
               const SectionSettings& settings, std::vector<Note>& notes) {
        Note note{.start = start + word.start, .length = word.length, .strength = plainStroke};
        note.word = word.syllable;
        std::istringstream tones(word.text);
        for (std::string tone; std::getline(tones, tone, '+');) {
            if (tone == "x" || std::isdigit(static_cast<unsigned char>(tone[0]))) {
                for (const int pitch : ChordTones(part, tone, ChordAt(chords, note.start, settings.beatsInBar))) {
                    note.pitch = note.endPitch = pitch;
                    notes.push_back(note);
                }
            } else {
                const size_t slide = tone.find('>');
                note.pitch = note.endPitch = ReadPitch(tone.substr(0, slide), settings.key);
                if (slide != std::string::npos) note.endPitch = ReadPitch(tone.substr(slide + 1), settings.key);
                notes.push_back(note);
            }
        }
    }

    static Chord ChordAt(const Line* chords, double beat, int beatsInBar) {
        if (!chords) throw std::runtime_error("tones by number need a line of chords in their section");
        const double inLine = std::fmod(beat, chords->bars * beatsInBar);
        const Word* sounding = nullptr;
        for (const Word& word : chords->words) {
            if (word.start <= inLine + 1e-6) sounding = &word;
        }
        return ReadChord(sounding->text);
    }

    // x is the whole chord, 1 its bass, 3 5 7 are its tones above the root, and 8 is the root an octave higher.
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

bool IsSung(std::string_view part) {
    return part == "opponent" || part == "player" || part == "descant" || part == "flurry" || part == "guests";
}

bool IsOfPlayer(std::string_view part) { return part == "player" || part == "descant" || part == "flurry"; }

std::vector<std::string> SingersOf(const Piece& piece, std::string_view part) {
    if (part == "guests") return piece.guests;
    return {part == "opponent" ? piece.opponent : piece.player};
}

const Bar& Piece::BarAt(double beat) const {
    const auto next = std::ranges::upper_bound(bars, beat + 1e-6, {}, &Bar::start);
    return next == bars.begin() ? bars.at(0) : *(next - 1);
}

double Piece::Seconds(double beat) const {
    const Bar& bar = BarAt(beat);
    const double inBar = beat - bar.start, whole = std::floor(inBar), half = (inBar - whole) * 2;
    const double swung = half < 1 ? half * bar.swing : bar.swing + (half - 1) * (1 - bar.swing);
    return bar.seconds + (whole + swung) * 60 / bar.tempo;
}

double Piece::Length() const {
    return bars.empty() ? 0 : bars.back().seconds + bars.back().beats * 60.0 / bars.back().tempo;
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
            reader.lineNumber = ++number;
            reader.ReadLine(line);
        }
        reader.EndPiece();
    } catch (const std::exception& error) {
        throw std::runtime_error(fileName + ":" + std::to_string(reader.lineNumber) + ": " + error.what());
    }
    return reader.pieces;
}

} // namespace music
