#pragma once
#include <filesystem>
#include <string>

namespace art {

std::string ReadText(const std::filesystem::path& file);
void Write(const std::filesystem::path& file, const std::string& text); // creates missing folders

}
