#pragma once
#include <initializer_list>
#include <string>

// An animated GIF with a frame for each value of `areRed`. A frame sets only the first pixel, to red or blue. The n-th
// frame is shown for n tenths of a second.
inline std::string MakeGif(int side, std::initializer_list<bool> areRed) {
    const std::string size{char(side), char(side >> 8), char(side), char(side >> 8)};
    std::string gif = "GIF89a" + size + std::string("\x80\0\0\xFF\0\0\0\0\xFF", 9); // two colours: red, blue
    char tenths = 0;
    for (const bool isRed : areRed) {
        gif += std::string("\x21\xF9\4\4", 4) + char(10 * ++tenths) + std::string("\0\0\0", 3);
        gif += std::string("\x2C\0\0\0\0\1\0\1\0\0\2\2", 12) + (isRed ? '\x44' : '\x4C') + std::string("\1\0", 2);
    }
    return gif + ';';
}
