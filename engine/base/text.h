#pragma once
#include "engine/base/clock.h"
#include "engine/base/math.h"
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// A value that Format can show.
class FormatArgument {
public:
    FormatArgument(std::string_view text) : text(text) {}
    FormatArgument(const char* text) : text(text) {}
    FormatArgument(const std::string& text) : text(text) {}
    FormatArgument(bool value) : text(value ? "true" : "false") {}
    template<class T>
        requires std::is_arithmetic_v<T>
    FormatArgument(T value)
        : number(double(value)), kind(std::is_integral_v<T>      ? Whole
                                      : std::is_same_v<T, float> ? Single
                                                                 : Double) {
        if constexpr (std::is_integral_v<T>) whole = std::int64_t(value);
    }

    std::string As(std::string_view spec) const;

private:
    enum Kind : std::uint8_t { Text, Whole, Single, Double };
    std::string_view text;
    double number = 0;
    std::int64_t whole = 0;
    Kind kind = Text;
};

// Replaces "{}" with the next value, and "{0}" or "{1:0.#}" with the value at this index, so that translations can
// change the order. "{{" and "}}" give braces. If there is no value at an index, the placeholder stays in the text.
std::string FormatWith(std::string_view pattern, std::initializer_list<FormatArgument> values);
template<class... T> std::string Format(std::string_view pattern, const T&... values) {
    return FormatWith(pattern, {FormatArgument(values)...});
}

// Formats a number with a pattern of '0' (always a digit), '#' (a digit if there is one), '.' and ',' (groups of
// three): 12345 with "#,###0" gives "12,345", 2.50 with "0.#" gives "2.5". Halves round away from zero. An empty
// pattern gives the shortest text that reads back as the same number. Never depends on the device's language.
std::string ShowNumber(double value, std::string_view pattern = "");
std::string ShowNumber(float value, std::string_view pattern = "");

// Reads a text that contains nothing but a number. Empty if it contains anything else, or the number isn't finite.
std::optional<double> ReadNumber(std::string_view text);
std::optional<std::int64_t> ReadInteger(std::string_view text);

// "#rrggbb" or "#rrggbbaa"; also "#rgb" or "#rgba", where "#f80" means "#ff8800"
std::optional<Color> ReadColor(std::string_view text);

// "2026-12-31T23:59:59Z", the one form in which dates are stored.
std::string StoreDate(Date date);
std::optional<Date> ReadDate(std::string_view text);

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
std::string Replace(std::string text, std::string_view what, std::string_view with);

// These know the capitals of all alphabets, and don't depend on the device's language.
std::string ToLower(std::string text);
std::string ToUpper(std::string text);
std::string RemoveAccents(std::string_view text); // "Sơn Tùng, Ørsted" is "Son Tung, Orsted"
// Prepares a text for a search: removes accents, blanks and punctuation, and makes all letters lowercase and all kana
// katakana. "Sơn Tùng, Ørsted" is "sontungorsted".
std::string ForSearch(std::string_view text);

// Convert UTF-8 to code points, and back. Invalid UTF-8 becomes U+FFFD.
std::u32string FromUtf8(std::string_view text);
std::string ToUtf8(std::u32string_view text);

}
