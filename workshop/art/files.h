#pragma once
#include <filesystem>
#include <string>

namespace art {

std::string ReadText(const std::filesystem::path& file);
std::string ReadDrawing(const std::filesystem::path& file);             // with all that it has "from" others
void Write(const std::filesystem::path& file, const std::string& text); // and the folders for it

}
