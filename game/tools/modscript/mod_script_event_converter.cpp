#include "game/tools/modscript/mod_script_event_converter.h"
#include "engine/base/log.h"
#include <algorithm>
#include <bitset>
#include <climits>
#include <stdexcept>
#include <unordered_set>

namespace turnsong::ModScriptEventConverter {

namespace {

constexpr int STEPS_PER_BEAT = 4;
constexpr int MODULO_END = 1000;                   // "every n-th beat" applies to beats below this
constexpr std::int64_t MAX_RANGE = 4 * MODULO_END; // steps or beats; scripts write 99999 for "to the end"
constexpr std::size_t MAX_EVENT_BYTES = 128 << 20; // limit for the events by step, and for those by beat

constexpr auto npos = std::string_view::npos;

struct Unreadable : std::runtime_error {
    using std::runtime_error::runtime_error;
};

bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != npos; }

int CountLines(std::string_view text) { return int(std::count(text.begin(), text.end(), '\n')); }

[[noreturn]] void FailAt(int line, std::string_view what) { throw Unreadable(Format("line {}: {}", line, what)); }

std::string Quote(std::string_view text) { return Format("\"{}\"", text.substr(0, 40)); }

int ReadInt(std::string_view text) {
    const auto number = ReadInteger(text);
    if (!number || *number < INT_MIN || *number > INT_MAX) throw Unreadable(Quote(text) + " is no whole number");
    return int(*number);
}

// Returns the text between the first separator and the next one.
std::string_view After(std::string_view text, std::string_view separator) {
    const std::size_t at = text.find(separator);
    if (at == npos) throw Unreadable(Format("{} has no {}", Quote(text), separator));
    text.remove_prefix(at + separator.size());
    return text.substr(0, text.find(separator));
}

// Replaces each run of spaces and tabs by one space.
std::string CollapseSpaces(std::string_view text) {
    std::string out;
    out.reserve(text.size());
    for (char c : text) {
        if (!IsSpace(c) || c == '\r' || c == '\n') out += c;
        else if (out.empty() || out.back() != ' ') out += ' ';
    }
    return out;
}

// Returns 4 and 8 for "curBeat==4orcurBeat==8".
std::vector<int> ReadEqualities(std::string_view condition) {
    std::vector<int> numbers;
    std::unordered_set<int> known;
    for (std::string_view term : Split(condition, "or")) {
        const int number = ReadInt(After(term, "=="));
        if (known.insert(number).second) numbers.push_back(number);
    }
    return numbers;
}

std::vector<int> ReadRange(std::string_view condition) {
    const std::string_view above = Contains(condition, ">=") ? ">=" : ">";
    const std::string_view below = Contains(condition, "<=") ? "<=" : "<";
    std::int64_t first = 0, last = 0;
    for (std::string_view term : Split(condition, "and")) {
        if (Contains(term, above)) first = ReadInt(After(term, above));
        if (Contains(term, below)) last = ReadInt(After(term, below));
    }
    if (above == ">") ++first;
    if (below == "<") --last;
    last = std::min({last, first + MAX_RANGE - 1, std::int64_t(INT_MAX)});

    std::vector<int> numbers;
    for (std::int64_t n = first; n <= last; ++n) numbers.push_back(int(n));
    return numbers;
}

std::vector<int> ReadModulos(std::string_view condition) {
    std::vector<int> numbers;
    std::bitset<MODULO_END> known;
    for (std::string_view term : Split(condition, "or")) {
        const int remainder = ReadInt(After(term, "=="));
        const std::int64_t modulus = std::abs(std::int64_t(ReadInt(After(term.substr(0, term.find("==")), "%"))));
        if (remainder < 0 || (modulus != 0 && remainder >= modulus)) continue;
        for (std::int64_t n = remainder; n < MODULO_END; n += modulus) {
            if (!known[n]) numbers.push_back(int(n));
            known.set(n);
            // NormalizeStepConditions divides by 4 and rounds down, so "% 2" arrives as "% 0". It stands for one beat.
            if (modulus == 0) break;
        }
    }
    return numbers;
}

// Returns the steps or beats at which a block's condition is true. Empty if it isn't an equality, a range or a modulo.
std::vector<int> ReadCondition(std::string_view line) {
    const bool hasModulo = Contains(line, "%");
    const bool isEquality = Contains(line, "==") && !hasModulo;
    const bool isRange = Contains(line, "and") && Contains(line, ">") && Contains(line, "<");
    if (!isEquality && !isRange && !hasModulo) return {};

    const std::size_t then = line.find("then");
    if (then == npos) throw Unreadable("the condition has no \"then\"");
    const std::string condition = Replace(std::string(line.substr(2, then - 2)), " ", "");
    return isEquality ? ReadEqualities(condition) : isRange ? ReadRange(condition) : ReadModulos(condition);
}

// Returns the arguments between the line's first parentheses, without quotes.
std::vector<std::string> SplitArguments(std::string_view line) {
    const std::size_t open = line.find('('), close = line.find(')');
    if (open == npos || close == npos) return {};
    if (close < open) throw Unreadable("\")\" comes before \"(\"");
    std::string inside(line.substr(open + 1, close - open - 1));
    std::erase_if(inside, [](char c) { return c == '"' || c == '\''; });
    const auto parts = Split(inside, ",");
    return {parts.begin(), parts.end()};
}

}

std::vector<NoteEventData> Convert(std::string_view script) {
    std::vector<NoteEventData> events;
    try {
        const std::string text = NormalizeStepConditions(script);
        events = ConvertStepBlocks(text);
        std::vector<NoteEventData> byBeat = ConvertBlocks(text, true);
        events.insert(events.end(), std::move_iterator(byBeat.begin()), std::move_iterator(byBeat.end()));
    } catch (const Unreadable& error) {
        LogError("The song plays without {} of its script: {}", events.empty() ? "the events" : "the events by beat",
                 error.what());
    }
    return events;
}

std::string NormalizeStepConditions(std::string_view script) {
    constexpr std::string_view variable = "curStep";
    std::string out;
    std::size_t done = 0;
    const auto skip = [&](std::size_t at, bool (*isSkipped)(char)) {
        while (at < script.size() && isSkipped(script[at])) ++at;
        return at;
    };
    for (std::size_t at; (at = script.find(variable, done)) != npos;) {
        const std::size_t test = skip(at + variable.size(), IsSpace);
        const std::string_view sign = script.substr(test, 1) == "%" ? "%" : "==";
        const std::size_t number = skip(test + sign.size(), IsSpace);
        const std::size_t end = skip(number, IsDigit);

        out += script.substr(done, at - done);
        done = at + variable.size();
        if (script.substr(test, sign.size()) != sign || end == number) {
            out += variable;
            continue;
        }
        try {
            out += Format("curBeat {} {}", sign, ReadInt(script.substr(number, end - number)) / STEPS_PER_BEAT);
        } catch (const Unreadable& error) {
            FailAt(1 + CountLines(script.substr(0, number)), error.what());
        }
        done = end;
    }
    return out += script.substr(done);
}

std::vector<NoteEventData> ConvertStepBlocks(std::string_view script) {
    return ConvertBlocks(NormalizeStepConditions(script), false);
}

std::vector<NoteEventData> ConvertBlocks(std::string_view script, bool isBeatPass) {
    const std::string text = CollapseSpaces(script);
    const std::string_view keyword = isBeatPass ? "if curBeat" : "if curStep";
    const std::size_t begin = text.find(keyword);
    if (begin == npos) return {};
    // Beat blocks after the first step block are ignored, unless the step block comes before all of them.
    std::size_t end = text.find("if curStep");
    if (end <= begin) end = npos;
    const std::string_view region = std::string_view(text).substr(begin, end == npos ? npos : end - begin);

    std::vector<NoteEventData> events;
    std::size_t bytes = 0;
    int line = 1 + CountLines(text.substr(0, begin));
    for (std::string_view block : Split(region, keyword)) {
        const auto lines = Split(block, "\n");
        std::size_t i = 0;
        try {
            const std::vector<int> numbers = ReadCondition(std::string(keyword) + std::string(lines[0]));
            while (!numbers.empty() && ++i < lines.size()) {
                std::optional<NoteEventData> event = ConvertAction(lines[i]);
                if (!event) continue;
                bytes += numbers.size() * (sizeof(NoteEventData) + 3 * lines[i].size());
                if (bytes > MAX_EVENT_BYTES) throw Unreadable("the script has too many events");
                for (int number : numbers) {
                    (isBeatPass ? event->curBeat : event->curStep) = number;
                    events.push_back(*event);
                }
            }
        } catch (const Unreadable& error) {
            FailAt(line + int(i), error.what());
        }
        line += int(lines.size()) - 1;
    }
    return events;
}

std::optional<NoteEventData> ConvertAction(std::string_view line) {
    const std::vector<std::string> arguments = SplitArguments(line);
    const auto have = [&](std::size_t i) { return i <= arguments.size() ? arguments[i - 1] : std::string(); };
    const auto need = [&](std::size_t i) {
        if (i > arguments.size()) throw Unreadable(Format("the call has no argument {}", i));
        return arguments[i - 1];
    };
    const auto afterBlank = [&](std::size_t i) {
        const std::string argument = need(i);
        return argument.substr(argument.find(' ') + 1); // the whole argument if it has no space
    };
    const auto event = [](std::string tag, std::string name, std::string data1, std::string data2, std::string data3) {
        return NoteEventData(-1, std::move(tag), std::move(name), std::move(data1), std::move(data2), std::move(data3),
                             true, -1);
    };
    const std::string call(Trim(line));
    const std::string name = call.substr(0, call.find('('));

    if (Contains(line, "makeLuaText") || Contains(line, "setTextString")) {
        const bool isPart = need(1) == "set" || need(1) == "sung";
        return event("makeLuaText-" + need(2), "Lyric", isPart ? need(1) : "", need(2), have(3));
    }
    if (Contains(line, "cameraShake"))
        return event("Screen Shake-" + need(2) + "-" + need(3), "Screen Shake", need(2), need(3), "");
    if (Contains(line, "doTweenZoom") && arguments.size() >= 4 && Trim(need(2)) == "camGame")
        return event("doTweenZoom-" + need(2) + "-" + need(3), "Set Cam Zoom", need(3), need(4), "");
    if (Contains(line, "doTween")) return event(call, name, need(2), need(3), need(4));

    if (Contains(line, "triggerEvent")) {
        const std::string kind = need(1);
        if (kind == "Lyric" || kind == "lyric")
            return event("makeLuaText-" + need(2) + "-" + need(3), "Lyric", need(2), need(3), have(4));
        if (kind == "Change Character" || kind == "Play Animation")
            return event(kind + "-" + need(2) + "-" + need(3), kind, afterBlank(2), afterBlank(3), "");
        return event(call, kind, have(2), have(3), have(4));
    }
    if (Contains(line, "(") && Contains(line, ")")) return event(call, name, have(1), have(2), have(3));
    return {};
}

}
