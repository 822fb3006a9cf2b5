#include "workshop/art/files.h"
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace art {

std::string ReadText(const std::filesystem::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

// "from FILE" stands for all lines of that file.
std::string ReadDrawing(const std::filesystem::path& file) {
    std::istringstream lines(ReadText(file));
    std::string text;
    for (std::string line; std::getline(lines, line);)
        text += line.starts_with("from ") ? ReadDrawing(file.parent_path() / line.substr(5)) : line + "\n";
    return text;
}

void Write(const std::filesystem::path& file, const std::string& text) {
    std::filesystem::create_directories(file.parent_path());
    if (!(std::ofstream(file) << text).flush()) throw std::runtime_error("can't write " + file.string());
}

}
