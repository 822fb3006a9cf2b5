#pragma once
#include "engine/scene/routine.h"
#include <string>

namespace turnsong {
using namespace engine;

// The player's files: downloads and what the game keeps beside the settings. Paths begin in the player's data
// folder and can't lead out of it. Files are written aside and renamed, so a reader never sees half of one.
class LocalFileSystem {
public:
    bool FileExists(const std::string& path) const;
    void DeleteFile(const std::string& path);
    void DeleteDirectory(const std::string& path); // with all that is in it

    std::string ReadText(const std::string& path) const;                        // throws if there is no such file
    std::string WriteText(const std::string& path, const std::string& content); // or "": it failed

    // For large files, read and written beside the game. The last value is the bytes (std::string), or
    // whether the file was written (bool). A file that can't be read ends the routine with an error.
    Routine ReadBytesAsync(std::string path);
    Routine WriteBytesAsync(std::string path, std::string content);
};

}
