#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::string ReadFile(const std::filesystem::path& file); // whole; throws if it can't be read

// A new, empty folder that goes with this object.
struct TemporaryFolder : std::filesystem::path {
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder();
};

// Keeps a folder for one running game. Throws if another one has it. A folder that can't be written needs no keeping.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    ~FolderLock();

private:
    int file = -1;
};

// Files below one folder, such as the player's data folder. Paths come from catalogues, servers and players, so one
// that leads out of the folder counts as absent, and is refused for writing.
class Files {
public:
    explicit Files(std::filesystem::path folder);

    bool Has(std::string_view path) const;
    std::optional<std::string> Read(std::string_view path) const;
    bool Write(std::string_view path, std::string_view bytes) const; // written aside and renamed; makes folders
    bool Delete(std::string_view path) const;                        // true if nothing is there afterwards
    std::vector<std::string> List(std::string_view path) const;      // names within, sorted

    // Where a path lies on the disk; none if it leads out of the folder.
    std::optional<std::filesystem::path> Find(std::string_view path) const;
    const std::filesystem::path& Folder() const { return folder; }

private:
    std::filesystem::path folder;
};

// A plain file name: no folder, no drive, nothing hidden, nothing that a file system reads otherwise.
bool IsPlainName(std::string_view name);

}
