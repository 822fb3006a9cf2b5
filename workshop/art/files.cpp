#include "workshop/art/files.h"
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace art {

std::string ReadText(const std::filesystem::path& file) {
    std::stringstream text;
    std::ifstream in(file);
    if (!in) throw std::runtime_error(file.string() + " can't be read");
    text << in.rdbuf();
    return text.str();
}

void Write(const std::filesystem::path& file, const std::string& text) {
    std::filesystem::create_directories(file.parent_path());
    if (!(std::ofstream(file) << text).flush()) throw std::runtime_error("can't write " + file.string());
}

}
