// Draws the pictures of the game from their descriptions:
//
//     art draw ART FOLDER                       writes an SVG for every pose of every drawing
//     art sheet PICTURE.png SIDE FILE.svg...    puts pictures side by side, to look at them

#include "workshop/art/drawing.h"
#include "workshop/art/sheet.h"
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

namespace fs = std::filesystem;
using namespace art;

namespace {

std::string ReadText(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

// A drawing that begins with "from FILE" has all that stands there, and draws some of it anew.
std::string ReadDrawing(const fs::path& file) {
    const std::string text = ReadText(file);
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("from ")) return ReadDrawing(file.parent_path() / line.substr(5)) + text;
    }
    return text;
}

// Whether all of them are whole.
bool DrawAll(const fs::path& art, const fs::path& folder) {
    bool isWhole = true;
    const Palette palette = ReadPalette(ReadText(art / "palette"), "palette");
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(art)) {
        if (entry.path().extension() != ".draw") continue;
        const fs::path relative = entry.path().lexically_relative(art).replace_extension();
        for (const Drawing& drawing : ReadDrawings(ReadDrawing(entry.path()), entry.path().string(), palette)) {
            for (const Pose& pose : drawing.poses) {
                if (pose.isSketch) continue;
                // One picture is named after its file; several lie in a folder of that name.
                const std::string between = drawing.name.empty() || pose.name.empty() ? "" : "-";
                const std::string name = drawing.name + between + pose.name;
                const fs::path file = (name.empty() ? folder / relative : folder / relative / name).string() + ".svg";
                fs::create_directories(file.parent_path());
                const Picture picture = DrawPose(drawing, pose, palette);
                if (!(std::ofstream(file) << picture.svg).flush())
                    throw std::runtime_error("can't write " + file.string());
                if (picture.complaint.empty()) continue;
                std::cerr << file.string() << ": " << picture.complaint << "\n";
                isWhole = false;
            }
        }
    }
    return isWhole;
}

}

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        if (words.size() == 3 && words[0] == "draw") return DrawAll(words[1], words[2]) ? 0 : 1;
        if (words.size() > 3 && words[0] == "sheet")
            WriteSheet(words[1], std::stoi(words[2]), {words.begin() + 3, words.end()});
        else {
            std::cerr << "art draw ART FOLDER\nart sheet PICTURE.png SIDE FILE.svg...\n";
            return 2;
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
