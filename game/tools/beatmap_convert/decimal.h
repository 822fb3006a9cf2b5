#pragma once
#include <cstdint>

namespace turnsong {

// A number without its sign, with up to 28 decimal places, for counting beats. In binary floating point, 110 pixels at
// a speed of 1.1 would be slightly less than one beat, and a hold would lose a millisecond. Operations throw if their
// result doesn't fit.
class UnsignedDecimal {
public:
    explicit UnsignedDecimal(std::int64_t value);
    explicit UnsignedDecimal(float value); // rounded to the seven digits that a float can hold

    // May throw if the factors have more than 38 digits together.
    friend UnsignedDecimal operator*(UnsignedDecimal a, UnsignedDecimal b);
    friend UnsignedDecimal operator/(UnsignedDecimal a, UnsignedDecimal b);

    std::int64_t Truncated() const;
    std::int64_t Rounded() const; // halves are rounded to the even neighbour

private:
    using Digits = unsigned __int128;

    UnsignedDecimal(Digits digits, int places) : digits(digits), places(places) {}

    Digits digits = 0;
    int places = 0; // how many of the digits are after the decimal point
};

}
