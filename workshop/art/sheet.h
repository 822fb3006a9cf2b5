#pragma once
#include <string>
#include <vector>

namespace art {

// A PNG with pictures side by side, each as large as fits into a square, as the game will show them.
void WriteSheet(const std::string& file, int side, const std::vector<std::string>& svgs);

}
