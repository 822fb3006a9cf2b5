#pragma once
#include <cstdint>

namespace turnsong {

// The size of a number in up to 28 decimal places, for counting beats: in binary fractions 110 pixels at a speed of 1.1
// are a hair less than one beat, and a hold loses a millisecond. A result that is no such number throws.
class Decimal {
public:
    explicit Decimal(std::int64_t value);
    explicit Decimal(float value); // by the seven digits that a float is good for

    friend Decimal operator*(Decimal a, Decimal b); // one of the two has few digits
    friend Decimal operator/(Decimal a, Decimal b);

    std::int64_t Truncated() const;
    std::int64_t Rounded() const; // halves go to the even neighbour

private:
    using Digits = unsigned __int128;

    Decimal(Digits digits, int places) : digits(digits), places(places) {}

    Digits digits = 0;
    int places = 0; // how many of the digits stand behind the point
};

}
