#include "engine/base/text.h"
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <hb.h>
#include <wctype.h>

namespace engine {

namespace {

template<class T> std::string Shortest(T value) {
    if (value == 0) return "0";
    std::array<char, 400> buffer;
    const double size = std::abs(double(value));
    const auto form = size >= 1e-5 && size < 1e15 ? std::chars_format::fixed : std::chars_format::general;
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value, form).ptr;
    return {buffer.data(), end};
}

std::string Digits(std::uint64_t whole, std::size_t least) {
    std::string digits = whole == 0 ? "" : std::to_string(whole);
    if (digits.size() < least) digits.insert(0, least - digits.size(), '0');
    return digits;
}

std::string GroupByThree(std::string digits) {
    for (std::size_t i = digits.size(); i > 3; i -= 3) digits.insert(i - 3, ",");
    return digits;
}

std::string ByPattern(double value, std::string_view pattern) {
    const std::size_t point = pattern.find('.');
    const std::string_view front = pattern.substr(0, point);
    const std::string_view back = point == pattern.npos ? "" : pattern.substr(point + 1);
    std::size_t minFront = 0, minBack = 0;
    for (char c : front) minFront += c == '0';
    for (std::size_t i = 0; i < back.size(); ++i)
        if (back[i] == '0') minBack = i + 1;

    double scale = 1;
    for (std::size_t i = 0; i < back.size(); ++i) scale *= 10;
    const double rounded = std::round(std::abs(value) * scale * (1 + 1e-15));
    if (!std::isfinite(rounded) || rounded >= 1e18) return Shortest(value);
    const auto units = std::uint64_t(rounded);
    const auto perWhole = std::uint64_t(scale);

    std::string text = Digits(units / perWhole, minFront);
    if (front.find(',') != front.npos) text = GroupByThree(text);
    std::string fraction = back.empty() ? "" : Digits(units % perWhole, back.size());
    while (fraction.size() > minBack && fraction.back() == '0') fraction.pop_back();
    if (!fraction.empty()) text += '.' + fraction;
    return (value < 0 && units != 0 ? "-" : "") + text;
}

}

std::string ShowNumber(double value, std::string_view pattern) {
    return pattern.empty() || !std::isfinite(value) ? Shortest(value) : ByPattern(value, pattern);
}

std::string ShowNumber(float value, std::string_view pattern) {
    return pattern.empty() || !std::isfinite(value) ? Shortest(value) : ByPattern(value, pattern);
}

std::string FormatArgument::As(std::string_view spec) const {
    if (kind == Text) return std::string(text);
    if (spec.empty() && kind == Whole) return std::to_string(whole);
    return kind == Single ? ShowNumber(float(number), spec) : ShowNumber(number, spec);
}

std::string FormatWith(std::string_view pattern, std::initializer_list<FormatArgument> values) {
    std::string out;
    std::size_t next = 0;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
            out += c;
            ++i;
            continue;
        }
        const std::size_t close = c == '{' ? pattern.find('}', i) : pattern.npos;
        if (close == pattern.npos) {
            out += c;
            continue;
        }
        const std::string_view inside = pattern.substr(i + 1, close - i - 1);
        const std::size_t colon = inside.find(':');
        const std::string_view index = inside.substr(0, colon);
        const std::string_view spec = colon == inside.npos ? "" : inside.substr(colon + 1);
        const auto which = index.empty() ? std::optional<std::int64_t>(next++) : ReadInteger(index);
        if (which && *which >= 0 && std::size_t(*which) < values.size()) out += values.begin()[*which].As(spec);
        else out += pattern.substr(i, close - i + 1);
        i = close;
    }
    return out;
}

template<class T> static std::optional<T> Read(std::string_view text) {
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

std::optional<double> ReadNumber(std::string_view text) {
    const auto number = Read<double>(text);
    return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<std::int64_t> ReadInteger(std::string_view text) { return Read<std::int64_t>(text); }

std::optional<Color> ReadColor(std::string_view text) {
    if (!text.starts_with('#')) return {};
    text.remove_prefix(1);
    const std::size_t digits = text.size() <= 4 ? 1 : 2; // of each part
    if (text.size() != 3 * digits && text.size() != 4 * digits) return {};
    float parts[4] = {0, 0, 0, 1};
    for (std::size_t i = 0; i < text.size() / digits; ++i) {
        unsigned part = 0;
        const char *begin = text.data() + i * digits, *end = begin + digits;
        if (std::from_chars(begin, end, part, 16).ptr != end) return {};
        parts[i] = float(part) / (digits == 1 ? 15 : 255);
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

std::string StoreDate(Date date) {
    using namespace std::chrono;
    const auto seconds = floor<std::chrono::seconds>(date);
    const auto day = floor<days>(seconds);
    const year_month_day ymd(day);
    const hh_mm_ss time(seconds - day);
    std::array<char, 48> buffer;
    std::snprintf(buffer.data(), buffer.size(), "%04d-%02u-%02uT%02d:%02d:%02dZ", int(ymd.year()),
                  unsigned(ymd.month()), unsigned(ymd.day()), int(time.hours().count()), int(time.minutes().count()),
                  int(time.seconds().count()));
    return buffer.data();
}

std::optional<Date> ReadDate(std::string_view text) {
    using namespace std::chrono;
    constexpr std::string_view form = "dddd-dd-ddTdd:dd:ddZ";
    if (text.size() != form.size()) return {};
    for (std::size_t i = 0; i < form.size(); ++i) {
        if (form[i] == 'd' ? text[i] < '0' || text[i] > '9' : text[i] != form[i]) return {};
    }
    const auto number = [&](std::size_t at, std::size_t size) { return int(*ReadInteger(text.substr(at, size))); };
    const year_month_day day(year(number(0, 4)), month(unsigned(number(5, 2))),
                             std::chrono::day(unsigned(number(8, 2))));
    const bool canBeHeld = day.year() >= year(1700) && day.year() <= year(2200); // Date has 64 bits of nanoseconds
    if (!day.ok() || !canBeHeld || number(11, 2) > 23 || number(14, 2) > 59 || number(17, 2) > 59) return {};
    return sys_days(day) + hours(number(11, 2)) + minutes(number(14, 2)) + seconds(number(17, 2));
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view spaces = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(spaces);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(spaces) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    for (std::size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + separator.size()))
        parts.push_back(text.substr(0, at));
    parts.push_back(text);
    return parts;
}

std::string Replace(std::string text, std::string_view what, std::string_view with) {
    std::size_t at = what.empty() ? text.npos : text.find(what);
    if (at == text.npos) return text;
    std::string out;
    std::size_t done = 0;
    for (; at != text.npos; at = text.find(what, done)) {
        out.append(text, done, at - done).append(with);
        done = at + what.size();
    }
    return out.append(text, done);
}

namespace {

bool IsAscii(std::string_view text) {
    return std::ranges::all_of(text, [](char c) { return static_cast<unsigned char>(c) < 0x80; });
}

// A locale that knows the letters of all scripts, whatever the device's language.
locale_t AllLetters() {
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return letters;
}

bool IsAccent(char32_t c) { return c >= 0x300 && c < 0x370; }

// Replaces letters that Unicode can't split into a plain letter and an accent.
std::u32string_view WithoutStroke(const char32_t& letter) {
    constexpr std::pair<char32_t, std::u32string_view> plain[] = {
        {U'đ', U"d"}, {U'Đ', U"D"},  {U'ø', U"o"},  {U'Ø', U"O"},  {U'ł', U"l"},  {U'Ł', U"L"},
        {U'ı', U"i"}, {U'ß', U"ss"}, {U'æ', U"ae"}, {U'Æ', U"AE"}, {U'œ', U"oe"}, {U'Œ', U"OE"}};
    const auto found = std::ranges::find(plain, letter, [](const auto& entry) { return entry.first; });
    return found == std::end(plain) ? std::u32string_view(&letter, 1) : found->second;
}

}

std::string ToLower(std::string text) {
    if (!IsAscii(text)) {
        std::u32string letters = FromUtf8(text);
        for (char32_t& letter : letters) letter = char32_t(towlower_l(wint_t(letter), AllLetters()));
        return ToUtf8(letters);
    }
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return text;
}

std::string ToUpper(std::string text) {
    if (!IsAscii(text)) {
        std::u32string letters = FromUtf8(Replace(std::move(text), "ß", "SS"));
        for (char32_t& letter : letters) letter = char32_t(towupper_l(wint_t(letter), AllLetters()));
        return ToUtf8(letters);
    }
    for (char& c : text)
        if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
    return text;
}

std::string RemoveAccents(std::string_view text) {
    if (IsAscii(text)) return std::string(text);
    std::u32string plain;
    for (char32_t letter : FromUtf8(text)) {
        hb_codepoint_t base = 0, accent = 0;
        while (hb_unicode_decompose(hb_unicode_funcs_get_default(), letter, &base, &accent) && IsAccent(accent))
            letter = base;
        if (!IsAccent(letter)) plain += WithoutStroke(letter);
    }
    return ToUtf8(plain);
}

// A Japanese keyboard enters fullwidth letters, hiragana or halfwidth katakana until the player picks a conversion.
// Returns the plain letter, or the normal katakana.
static char32_t NormaliseWidthAndKana(char32_t letter) {
    constexpr std::u32string_view wide = U"ヲァィゥェォャュョッーアイウエオカキクケコサシスセソタチツテトナニヌネノ"
                                         U"ハヒフヘホマミムメモヤユヨラリルレロワン\u3099\u309A";
    if (letter >= U'ｦ' && letter <= U'ﾟ') return wide[letter - U'ｦ'];
    if (letter >= U'ぁ' && letter <= U'ゖ') return letter + U'ァ' - U'ぁ';
    if (letter >= U'！' && letter <= U'～') return letter + U'!' - U'！';
    return letter;
}

// Some devices write "ガ" as "カ" followed by a combining mark, and Korean syllables letter by letter. Joins these parts.
static std::u32string JoinParts(const std::u32string& letters) {
    std::u32string joined;
    for (const char32_t letter : letters) {
        hb_codepoint_t whole = 0;
        if (!joined.empty() && hb_unicode_compose(hb_unicode_funcs_get_default(), joined.back(), letter, &whole))
            joined.back() = whole;
        else joined += letter;
    }
    return joined;
}

// Removes blanks and punctuation, because players don't remember those of a name. Keeps line breaks, so that no match
// spans two lines.
std::string ForSearch(std::string_view text) {
    std::u32string letters = FromUtf8(RemoveAccents(text));
    std::ranges::transform(letters, letters.begin(), NormaliseWidthAndKana);
    letters = JoinParts(letters);
    std::erase_if(letters, [](char32_t c) { return c != U'\n' && !iswalnum_l(wint_t(c), AllLetters()); });
    return ToLower(ToUtf8(letters));
}

std::u32string FromUtf8(std::string_view text) {
    constexpr char32_t broken = 0xFFFD;
    std::u32string out;
    for (std::size_t i = 0; i < text.size();) {
        const auto lead = static_cast<unsigned char>(text[i++]);
        if (lead < 0x80) {
            out += char32_t(lead);
            continue;
        }
        if (lead < 0xC2 || lead > 0xF4) {
            out += broken;
            continue;
        }
        const int more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
        char32_t point = lead & (0x3F >> more);
        int taken = 0;
        for (; taken < more && i < text.size() && (text[i] & 0xC0) == 0x80; ++taken)
            point = point << 6 | (text[i++] & 0x3F);
        constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
        const bool isWhole = taken == more && point >= least[more] && point <= 0x10FFFF;
        out += isWhole && (point < 0xD800 || point > 0xDFFF) ? point : broken;
    }
    return out;
}

std::string ToUtf8(std::u32string_view text) {
    std::string out;
    for (char32_t c : text) {
        if (c < 0x80) {
            out += char(c);
            continue;
        }
        if (c < 0x800) out += char(0xC0 | c >> 6);
        else {
            if (c < 0x10000) out += char(0xE0 | c >> 12);
            else {
                out += char(0xF0 | c >> 18);
                out += char(0x80 | (c >> 12 & 0x3F));
            }
            out += char(0x80 | (c >> 6 & 0x3F));
        }
        out += char(0x80 | (c & 0x3F));
    }
    return out;
}

}
