#pragma once
#include "engine/scene/routine.h"
#include <string>

namespace turnsong {
using namespace engine;

// The player's files: downloads, and all data that isn't in the settings. Paths are relative to the player's data
// folder and can't lead out of it. Files are written under another name and then renamed, so a reader never sees half
// of one.
class LocalFileSystem {
public:
    bool FileExists(const std::string& path) const;
    void DeleteFile(const std::string& path);
    void DeleteDirectory(const std::string& path); // also deletes its content

    std::string ReadText(const std::string& path) const;                        // throws if there is no such file
    std::string WriteText(const std::string& path, const std::string& content); // returns the path, or "" if it failed

    // For large files, which are read and written in the background. The routine's last value is the content
    // (std::string), or whether the file was written (bool). It throws if the file can't be read.
    Routine ReadBytesAsync(std::string path);
    Routine WriteBytesAsync(std::string path, std::string content);

    // Logs for testers which file is going to be written, and its folder if that doesn't exist yet. Also called for
    // downloads, which this class doesn't write.
    static void LogWrite(const std::string& path);
};

}
