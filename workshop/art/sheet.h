#pragma once
#include <string>
#include <vector>

namespace art {

// Writes a PNG with pictures side by side, drawn as in the game, each in a square of `side` pixels.
void WriteSheet(const std::string& file, int side, const std::vector<std::string>& svgs);

}
