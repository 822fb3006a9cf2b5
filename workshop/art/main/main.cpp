// Draws the pictures of the game from their descriptions:
//
//     art draw ART FOLDER                       writes an SVG for every pose, and skeletons of drawings with `bones`
//     art sheet PICTURE.png SIDE FILE.svg...    shows pictures side by side, each SIDE pixels wide

#include "workshop/art/bones.h"
#include "workshop/art/files.h"
#include "workshop/art/sheet.h"
#include <iostream>

namespace fs = std::filesystem;
using namespace art;

namespace {

// Draws all .draw files below `art` into `folder`. Returns false if parts stick out of a picture.
bool DrawAll(const fs::path& art, const fs::path& folder) {
    bool isWhole = true;
    const Palette palette = ReadPalette(ReadText(art / "palette"), (art / "palette").string());
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(art)) {
        if (entry.path().extension() != ".draw") continue;
        const fs::path relative = entry.path().lexically_relative(art).replace_extension();
        for (const Drawing& drawing : ReadDrawings(ReadText(entry.path()), entry.path().string(), palette)) {
            // A picture without a name of its own gets that of its .draw file. Others go into a folder with that name.
            const auto fileOf = [&](const std::string& made, const char* ending) {
                const std::string between = drawing.name.empty() || made.empty() ? "" : "-";
                const std::string name = drawing.name + between + made;
                return fs::path((name.empty() ? folder / relative : folder / relative / name).string() + ending);
            };
            for (const Pose& pose : drawing.poses) {
                if (pose.isSketch) continue;
                const fs::path file = fileOf(pose.name, ".svg");
                const Picture picture = DrawPose(drawing, pose, palette);
                Write(file, picture.svg);
                if (picture.complaint.empty()) continue;
                std::cerr << file.string() << ": " << picture.complaint << "\n";
                isWhole = false;
            }
            if (!drawing.hasBones) continue;
            const Skeleton skeleton = MakeSkeleton(drawing, palette);
            Write(fileOf("bones", ".json"), skeleton.figure);
            Write(fileOf("parts", ".svg"), skeleton.sheet);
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
            WriteSheet(words[1], std::atoi(words[2].c_str()), {words.begin() + 3, words.end()});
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
