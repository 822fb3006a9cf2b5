#include "game/tools/beatmap_convert/decimal.h"
#include <cmath>
#include <stdexcept>

namespace turnsong {

namespace {

using Digits = unsigned __int128;

constexpr int MAX_PLACES = 28;
constexpr Digits MAX_DIGITS = (Digits(1) << 96) - 1;

[[noreturn]] void FailTooLarge() { throw std::overflow_error("a number is too large"); }

Digits PowerOfTen(int exponent) {
    Digits power = 1;
    while (exponent-- > 0) power *= 10;
    return power;
}

Digits Round(Digits quotient, Digits rest, Digits divisor) {
    const Digits toNext = divisor - rest;
    return quotient + (rest > toNext || (rest == toNext && quotient % 2 == 1) ? 1 : 0);
}

std::int64_t ToInt(Digits value) {
    if (value > INT64_MAX) FailTooLarge();
    return std::int64_t(value);
}

}

UnsignedDecimal::UnsignedDecimal(std::int64_t value) : digits(value < 0 ? -Digits(value) : Digits(value)) {}

UnsignedDecimal::UnsignedDecimal(float value) {
    const double size = std::fabs(double(value));
    if (size < 1e-28) return;
    if (!(size <= double(MAX_DIGITS))) FailTooLarge();
    const int exponent = int(std::floor(std::log10(size)));
    const int behind = std::min(6 - exponent, MAX_PLACES);
    digits = Digits(std::llround(size * std::pow(10.0, behind)));
    if (behind >= 0) places = behind;
    else digits *= PowerOfTen(-behind);
}

UnsignedDecimal operator*(UnsignedDecimal a, UnsignedDecimal b) {
    Digits product;
    if (__builtin_mul_overflow(a.digits, b.digits, &product)) FailTooLarge();
    int places = a.places + b.places;
    Digits dropped = 1;
    for (; places > MAX_PLACES || product / dropped > MAX_DIGITS; --places) {
        if (places == 0) FailTooLarge();
        dropped *= 10;
    }
    return {Round(product / dropped, product % dropped, dropped), places};
}

UnsignedDecimal operator/(UnsignedDecimal a, UnsignedDecimal b) {
    if (b.digits == 0) throw std::domain_error("a division by zero");
    Digits quotient = a.digits / b.digits, rest = a.digits % b.digits;
    int places = a.places - b.places;
    for (; places < MAX_PLACES && (rest != 0 || places < 0); ++places) {
        const Digits digit = rest * 10 / b.digits;
        if (quotient * 10 + digit > MAX_DIGITS) break;
        quotient = quotient * 10 + digit;
        rest = rest * 10 - digit * b.digits;
    }
    if (places < 0) FailTooLarge();
    return {Round(quotient, rest, b.digits), places};
}

std::int64_t UnsignedDecimal::Truncated() const { return ToInt(digits / PowerOfTen(places)); }

std::int64_t UnsignedDecimal::Rounded() const {
    const Digits one = PowerOfTen(places);
    return ToInt(Round(digits / one, digits % one, one));
}

}
